using Pavuro.Client.Session;

namespace Pavuro.Client.Cosmetics;

/// <summary>What in the shop of things to wear is new to the player.</summary>
public static class HighlightManager
{
    static Dictionary<int, AvailableHighlightData> Highlights => SessionState.Get<Kept>().Highlights;

    /// <param name="highlights">By their numbers.</param>
    public static void Init(IReadOnlyDictionary<int, AvailableHighlightData> highlights) =>
        SessionState.Get<Kept>().Highlights = new(highlights);

    /// <summary>Those of a kind, each with what it points at.</summary>
    public static IEnumerable<(int Id, T Target)> Of<T>(HighlightType type) where T : HighlightPayloadBase =>
        Highlights.Values.Where(highlight => highlight.HighlightType == type)
            .Select(highlight => (highlight.Id, JsonText.Read<T>(highlight.Payload))).ToArray();

    /// <summary>
    /// The one that points at an accessory; null when it isn't new, nobody can buy it, or it is the gift of a level that he hasn't reached.
    /// </summary>
    public static int? Find(AccessoryData accessory) => accessory.IsOwned || !accessory.IsOnSale
        || accessory.IsFree && accessory.Level > QBGameControllerBase.LocalPlayer.Level ? null
        : Of<HighlightAccessory>(HighlightType.Accessory).Where(highlight => highlight.Target.AccessoryMetaDataId == accessory.MetaDataId)
            .Select(highlight => (int?)highlight.Id).FirstOrDefault();

    /// <summary>The one that points at the bundle on offer.</summary>
    public static int? FindBundle(AccessoryBundle bundle) => Of<HighlightAccessoryBundle>(HighlightType.AccessoryBundle)
        .Where(highlight => highlight.Target.BundleId == bundle.Id).Select(highlight => (int?)highlight.Id).FirstOrDefault();

    /// <summary>The player has looked at it.</summary>
    public static void SetToSeen(int highlight)
    {
        Highlights.Remove(highlight);
        QBGameControllerBase.OperationRequests.SetHighlightToSeen(highlight);
    }

    sealed class Kept
    {
        public Dictionary<int, AvailableHighlightData> Highlights = [];
    }
}
