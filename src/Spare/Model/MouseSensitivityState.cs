/*
 * Holds the mouse sensitivity, 1 unless set, under a JSON name that stays the same if the property
 * is renamed.
 */
using System.Text.Json.Serialization;

namespace Pavuro.Spare;

public sealed class MouseSensitivityState
{
    [JsonPropertyName("mouseSensitivity")]
    public float MouseSensitivity { get; set; } = 1;

    public void SetMouseSensitivity(float value) => MouseSensitivity = value;
}
