using Pavuro.Client.Avatars;

namespace Pavuro.Client.Items;

/// <summary>Access to the items of avatars.</summary>
public static class ItemsAccess
{
    extension(QBAvatar avatar)
    {
        public AvatarPickupOwner PickupOwner => (AvatarPickupOwner)avatar.Hands;

        /// <summary>The item in the avatar's hand.</summary>
        public PickupItem? CurrentPickup => avatar.PickupOwner.CurrentItem;
    }

    extension(QBAvatarLocal avatar)
    {
        public AvatarEquipable Equipable => avatar.SceneObject.Get<AvatarEquipable>()!;
    }
}
