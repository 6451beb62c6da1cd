using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>The progress of every player in every world.</summary>
public sealed class ProgressStore(SharedDatabase database) : Store(new("progress",
    "CREATE TABLE IF NOT EXISTS progress (profile INTEGER, world INTEGER, record TEXT NOT NULL, PRIMARY KEY (profile, world))",
    """
    ALTER TABLE progress ADD COLUMN points INTEGER AS (json_extract(record, '$.Game.highScoreGamePoints'));
    CREATE INDEX high_scores ON progress (world, points DESC, profile);
    """))
{
    /// <summary>Records that are being changed. Nested changes continue with the same record.</summary>
    readonly Dictionary<(int Profile, int World), ProgressRecord> changing = [];

    public ProgressRecord Find(ProfileRecord profile, WorldRecord world) => database.Do(open => open.Query(
        "SELECT record FROM progress WHERE profile = @0 AND world = @1", row => JsonText.Read<ProgressRecord>(row.GetString(0)),
        profile.Id, world.Id)
        .FirstOrDefault() ?? new());

    /// <summary>Changes a record and returns it. The progress of guests isn't saved.</summary>
    public ProgressRecord Change(ProfileRecord profile, WorldRecord world, Action<ProgressRecord> change) => database.Do(open =>
    {
        var key = (profile.Id, world.Id);
        if (!changing.TryGetValue(key, out var progress))
        {
            changing.Add(key, progress = profile.IsGuest ? new() : Find(profile, world));
            database.AtEnd(_ => changing.Remove(key));
        }
        change(progress);
        if (!profile.IsGuest)
            open.Execute("INSERT OR REPLACE INTO progress (profile, world, record) VALUES (@0, @1, @2)", profile.Id, world.Id,
                JsonText.Of(progress));
        return progress;
    });

    /// <summary>
    /// The number of players with more crystals in a world. Among equals, the older account ranks higher. Players without crystals share
    /// the last rank.
    /// </summary>
    public int CountBetter(ProfileRecord profile, WorldRecord world) => database.Do(open => open.Query(
        "SELECT COUNT(*) FROM progress WHERE world = @0 AND (points > @1 OR points = @1 AND points > 0 AND profile < @2)",
        row => row.GetInt32(0), world.Id, Find(profile, world).Game.HighScoreGamePoints, profile.Id)[0]);

    /// <summary>Accounts with their crystals in a world, the best first.</summary>
    public List<(int Profile, int Points)> ReadBest(WorldRecord world, int skipped, int count) => database.Do(open => open.Query(
        "SELECT profile, points FROM progress WHERE world = @0 AND points > 0 ORDER BY points DESC, profile LIMIT @2 OFFSET @1",
        row => (row.GetInt32(0), row.GetInt32(1)), world.Id, skipped, count));
}

/// <summary>
/// A player's progress in a world. It is stored as JSON, so the names of its properties must never change. Each module declares its own.
/// </summary>
public sealed partial class ProgressRecord
{
    /// <summary>Crystals and tiers.</summary>
    public PlayerPlanetData Game { get; set; } = new();
}
