using System.Text.Json.Serialization;

namespace Pavuro.Model;

/// <summary>A new item in the accessory shop that is pointed out to players.</summary>
public sealed class AvailableHighlightData
{
    [JsonPropertyName("id")]
    public int Id { get; set; }

    /// <summary>The slot in the shop. Each slot shows one highlight.</summary>
    [JsonPropertyName("slot")]
    public int Slot { get; set; }

    [JsonPropertyName("highlightType")]
    public HighlightType HighlightType { get; set; }

    /// <summary>The <see cref="HighlightPayloadBase"/> for the type, as JSON.</summary>
    [JsonPropertyName("payload")]
    public string Payload { get; set; } = "";

    public override string ToString() => $"id {Id}. slot {Slot}. highlightType {HighlightType}. payload {Payload}.";
}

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

/// <summary>The last highlight that a player has seen in each slot.</summary>
public sealed class ProfileHighlightState
{
    [JsonPropertyName("slotSeenIdMap")]
    public Dictionary<int, int> SlotSeenIdMap { get; set; } = [];

    public void SetHighlightToSeen(int slot, int id) => SlotSeenIdMap[slot] = id;
}
