/*
 * Carries a theme's price and requirements as JSON. The attributes fix the JSON names, so renaming
 * a C# property doesn't change the format, and numbers that the JSON lacks stay 0.
 */
using System.Text.Json.Serialization;

namespace Pavuro.Model;

/// <summary>A theme for sale.</summary>
public sealed class ThemeData
{
    [JsonPropertyName("id")]
    public int Id { get; set; }

    /// <summary>The name of the theme's template.</summary>
    [JsonPropertyName("themeIdentifier")]
    public string ThemeIdentifier { get; set; } = "";

    [JsonPropertyName("priceGold")]
    public int PriceGold { get; set; }

    [JsonPropertyName("levelRequirement")]
    public int LevelRequirement { get; set; }

    public override string ToString() =>
        $"id {Id}. themeIdentifier {ThemeIdentifier}. priceGold {PriceGold}. levelRequirement {LevelRequirement}.";
}
