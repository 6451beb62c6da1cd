using System.Text.Json.Serialization;

namespace Pavuro.Model;

/// <summary>Part of a game's high scores.</summary>
public sealed class HighScoreDatas
{
    [JsonPropertyName("highScores")]
    public List<HighScoreEntry> HighScores { get; set; } = [];

    /// <summary>The rank of the first entry, or of the player whose neighbors are listed.</summary>
    [JsonPropertyName("topRank")]
    public int TopRank { get; set; }

    public override string ToString() => string.Concat(HighScores.Select((entry, index) => $"{TopRank + index}. {entry}.\n"));
}

/// <summary>A player's best score.</summary>
public sealed class HighScoreEntry
{
    [JsonPropertyName("profileID")]
    public int ProfileID { get; set; }

    [JsonPropertyName("username")]
    public string Username { get; set; } = "";

    [JsonPropertyName("gamePoints")]
    public int GamePoints { get; set; }

    [JsonPropertyName("isSubscriber")]
    public bool IsSubscriber { get; set; }

    public override string ToString() => $"{ProfileID}. {Username}. {GamePoints}. {IsSubscriber}.";
}
