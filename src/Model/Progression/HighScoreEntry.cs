/*
 * Carries one high score row under fixed JSON names, which stay the same if a property is renamed.
 */
using System.Text.Json.Serialization;

namespace Pavuro.Model;

/// <summary>One player's best.</summary>
public sealed class HighScoreEntry
{
    [JsonPropertyName("profileID")]
    public int ProfileID { get; set; }

    /// <summary>
    /// Starts as an empty string, so a new entry has no null name.
    /// </summary>
    [JsonPropertyName("username")]
    public string Username { get; set; } = "";

    [JsonPropertyName("gamePoints")]
    public int GamePoints { get; set; }

    [JsonPropertyName("isSubscriber")]
    public bool IsSubscriber { get; set; }

    public override string ToString() => $"{ProfileID}. {Username}. {GamePoints}. {IsSubscriber}.";
}
