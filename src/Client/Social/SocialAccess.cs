using Pavuro.Client.Session;

namespace Pavuro.Client.Social;

/// <summary>How everybody reaches the player's friends, and what was said.</summary>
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
