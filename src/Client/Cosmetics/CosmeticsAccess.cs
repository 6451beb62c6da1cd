using Pavuro.Client.Session;

namespace Pavuro.Client.Cosmetics;

/// <summary>What the session knows of avatars, and who wants to know what became of a request.</summary>
public static class CosmeticsAccess
{
    sealed class Kept
    {
        public QbAvatarMetaDataWoMap AvatarMetaDataWoMap = new();
        public Listeners<Action<int>> OnActiveAvatar;
        public Listeners<Action> OnActiveAvatarSet, OnAccessoryUnequipped, OnAvatarResetRefused;
        public Listeners<Action<bool>> OnSetAvatarAccessoryResponse;
        public Listeners<Action<string>> ReceivedAccessoryData;
    }

    extension(QBNetworkGame game)
    {
        public AvatarRepository AvatarShopRepository => game.Get<AvatarRepository>();

        /// <summary>What is known of the avatars in the avatar editor.</summary>
        public ref QbAvatarMetaDataWoMap AvatarMetaDataWoMap => ref game.Get<Kept>().AvatarMetaDataWoMap;

        /// <summary>Which avatar the player has chosen, by its world object.</summary>
        public ref Listeners<Action<int>> OnActiveAvatar => ref game.Get<Kept>().OnActiveAvatar;

        /// <summary>Done or not.</summary>
        public ref Listeners<Action> OnActiveAvatarSet => ref game.Get<Kept>().OnActiveAvatarSet;

        /// <summary>Done or not.</summary>
        public ref Listeners<Action> OnAccessoryUnequipped => ref game.Get<Kept>().OnAccessoryUnequipped;

        /// <summary>It stays as it is.</summary>
        public ref Listeners<Action> OnAvatarResetRefused => ref game.Get<Kept>().OnAvatarResetRefused;

        /// <summary>Whether it was done.</summary>
        public ref Listeners<Action<bool>> OnSetAvatarAccessoryResponse => ref game.Get<Kept>().OnSetAvatarAccessoryResponse;

        /// <summary>The catalogue of accessories, as the server sent it.</summary>
        public ref Listeners<Action<string>> ReceivedAccessoryData => ref game.Get<Kept>().ReceivedAccessoryData;
    }
}
