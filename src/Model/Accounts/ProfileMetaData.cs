using System.Text.Json.Serialization;

namespace Pavuro.Model;

/// <summary>Player data that the server stores in addition to the account: seen hints and highlights, and the mouse sensitivity.</summary>
public sealed class ProfileMetaData
{
    public ProfileMetaData() : this(true) { }

    /// <param name="isInitialized">False for a placeholder, which must never overwrite the real data.</param>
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

    /// <summary>The members that are serialized.</summary>
    [JsonIgnore]
    public SerializeFlag SerializeFlags { get; set; } = SerializeFlag.All;

    public FirstTimeState FirstTimeState { get; set; } = new();

    public ProfileHighlightState ProfileHighlightState { get; set; } = new();

    /// <summary>Mouse sensitivity: a factor for rotating the view.</summary>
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
