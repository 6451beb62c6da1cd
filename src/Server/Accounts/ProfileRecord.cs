using System.Text.Json.Serialization;
using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>
/// A player's account. Stored as JSON under the names of its values, which therefore never change. Each area declares its own.
/// </summary>
public sealed partial class ProfileRecord
{
    /// <summary>0 for guests, who have no account of their own.</summary>
    public int Id { get; set; }

    /// <summary>What the other players may know.</summary>
    public UserProfileData User { get; set; } = new();

    [JsonIgnore]
    public string Name => User.UserName;

    [JsonIgnore]
    public bool IsGuest => Id < 1;
}
