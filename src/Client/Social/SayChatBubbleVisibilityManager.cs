namespace Pavuro.Client.Social;

/// <summary>Tells who is writing something to those nearby.</summary>
public static class SayChatBubbleVisibilityManager
{
    /// <summary>A player's number, and whether he writes.</summary>
    public static event Action<int, bool>? OnSayChatIndicatorVisibilityChange;

    public static void Notify(int actorNr, bool isVisible) => OnSayChatIndicatorVisibilityChange?.Invoke(actorNr, isVisible);
}
