using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>
/// The worlds that come with the server. Each is saved when somebody first goes there, and replaced when the server has a newer version.
/// Once players have built in it, it is never replaced.
/// </summary>
sealed class IncludedWorlds(WorldStore worlds)
{
    /// <summary>Finds a world by name. Returns null if it doesn't exist and doesn't come with the server.</summary>
    public SharedRecord<WorldRecord>? Find(string name)
    {
        if (worlds.Find(name) is { } known)
            return known;
        if (WorldFile.LoadIncluded(name) is not { } contents)
            return null;
        var record = new WorldRecord { Name = name, OpenToBuilders = true };
        return worlds.FindOrCreate(record, contents, stored => record.Edition = new(WorldFile.DigestOfIncluded(name), stored.GetDigest()));
    }

    /// <summary>Replaces outdated worlds, and those whose files are missing. Must be called while no world is running.</summary>
    /// <exception cref="ServerStartException">The file of a world is damaged or inaccessible.</exception>
    public void Renew()
    {
        foreach (string name in WorldFile.Included)
            if (worlds.Find(name) is { Value: var known } world && (known.Owner == 0 || known.Edition != null))
                try
                {
                    if (known.Edition?.File != WorldFile.DigestOfIncluded(name) || !worlds.HasFile(known.Id))
                        Renew(world);
                }
                catch (Exception exception) when (!Database.IsDiskFull(exception))
                {
                    throw new ServerStartException(
                        $"worlds/{known.Id}.db, the file of the world \"{name}\", can't be used: {exception.Message}", exception);
                }
    }

    void Renew(SharedRecord<WorldRecord> world)
    {
        bool isLost = !worlds.HasFile(world.Value.Id);
        // If the file can't be created, the next start tries again, unless the host has restored it meanwhile.
        if (isLost)
            world.Change(lost => (lost.Edition, lost.IsPublished) = (new("", lost.Edition?.Contents), false));
        var known = world.Value;
        var latest = WorldFile.LoadIncluded(known.Name)!;
        using var stored = worlds.Open(known.Id, isNew: isLost);
        bool isAsItCame = stored.IsEmpty
            || (known.Edition is { } edition
                ? edition.Contents is { } contents && stored.IsUnchangedSince(contents)
                : FormerWorlds.Digests.Contains(stored.GetDigest()))
            // An interrupted start has already replaced it.
            || stored.IsUnchangedSince(StoredWorld.DigestOf(latest));
        if (isAsItCame && !known.IsPublished)
            stored.Replace(latest);
        Note(world, isAsItCame ? stored.GetDigest() : null);
    }

    static void Note(SharedRecord<WorldRecord> world, string? contents) =>
        world.Change(known => known.Edition = new(WorldFile.DigestOfIncluded(known.Name), contents));
}

/// <summary>The version of an included world with which a stored one was last compared.</summary>
/// <param name="File">The digest of the included file. Empty if the stored file was lost and hasn't been created again yet.</param>
/// <param name="Contents">The digest of the stored contents at that time. Null for a world that its players have changed.</param>
public sealed record WorldEdition(string File, string? Contents);

public sealed partial class WorldRecord
{
    /// <summary>Null for worlds that never came with the server, and for those from before versions were stored.</summary>
    public WorldEdition? Edition { get; set; }

    /// <summary>
    /// Whether this is an included world that was never published. Its first builder owns it, but it only becomes their game when they
    /// publish it.
    /// </summary>
    public bool IsNobodysGame() => Edition != null && !IsPublished;

    /// <summary>Whether the player has made this game. Playing it then earns them nothing.</summary>
    public bool IsGameOf(ProfileRecord profile) => OwnershipOf(profile) == PlanetOwnershipType.Owner && !IsNobodysGame();
}
