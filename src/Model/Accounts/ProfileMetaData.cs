using System.Text.Json.Serialization;

namespace Pavuro.Model;

/// <summary>What the server remembers of a player beside the account: hints and highlights seen, and the mouse's speed.</summary>
public sealed class ProfileMetaData
{
    public ProfileMetaData() : this(true) { }

    /// <param name="isInitialized">False for a placeholder, which must never be written over the real data.</param>
    public ProfileMetaData(bool isInitialized) => IsInitialized = isInitialized;

    [Flags]
    public enum SerializeFlag : byte
    {
        Nothing = 0,
        FirstTimeState = 1,
        TestData = 4,
        ProfileHighlightState = 8,
        MouseSensitivity = 16,
        GoldRewardLevel = 32,
        PlayNewGamesForGoldData = 64,
        All = 127,
    }

    [JsonIgnore]
    public bool IsInitialized { get; }

    /// <summary>The members that are written.</summary>
    [JsonIgnore]
    public SerializeFlag SerializeFlags { get; set; } = SerializeFlag.All;

    public FirstTimeState FirstTimeState { get; set; } = new();

    public ProfileHighlightState ProfileHighlightState { get; set; } = new();

    /// <summary>The factor by which the mouse turns the view.</summary>
    public float MS { get; set; } = 1;

    public Dictionary<string, string> TestData { get; set; } = [];

    public bool ShouldSerializeFirstTimeState() => IsWritten(SerializeFlag.FirstTimeState);

    public bool ShouldSerializeProfileHighlightState() => IsWritten(SerializeFlag.ProfileHighlightState);

    public bool ShouldSerializeMS() => IsWritten(SerializeFlag.MouseSensitivity);

    public bool ShouldSerializeTestData() => IsWritten(SerializeFlag.TestData);

    bool IsWritten(SerializeFlag flag) => IsInitialized
        ? (SerializeFlags & flag) != 0
        : throw new InvalidOperationException("Can't serialize meta data. Not initialized.");
}
