using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>
/// The properties of a world, besides its contents. They are stored as JSON, so their names must never change. Each module declares its
/// own.
/// </summary>
public sealed partial class WorldRecord
{
    public int Id { get; set; }

    public string Name { get; set; } = "";

    /// <summary>The id of the profile that has all permissions here; 0 for none.</summary>
    public int Owner { get; set; }

    /// <summary>Whether everybody with an account may build here.</summary>
    public bool OpenToBuilders { get; set; }

    /// <summary>Profiles that build here with the owner.</summary>
    public HashSet<int> Builders { get; set; } = [];

    /// <summary>Profiles that the owner has banned from building.</summary>
    public HashSet<int> Barred { get; set; } = [];

    public bool IsPublished { get; set; }

    public PlanetOwnershipType OwnershipOf(ProfileRecord profile) =>
        profile.IsGuest || Barred.Contains(profile.Id) ? PlanetOwnershipType.None
        : profile.Id == Owner ? PlanetOwnershipType.Owner
        : OpenToBuilders || Builders.Contains(profile.Id) ? PlanetOwnershipType.Editor
        : PlanetOwnershipType.None;
}
