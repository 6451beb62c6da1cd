using Pavuro.Client.World;
using Pavuro.Cubes;

namespace Pavuro.Client.Items;

/// <summary>What the pool holds of items.</summary>
public static class ItemPool
{
    extension(TemplatePool pool)
    {
        /// <summary>By what the ground sounds like. The one for no sound is for all that isn't made of cubes.</summary>
        public IReadOnlyDictionary<MaterialSound, GroundImpact> GroundImpacts { get =>
            pool.Get<IReadOnlyDictionary<MaterialSound, GroundImpact>>(); set => pool.Set(value); }

        /// <summary>What lies in the world to be picked up.</summary>
        public void Add(QBPickupItemBaseObject pickup) => pool.Set(pickup, $"Pickup{pickup.Item}");

        /// <summary>What somebody holds in his hand.</summary>
        public void Add(PickupItem item) => pool.Set(item, $"Held{item.Type}{(item.VariantID == 0 ? "" : item.VariantID)}");
    }

    extension(TemplatePool)
    {
        /// <summary>What somebody holds in his hand, by item and variant.</summary>
        public static IReadOnlyDictionary<(AvatarItemType Type, int Variant), PickupItem> HeldItemLUT =>
            TemplatePool.Instance.GetOrMake(static pool =>
            pool.Entries.Values.OfType<PickupItem>().ToDictionary(item => (item.Type, item.VariantID)));

        /// <summary>What lies in the world to be picked up, by the item that it gives.</summary>
        public static IReadOnlyDictionary<AvatarItemType, QBPickupItemBaseObject> PickupTemplateLUT =>
            TemplatePool.Instance.GetOrMake(static pool =>
            pool.Entries.Values.OfType<QBPickupItemBaseObject>().ToDictionary(pickup => pickup.Item));
    }
}
