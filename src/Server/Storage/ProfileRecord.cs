using System.Text.Json.Serialization;
using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>A player's account. Stored as JSON under these names: add what an area needs, and never rename.</summary>
public sealed class ProfileRecord
{
    /// <summary>0 for guests, who have no account of their own.</summary>
    public int Id { get; set; }

    /// <summary>What the other players may know.</summary>
    public UserProfileData User { get; set; } = new();

    public ProfileMetaData MetaData { get; set; } = new();

    public int Xp { get; set; }

    public int Level { get; set; } = 1;

    [JsonIgnore]
    public string Name => User.UserName;

    [JsonIgnore]
    public bool IsGuest => Id < 1;
}
