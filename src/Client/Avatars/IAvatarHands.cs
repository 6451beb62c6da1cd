using Pavuro.Client.Cameras;

namespace Pavuro.Client.Avatars;

/// <summary>The hands of an avatar, as used by its body.</summary>
public interface IAvatarHands
{
    /// <summary>Direction of the held item; null while no item is visible.</summary>
    Vector3? HeldDirection { get; }

    /// <summary>Whether the item needs both hands.</summary>
    bool AreBothHolding { get; }

    /// <summary>Where the player looks.</summary>
    Vector3 LookDirection { get; }

    /// <summary>Call this after the avatar's body has changed.</summary>
    void OnBodyChanged();
}

/// <summary>The hands of the local player's avatar.</summary>
public interface IPlayerHands
{
    /// <summary>Null if the item was destroyed.</summary>
    IFirstPersonItem? Item { get; }

    /// <summary>Whether an item is visible in the hands.</summary>
    bool AreHolding { get; }

    /// <summary>Whether the player is aiming. The avatar then looks in the same direction as the player.</summary>
    bool AreAiming { get; }

    /// <summary>Called every frame while the avatar is playing.</summary>
    void HandleInput(InputToInGameAction input);

    void CeaseFire();

    /// <summary>Drops the held item.</summary>
    void Empty();
}
