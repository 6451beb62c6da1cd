namespace Pavuro.Client.Social;

/// <summary>Tells who is writing something to those nearby.</summary>
public static class SayChatBubbleVisibilityManager
{
    /// <summary>A player's number, and whether he writes.</summary>
    public static ref Listeners<Action<int, bool>> OnSayChatIndicatorVisibilityChange => ref SessionState.Get<Kept>().Changed;

    public static void Notify(int actorNr, bool isVisible) => SessionState.Get<Kept>().Changed.All?.Invoke(actorNr, isVisible);

    sealed class Kept
    {
        public Listeners<Action<int, bool>> Changed;
    }
}
