using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>Everything that was ever bought. What a player owns is read from here.</summary>
public sealed class PurchaseStore(SharedDatabase database) : Store(new("purchases",
    "CREATE TABLE IF NOT EXISTS purchases (id INTEGER PRIMARY KEY, profile INTEGER, time TEXT, product INTEGER, item TEXT, gold INTEGER)",
    """
    ALTER TABLE purchases ADD COLUMN maker INTEGER NOT NULL DEFAULT 0;
    ALTER TABLE purchases ADD COLUMN share INTEGER NOT NULL DEFAULT 0;
    """))
{
    /// <summary>In the order in which he bought them.</summary>
    public HashSet<string> OwnedBy(ProfileRecord profile, QBProductType type) => database.Do(open => open.Query(
        "SELECT item FROM purchases WHERE profile = @0 AND product = @1 ORDER BY id", row => row.GetString(0), profile.Id, (int)type))
        .ToHashSet();

    /// <param name="maker">The account that has made it, if it gets a share.</param>
    public void Add(ProfileRecord profile, QBProductType type, string item, int gold, int maker = 0, int share = 0) => database.Do(open =>
        open.Execute("INSERT INTO purchases (profile, time, product, item, gold, maker, share) VALUES (@0, @1, @2, @3, @4, @5, @6)",
            profile.Id, DateTime.UtcNow.ToString("O"), (int)type, item, gold, maker, share));
}
