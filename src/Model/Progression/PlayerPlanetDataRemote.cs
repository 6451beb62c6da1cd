using System.Text.Json.Serialization;

namespace Pavuro.Model;

/// <summary>How far a player has come in a game, as all others may know it.</summary>
public sealed class PlayerPlanetDataRemote
{
    public PlayerPlanetDataRemote() { }

    public PlayerPlanetDataRemote(int highScoreGamePoints, GamePassTier gamePassTier)
    {
        HighScoreGamePoints = highScoreGamePoints;
        GamePassTier = gamePassTier;
    }

    [JsonPropertyName("highScoreGamePoints")]
    public int HighScoreGamePoints { get; set; }

    [JsonPropertyName("gamePassTier")]
    public GamePassTier GamePassTier { get; set; }

    public override string ToString() => $"highScoreGamePoints {HighScoreGamePoints}. gamePassTier {GamePassTier}.";
}
