namespace Pavuro.Client.Cosmetics;

/// <summary>Which items are new to the player. So far only the list; showing it is being built here.</summary>
public static class HighlightManager
{
    public static IReadOnlyDictionary<int, AvailableHighlightData> Highlights => SessionState.Get<Kept>().Highlights;

    /// <param name="highlights">By their numbers.</param>
    public static void Init(IReadOnlyDictionary<int, AvailableHighlightData> highlights) =>
        SessionState.Get<Kept>().Highlights = highlights;

    sealed class Kept
    {
        public IReadOnlyDictionary<int, AvailableHighlightData> Highlights = new Dictionary<int, AvailableHighlightData>();
    }
}
