namespace Pavuro.Client.Flow;

/// <summary>Part of the message about the player's death. The message stays until all parts have finished.</summary>
public interface IDeathNews
{
    bool IsTelling { get; }

    /// <summary>Called when the player has just died. Parts without news hide.</summary>
    void Begin();
}

/// <summary>
/// Part of the death screens: something that the player sees between the message and the respawn, for example achievements.
/// </summary>
public interface IDeathStep
{
    /// <summary>Returns false if there is nothing to show. Each window needs a <see cref="DeathStepWindow"/>.</summary>
    /// <param name="goOn">Called once, when the player has seen it.</param>
    bool TryShow(Action goOn);
}

/// <summary>Part of the death screens: handles what ends with the player's life, before the next one can begin.</summary>
public interface IDeathCleanup
{
    /// <param name="goOn">Not called if the player has to choose a class again.</param>
    void Settle(Action goOn);
}

/// <summary>Part of the death screens: lets the player keep something that would be lost. Players get at most one offer.</summary>
public interface IDeathOffer
{
    /// <summary>Whether there is something to keep.</summary>
    bool IsWanted { get; }

    /// <summary>Has a <see cref="ReviveUIHandlerBase"/> component.</summary>
    SceneObject? Template { get; }
}
