using Pavuro.Client.World;
using Pavuro.Cubes;

namespace Pavuro.Client.Items;

/// <summary>Access to the item templates of the pool.</summary>
public static class ItemPool
{
    extension(TemplatePool pool)
    {
        /// <summary>Impacts by the sound of the ground. The one for no sound is used for everything that isn't made of cubes.</summary>
        public IReadOnlyDictionary<MaterialSound, GroundImpact> GroundImpacts { get =>
            pool.Get<IReadOnlyDictionary<MaterialSound, GroundImpact>>(); set => pool.Set(value); }

        /// <summary>Adds an item to pick up in the world.</summary>
        public void Add(QBPickupItemBaseObject pickup) => pool.Set(pickup, $"Pickup{pickup.Item}");

        /// <summary>Adds a held item.</summary>
        public void Add(PickupItem item) => pool.Set(item, $"Held{item.Type}{(item.VariantID == 0 ? "" : item.VariantID)}");
    }

    extension(TemplatePool)
    {
        /// <summary>Held items by type and variant.</summary>
        public static IReadOnlyDictionary<(AvatarItemType Type, int Variant), PickupItem> HeldItemLUT =>
            TemplatePool.Instance.GetOrMake(static pool =>
            pool.Entries.Values.OfType<PickupItem>().ToDictionary(item => (item.Type, item.VariantID)));

        /// <summary>Items to pick up in the world, by the item they give.</summary>
        public static IReadOnlyDictionary<AvatarItemType, QBPickupItemBaseObject> PickupTemplateLUT =>
            TemplatePool.Instance.GetOrMake(static pool =>
            pool.Entries.Values.OfType<QBPickupItemBaseObject>().ToDictionary(pickup => pickup.Item));
    }
}
