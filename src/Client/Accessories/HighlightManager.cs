using Pavuro.Client.Session;

namespace Pavuro.Client.Accessories;

/// <summary>The items in the accessory shop that are new to the player.</summary>
public static class HighlightManager
{
    static Dictionary<int, AvailableHighlightData> Highlights => SessionState.Get<PerSession>().Highlights;

    /// <param name="highlights">By id.</param>
    public static void Init(IReadOnlyDictionary<int, AvailableHighlightData> highlights) =>
        SessionState.Get<PerSession>().Highlights = new(highlights);

    /// <summary>All highlights of a kind, each with its target.</summary>
    public static IEnumerable<(int Id, T Target)> Of<T>(HighlightType type) where T : HighlightPayloadBase =>
        Highlights.Values.Where(highlight => highlight.HighlightType == type)
            .Select(highlight => (highlight.Id, JsonText.Read<T>(highlight.Payload))).ToArray();

    /// <summary>
    /// The highlight for an accessory. Null if the accessory isn't new, isn't on sale, or is a reward for a level that the player hasn't
    /// reached.
    /// </summary>
    public static int? Find(AccessoryData accessory) => accessory.IsOwned || !accessory.IsOnSale
        || accessory.IsFree && accessory.Level > QBGameControllerBase.LocalPlayer.Level ? null
        : Of<HighlightAccessory>(HighlightType.Accessory).Where(highlight => highlight.Target.AccessoryMetaDataId == accessory.MetaDataId)
            .Select(highlight => (int?)highlight.Id).FirstOrDefault();

    /// <summary>The highlight for the current bundle.</summary>
    public static int? FindBundle(AccessoryBundle bundle) => Of<HighlightAccessoryBundle>(HighlightType.AccessoryBundle)
        .Where(highlight => highlight.Target.BundleId == bundle.Id).Select(highlight => (int?)highlight.Id).FirstOrDefault();

    /// <summary>Call this when the player has seen the item.</summary>
    public static void SetToSeen(int highlight)
    {
        Highlights.Remove(highlight);
        QBGameControllerBase.OperationRequests.SetHighlightToSeen(highlight);
    }

    sealed class PerSession
    {
        public Dictionary<int, AvailableHighlightData> Highlights = [];
    }
}
