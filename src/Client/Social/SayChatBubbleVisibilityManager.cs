using Pavuro.Client.Session;

namespace Pavuro.Client.Social;

/// <summary>Tells who says something to those near by, and who is about to.</summary>
public static class SayChatBubbleVisibilityManager
{
    /// <summary>A player's number, and whether he writes.</summary>
    public static ref Listeners<Action<int, bool>> OnSayChatIndicatorVisibilityChange => ref SessionState.Get<Kept>().Changed;

    /// <summary>Somebody has said something, near or far, the player himself included.</summary>
    public static ref Listeners<Action<ChatLine>> OnSayChatMessageRecieved => ref SessionState.Get<Kept>().Received;

    public static void Notify(int actorNr, bool isVisible) => OnSayChatIndicatorVisibilityChange.All?.Invoke(actorNr, isVisible);

    /// <summary>The player stands near enough to have heard it.</summary>
    public static void OnSayChatMessageHeard(ChatLine line) => QBGameControllerBase.ChatLog.Add(line);

    sealed class Kept
    {
        public Listeners<Action<int, bool>> Changed;
        public Listeners<Action<ChatLine>> Received;
    }
}
