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

/// <summary>What a highlight of the accessory shop points at.</summary>
public enum HighlightType : byte
{
    None = 0,
    AccessoryBundle = 1,
    Accessory = 2,
    AccessoryPopup = 3,
}

public abstract class HighlightPayloadBase;

public sealed class HighlightAccessory : HighlightPayloadBase
{
    [JsonPropertyName("accessoryMetaDataId")]
    public int AccessoryMetaDataId { get; set; }
}

public sealed class HighlightAccessoryBundle : HighlightPayloadBase
{
    [JsonPropertyName("bundleId")]
    public int BundleId { get; set; }
}

/// <summary>The highlights that a player has seen: the last one for each slot.</summary>
public sealed class ProfileHighlightState
{
    [JsonPropertyName("slotSeenIdMap")]
    public Dictionary<int, int> SlotSeenIdMap { get; set; } = [];

    public void SetHighlightToSeen(int slot, int id) => SlotSeenIdMap[slot] = id;
}
