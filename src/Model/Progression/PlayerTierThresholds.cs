/*
 * Carries the cost of one tier as JSON under the names fixed in the attributes, so renaming a C#
 * property doesn't change the data.
 */
using System.Text.Json.Serialization;

namespace Pavuro.Model;

/// <summary>What one tier takes.</summary>
public sealed class PlayerTierThresholds
{
    [JsonPropertyName("goldPriceRequirement")]
    public int GoldPriceRequirement { get; set; }

    /// <summary>On top of what the tiers below take.</summary>
    [JsonPropertyName("gamePointRequirement")]
    public int GamePointRequirement { get; set; }

    /// <summary>
    /// System.Text.Json writes this as text, not as a number: 90 minutes become "01:30:00".
    /// </summary>
    [JsonPropertyName("estimatedRequiredPlaytime")]
    public TimeSpan EstimatedRequiredPlaytime { get; set; }

    public override string ToString() => $"goldPriceRequirement {GoldPriceRequirement}. gamePointRequirement {GamePointRequirement}. "
        + $"estimatedRequiredPlaytime {EstimatedRequiredPlaytime}.";
}
