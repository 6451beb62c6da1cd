using System.Text.Json.Serialization;

namespace Pavuro.Model;

/// <summary>Something new in the accessory shop, to be pointed out to the player.</summary>
public sealed class AvailableHighlightData
{
    [JsonPropertyName("id")]
    public int Id { get; set; }

    /// <summary>The place that it takes; one highlight is shown for each.</summary>
    [JsonPropertyName("slot")]
    public int Slot { get; set; }

    [JsonPropertyName("highlightType")]
    public HighlightType HighlightType { get; set; }

    /// <summary>The JSON text of the <see cref="HighlightPayloadBase"/> that belongs to the type.</summary>
    [JsonPropertyName("payload")]
    public string Payload { get; set; } = "";

    public override string ToString() => $"id {Id}. slot {Slot}. highlightType {HighlightType}. payload {Payload}.";
}
