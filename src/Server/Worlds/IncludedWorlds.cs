namespace Pavuro.Server;

/// <summary>
/// The worlds that come with the server. Each is written into its data when somebody first goes there, and anew when the server has a newer
/// one. Once somebody has built in it, it belongs to its players and stays as they have it.
/// </summary>
sealed class IncludedWorlds(WorldStore worlds)
{
    /// <summary>The world of that name; null when none comes with the server.</summary>
    public SharedRecord<WorldRecord>? Find(string name)
    {
        if (worlds.Find(name) is { } known)
            return known;
        if (WorldFile.LoadIncluded(name) is not { } contents)
            return null;
        var record = new WorldRecord { Name = name, OpenToBuilders = true };
        return worlds.FindOrCreate(record, contents, stored => record.Edition = new(WorldFile.DigestOfIncluded(name), stored.GetDigest()));
    }

    /// <summary>To be called while no world is running.</summary>
    public void Renew()
    {
        foreach (string name in WorldFile.Included)
            if (worlds.Find(name) is { Value: { Owner: 0 } known } world && known.Edition?.File != WorldFile.DigestOfIncluded(name))
                Renew(world);
    }

    void Renew(SharedRecord<WorldRecord> world)
    {
        var known = world.Value;
        using var stored = worlds.Open(known.Id);
        string contents = stored.GetDigest();
        bool isAsItCame = known.Edition is { } edition
            ? edition.Contents == contents || edition.Contents == WorldEdition.BeingReplaced
            : FormerWorlds.Digests.Contains(contents);
        if (isAsItCame && !known.IsPublished)
        {
            // When that is cut off, it begins anew with the next start.
            world.Change(known => known.Edition = new("", WorldEdition.BeingReplaced));
            stored.Replace(WorldFile.LoadIncluded(known.Name)!);
        }
        Note(world, isAsItCame ? stored.GetDigest() : null);
    }

    static void Note(SharedRecord<WorldRecord> world, string? contents) =>
        world.Change(known => known.Edition = new(WorldFile.DigestOfIncluded(known.Name), contents));
}

/// <summary>Which of the worlds that come with the server a stored one was compared with last.</summary>
/// <param name="File">The digest of that file.</param>
/// <param name="Contents">What was made of it then. Null for a world that its players have changed.</param>
public sealed record WorldEdition(string File, string? Contents)
{
    /// <summary>Stands in place of the contents for so long.</summary>
    internal const string BeingReplaced = "being replaced";
}

public sealed partial class WorldRecord
{
    /// <summary>Null for what never came with the server, and for worlds from before editions were noted.</summary>
    public WorldEdition? Edition { get; set; }
}
