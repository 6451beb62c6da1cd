using System.Text.Json.Serialization;

namespace Pavuro.Model;

/// <summary>The highlights that a player has seen: the last one for each slot.</summary>
public sealed class ProfileHighlightState
{
    [JsonPropertyName("slotSeenIdMap")]
    public Dictionary<int, int> SlotSeenIdMap { get; set; } = [];

    public void SetHighlightToSeen(int slot, int id) => SlotSeenIdMap[slot] = id;
}
