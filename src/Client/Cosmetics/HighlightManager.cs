namespace Pavuro.Client.Cosmetics;

/// <summary>Which items are new to the player. So far only the list; showing it is being built here.</summary>
public static class HighlightManager
{
    public static IReadOnlyDictionary<int, AvailableHighlightData> Highlights { get; private set; } = new Dictionary<int, AvailableHighlightData>();

    /// <param name="highlights">By their numbers.</param>
    public static void Init(IReadOnlyDictionary<int, AvailableHighlightData> highlights) => Highlights = highlights;

    public static void Reset() => Highlights = new Dictionary<int, AvailableHighlightData>();
}
