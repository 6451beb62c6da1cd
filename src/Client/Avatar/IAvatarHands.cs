using Pavuro.Client.Cameras;

namespace Pavuro.Client.Avatar;

/// <summary>An avatar's hands, as far as its body knows them.</summary>
public interface IAvatarHands
{
    /// <summary>Where that points which they hold; none while nothing is to be seen in them.</summary>
    Vector3? HeldDirection { get; }

    /// <summary>It takes both of them.</summary>
    bool AreBothHolding { get; }

    /// <summary>Where the player looks.</summary>
    Vector3 LookDirection { get; }

    /// <summary>They belong to another body from now on.</summary>
    void OnBodyChanged();
}

/// <summary>The hands of the player's own avatar: they do what he wants.</summary>
public interface IPlayerHands
{
    /// <summary>Null when it has gone.</summary>
    IFirstPersonItem? Item { get; }

    /// <summary>Something is to be seen in them.</summary>
    bool AreHolding { get; }

    /// <summary>They aim: the avatar looks where its player does.</summary>
    bool AreAiming { get; }

    /// <summary>In each frame in which the avatar plays.</summary>
    void HandleInput(InputToInGameAction input);

    void CeaseFire();

    /// <summary>They let go what they hold.</summary>
    void Empty();
}
