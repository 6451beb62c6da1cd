/*
 * Carries one accessory's id as a highlight's payload, under a fixed JSON name.
 */
using System.Text.Json.Serialization;

namespace Pavuro.Model;

public sealed class HighlightAccessory : HighlightPayloadBase
{
    [JsonPropertyName("accessoryMetaDataId")]
    public int AccessoryMetaDataId { get; set; }
}
