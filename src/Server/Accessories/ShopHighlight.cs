using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>A highlight of the shop, which is shown to players until they have looked at it.</summary>
/// <param name="Slot">Its series. Players who have seen one highlight don't see earlier ones of the same series anymore.</param>
/// <param name="Accessories">The accessories that it advertises. Players who own all of them don't see it.</param>
sealed record ShopHighlight(int Id, int Slot, int[] Accessories, HighlightType Type, string Payload)
{
    const int BundleSlot = 1, FirstThing = 100, FirstEarned = 5000, FirstForNewPlayers = 10_000;

    /// <summary>Highlights for everybody come before those for new players only.</summary>
    public static readonly ShopHighlight[] All =
    [
        new(BundleSlot + AccessoryKinds.Bundle.Number, BundleSlot, AccessoryKinds.Bundle.Accessories, HighlightType.AccessoryBundle,
            JsonText.Of(new HighlightAccessoryBundle { BundleId = AccessoryKinds.Bundle.Number })),
        .. AccessoryKinds.All.Where(kind => kind.IsNew).Select(kind => Of(kind, FirstThing, HighlightType.Accessory)),
        // Free accessories that players can claim from a certain level on. Clients show them when the player reaches that level, which
        // happens during play.
        .. AccessoryKinds.All.Where(IsEarned).Select(kind => Of(kind, FirstEarned, HighlightType.Accessory)),
        .. AccessoryKinds.All.Where(kind => kind.IsShownToNewPlayers)
            .Select(kind => Of(kind, FirstForNewPlayers, HighlightType.AccessoryPopup)),
    ];

    public AvailableHighlightData Data => new() { Id = Id, Slot = Slot, HighlightType = Type, Payload = Payload };

    static bool IsEarned(AccessoryKind kind) => kind.Level > 0 && kind.Price <= AccessoryPrices.Saving(kind.Price, kind.Discount);

    static ShopHighlight Of(AccessoryKind kind, int first, HighlightType type) =>
        new(first + kind.Number, first + kind.Number, [kind.Number], type,
            JsonText.Of(new HighlightAccessory { AccessoryMetaDataId = kind.Number }));
}
