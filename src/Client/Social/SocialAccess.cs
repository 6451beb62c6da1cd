/*
 * Looks up the chat log in SessionState and the friend list in the given game on each access.
 */
using Pavuro.Client.Session;

namespace Pavuro.Client.Social;

/// <summary>Access to friends and chat.</summary>
public static class SocialAccess
{
    extension(QBGameControllerBase)
    {
        public static ChatLog ChatLog => SessionState.Get<ChatLog>();
    }

    extension(QBNetworkGame game)
    {
        public FriendList Friends => game.Get<FriendList>();
    }
}
