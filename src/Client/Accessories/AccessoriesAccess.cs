using Pavuro.Client.Session;

namespace Pavuro.Client.Accessories;

/// <summary>The session's avatar data, and events for the responses to requests about avatars.</summary>
public static class AccessoriesAccess
{
    sealed class PerSession
    {
        public QbAvatarMetaDataWoMap AvatarMetaDataWoMap = new();
        public Listeners<Action<int>> OnActiveAvatar;
        public Listeners<Action> OnActiveAvatarSet;
        public Listeners<Action<string>> ReceivedAccessoryData;
    }

    extension(QBNetworkGame game)
    {
        public AvatarRepository AvatarShopRepository => game.Get<AvatarRepository>();

        /// <summary>The metadata of the avatars in the avatar editor.</summary>
        public ref QbAvatarMetaDataWoMap AvatarMetaDataWoMap => ref game.Get<PerSession>().AvatarMetaDataWoMap;

        /// <summary>Called with the world object id of the player's active avatar.</summary>
        public ref Listeners<Action<int>> OnActiveAvatar => ref game.Get<PerSession>().OnActiveAvatar;

        /// <summary>Called on success and failure.</summary>
        public ref Listeners<Action> OnActiveAvatarSet => ref game.Get<PerSession>().OnActiveAvatarSet;

        /// <summary>Called with the accessory catalog from the server, as JSON.</summary>
        public ref Listeners<Action<string>> ReceivedAccessoryData => ref game.Get<PerSession>().ReceivedAccessoryData;
    }
}
