namespace Pavuro.Client.Cosmetics;

/// <summary>Which items are new to the player. So far only the list; showing it is being built here.</summary>
public static class HighlightManager
{
    public static IReadOnlyDictionary<int, AvailableHighlightData> Highlights { get; private set; } = new Dictionary<int, AvailableHighlightData>();

    /// <param name="json">Highlights by their numbers.</param>
    public static void Init(string json) => Highlights = JsonText.Read<Dictionary<int, AvailableHighlightData>>(json);

    public static void Reset() => Highlights = new Dictionary<int, AvailableHighlightData>();
}
