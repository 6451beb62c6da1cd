using Pavuro.Client.Session;

namespace Pavuro.Client.Social;

/// <summary>Notifies subscribers when players use the nearby chat, or are typing in it.</summary>
public static class SayChatBubbleVisibilityManager
{
    /// <summary>Raised with a player's actor number, and whether they are typing.</summary>
    public static ref Listeners<Action<int, bool>> OnSayChatIndicatorVisibilityChange => ref SessionState.Get<PerSession>().Changed;

    /// <summary>Raised for all messages of the nearby chat, whatever the distance, including the player's own.</summary>
    public static ref Listeners<Action<ChatLine>> OnSayChatMessageRecieved => ref SessionState.Get<PerSession>().Received;

    public static void Notify(int actorNr, bool isVisible) => OnSayChatIndicatorVisibilityChange.All?.Invoke(actorNr, isVisible);

    /// <summary>Called if the player is close enough to receive the message.</summary>
    public static void OnSayChatMessageHeard(ChatLine line) => QBGameControllerBase.ChatLog.Add(line);

    sealed class PerSession
    {
        public Listeners<Action<int, bool>> Changed;
        public Listeners<Action<ChatLine>> Received;
    }
}
