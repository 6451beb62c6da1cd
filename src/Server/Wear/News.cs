using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>Something of the shop to which players are pointed until they have looked at it.</summary>
/// <param name="Slot">Of a series only the last one counts: whoever has seen it hears no more of those before.</param>
/// <param name="Things">What it is about: of no interest to whoever has it all.</param>
sealed record News(int Id, int Slot, int[] Things, HighlightType Type, string Payload)
{
    const int BundleSlot = 1, FirstThing = 100, FirstEarned = 5000, FirstForNewcomers = 10_000;

    /// <summary>What everybody should see comes before what is there for newcomers only.</summary>
    public static readonly News[] All =
    [
        new(BundleSlot + WearKinds.Bundle.Number, BundleSlot, WearKinds.Bundle.Things, HighlightType.AccessoryBundle,
            JsonText.Of(new HighlightAccessoryBundle { BundleId = WearKinds.Bundle.Number })),
        .. WearKinds.All.Where(kind => kind.IsNew).Select(kind => Of(kind, FirstThing, HighlightType.Accessory)),
        // What levels bring for nothing waits to be claimed. Clients show it from that level on, which comes while one plays.
        .. WearKinds.All.Where(IsEarned).Select(kind => Of(kind, FirstEarned, HighlightType.Accessory)),
        .. WearKinds.All.Where(kind => kind.IsShownToNewcomers).Select(kind => Of(kind, FirstForNewcomers, HighlightType.AccessoryPopup)),
    ];

    public AvailableHighlightData Data => new() { Id = Id, Slot = Slot, HighlightType = Type, Payload = Payload };

    static bool IsEarned(WearKind kind) => kind.Level > 0 && kind.Price <= WearPrices.Saving(kind.Price, kind.Discount);

    static News Of(WearKind kind, int first, HighlightType type) =>
        new(first + kind.Number, first + kind.Number, [kind.Number], type,
            JsonText.Of(new HighlightAccessory { AccessoryMetaDataId = kind.Number }));
}
