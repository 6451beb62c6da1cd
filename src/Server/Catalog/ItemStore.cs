using Microsoft.Data.Sqlite;

namespace Pavuro.Server;

/// <summary>The items that players have saved from what they built.</summary>
public sealed class ItemStore(SharedDatabase database) : Store(new("items",
    """
    CREATE TABLE IF NOT EXISTS items (id INTEGER PRIMARY KEY, owner INTEGER, slot INTEGER, author INTEGER, original INTEGER, name TEXT,
        description TEXT, listed INTEGER, deleted INTEGER, package BLOB);
    CREATE INDEX IF NOT EXISTS items_by_owner ON items (owner);
    """,
    $"CREATE INDEX items_by_original ON items (original); {Emptying}",
    "ALTER TABLE items ADD COLUMN sold INTEGER NOT NULL DEFAULT 0; CREATE INDEX items_listed ON items (id) WHERE listed"))
{
    /// <summary>Lower ids belong to the items that come with the game.</summary>
    const int FirstId = 10_000;

    /// <summary>How many deleted items a player can have before the oldest are removed completely.</summary>
    const int MaxDeleted = 2000;

    const string Columns = "id, owner, slot, author, original, name, description, listed, deleted";

    /// <summary>In gold.</summary>
    public const int PriceOfPlayers = 40;

    /// <summary>Deleted items keep their package only while other items are based on them, or if somebody has bought them.</summary>
    const string Emptying = """
        UPDATE items SET package = x'' WHERE deleted AND length(package) > 0
            AND NOT EXISTS (SELECT 1 FROM items AS copy WHERE copy.original = items.id AND NOT copy.deleted)
        """;

    public PlayerItem? Find(int id) => database.Do(open => open.Query($"SELECT {Columns} FROM items WHERE id = @0", Read, id))
        .FirstOrDefault();

    /// <summary>The package that an item adds to a world; empty for a deleted item that nobody needs anymore.</summary>
    public byte[]? PackageOf(int id) =>
        database.Do(open => open.Query("SELECT package FROM items WHERE id = @0", row => row.GetFieldValue<byte[]>(0), id))
            .FirstOrDefault();

    /// <summary>Includes deleted items, because copies of them may still be in a world.</summary>
    public List<PlayerItem> OwnedBy(ProfileRecord profile) =>
        database.Do(open => open.Query($"SELECT {Columns} FROM items WHERE owner = @0 ORDER BY id", Read, profile.Id));

    /// <summary>
    /// Items that other players sell, newest first, each with its package. Both are read in one transaction, because creators can delete an
    /// item at any time.
    /// </summary>
    /// <param name="bytes">Maximum size of all packages together.</param>
    public List<(PlayerItem Item, byte[] Package)> OfferedTo(ProfileRecord profile, int most, int bytes) => database.Do(open => open.Query(
        $"""
        SELECT {Columns} FROM (SELECT {Columns}, SUM(LENGTH(package)) OVER (ORDER BY id DESC) AS bytes FROM items WHERE listed AND owner != @0)
            WHERE bytes <= @2 LIMIT @1
        """, Read, profile.Id, most, bytes).ConvertAll(item => (item, PackageOf(item.Id)!)));

    /// <summary>Marks an item as sold. The buyer keeps it, whatever its creator does.</summary>
    public void MarkSold(int id) => database.Do(open => open.Execute("UPDATE items SET sold = 1 WHERE id = @0", id));

    /// <summary>The size of all packages of a player, in bytes.</summary>
    public long SizeOf(ProfileRecord profile) =>
        database.Do(open =>
            open.Query("SELECT COALESCE(SUM(LENGTH(package)), 0) FROM items WHERE owner = @0", row => row.GetInt64(0), profile.Id)[0]);

    /// <param name="create">Receives the item's id, which is never reused, and returns the item and its package.</param>
    public PlayerItem Add(Func<int, (PlayerItem Item, byte[] Package)> create) => database.Do(open =>
    {
        var (item, package) = create(open.Query("SELECT COALESCE(MAX(id), @0) + 1 FROM items", row => row.GetInt32(0), FirstId)[0]);
        open.Execute($"INSERT INTO items ({Columns}, package) VALUES (@0, @1, @2, @3, @4, @5, @6, @7, @8, @9)",
            item.Id, item.Owner, item.Slot, item.Author, item.Original, item.Name, item.Description, item.IsListed,
            item.IsDeleted, package);
        return item;
    });

    public void Save(params IReadOnlyList<PlayerItem> items) => database.Do(open =>
    {
        foreach (var item in items)
            open.Execute("UPDATE items SET slot = @1, name = @2, description = @3, listed = @4, deleted = @5 WHERE id = @0",
                item.Id, item.Slot, item.Name, item.Description, item.IsListed, item.IsDeleted);
        foreach (var item in items)
            if (item.IsDeleted)
            {
                open.Execute($"{Emptying} AND NOT sold AND id IN (@0, @1)", item.Id, item.Original);
                open.Execute("""
                    DELETE FROM items WHERE owner = @0 AND deleted AND NOT sold AND length(package) = 0
                        AND id <= (SELECT id FROM items WHERE owner = @0 AND deleted ORDER BY id DESC LIMIT 1 OFFSET @1)
                    """, item.Owner, MaxDeleted);
            }
    });

    static PlayerItem Read(SqliteDataReader row) => new(
        row.GetInt32(0), row.GetInt32(1), row.GetInt32(2), row.GetInt32(3), row.GetInt32(4), row.GetString(5), row.GetString(6),
        row.GetBoolean(7), row.GetBoolean(8));
}

/// <summary>A model that a player has built and saved, to place it again.</summary>
/// <param name="Slot">Its slot among the player's cube models, from 0.</param>
/// <param name="Author">The creator of the original model; 0 for models that come with the game.</param>
/// <param name="Original">The item that it was made from; 0 for none.</param>
/// <param name="IsListed">Whether others can buy it.</param>
public sealed record PlayerItem(int Id, int Owner, int Slot, int Author, int Original, string Name, string Description,
    bool IsListed, bool IsDeleted);
