/*
 * Carries one bundle's id as a highlight's payload, under a fixed JSON name.
 */
using System.Text.Json.Serialization;

namespace Pavuro.Model;

public sealed class HighlightAccessoryBundle : HighlightPayloadBase
{
    [JsonPropertyName("bundleId")]
    public int BundleId { get; set; }
}
