/*
 * Keeps a row in purchases for each sale and a row in shares for each creator's part of it, linked
 * by the purchase id. The schema steps build on each other: the second adds a single maker and
 * share to a purchase, and the third moves shares above zero into their own table before it drops
 * those columns. OwnedBy derives ownership from the purchase rows, so an item bought twice counts
 * once.
 */
using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>All purchases. They determine what players own.</summary>
public sealed class PurchaseStore(SharedDatabase database) : Store(new("purchases",
    "CREATE TABLE IF NOT EXISTS purchases (id INTEGER PRIMARY KEY, profile INTEGER, time TEXT, product INTEGER, item TEXT, gold INTEGER)",
    """
    ALTER TABLE purchases ADD COLUMN maker INTEGER NOT NULL DEFAULT 0;
    ALTER TABLE purchases ADD COLUMN share INTEGER NOT NULL DEFAULT 0;
    """,
    // A sale can have several creators.
    """
    CREATE TABLE shares (purchase INTEGER NOT NULL, maker INTEGER NOT NULL, gold INTEGER NOT NULL);
    INSERT INTO shares SELECT id, maker, share FROM purchases WHERE share > 0;
    ALTER TABLE purchases DROP COLUMN maker;
    ALTER TABLE purchases DROP COLUMN share;
    """))
{
    /// <summary>In order of purchase.</summary>
    public HashSet<string> OwnedBy(ProfileRecord profile, QBProductType type) => database.Do(open => open.Query(
        "SELECT item FROM purchases WHERE profile = @0 AND product = @1 ORDER BY id", row => row.GetString(0), profile.Id, (int)type))
        .ToHashSet();

    /// <param name="shares">The shares of the creators, by account.</param>
    public void Add(ProfileRecord profile, QBProductType type, string item, int gold, Dictionary<int, int>? shares = null) =>
        database.Do(open =>
        {
            open.Execute("INSERT INTO purchases (profile, time, product, item, gold) VALUES (@0, @1, @2, @3, @4)",
                profile.Id, DateTime.UtcNow.ToString("O"), (int)type, item, gold);
            // Read before the loop, because the inserts into shares create rows of their own.
            int purchase = open.LastId;
            foreach (var (maker, share) in shares ?? [])
                open.Execute("INSERT INTO shares (purchase, maker, gold) VALUES (@0, @1, @2)", purchase, maker, share);
        });
}
