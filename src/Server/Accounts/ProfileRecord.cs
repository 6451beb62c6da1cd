using System.Text.Json.Serialization;
using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>
/// A player's account. It is stored as JSON, so the names of its properties must never change. Each module declares its own.
/// </summary>
public sealed partial class ProfileRecord
{
    /// <summary>0 for guests, who have no account of their own.</summary>
    public int Id { get; set; }

    /// <summary>The data that other players may see.</summary>
    public UserProfileData User { get; set; } = new();

    /// <summary>Whether the player owns the data folder. At most one does.</summary>
    public bool OwnsFolder { get; set; }

    [JsonIgnore]
    public string Name => User.UserName;

    [JsonIgnore]
    public bool IsGuest => Id < 1;
}
