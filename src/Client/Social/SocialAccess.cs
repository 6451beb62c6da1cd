using Pavuro.Client.Session;

namespace Pavuro.Client.Social;

/// <summary>How everybody reaches the player's friends.</summary>
public static class SocialAccess
{
    extension(QBNetworkGame game)
    {
        public FriendList Friends => game.Get<FriendList>();
    }
}
