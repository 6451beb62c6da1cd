using static Pavuro.Model.InteractionFlags;
using static Pavuro.Model.ObjectKind;
using static Pavuro.Model.WorldObjectType;
using Doc = Pavuro.Model.QBWorldObjectDocumentationType;

namespace Pavuro.Model;

/// <summary>What lies about to be picked up. One kind serves for all items: which one it is, its settings say.</summary>
static class ItemKinds
{
    const InteractionFlags Pickup = Placed | CanUseGameCoins | CanUseLevel | CanUseGameRank;

    public static readonly ObjectKind[] All =
    [
        new(PickupItemSpawner) { Interaction = Pickup, Height = 1, Settings = { { "itemType", (int)AvatarItemType.Bazooka }, { "variantId", 0 } } },
        new(PickupCubeGun)
        {
            Interaction = Pickup | HasSettings, Height = 1, Documentation = Doc.CubeGun,
            Settings = { { "itemType", (int)AvatarItemType.CubeGun }, { "variantId", 0 }, { "itemData", new DataDictionary { ["material"] = (byte)24 } } },
        },
    ];
}
