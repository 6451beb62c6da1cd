namespace Pavuro.Server;

/// <summary>The items that players have made of what they built.</summary>
public sealed class ItemStore(SharedDatabase database) : Store(new("items",
    """
    CREATE TABLE IF NOT EXISTS items (id INTEGER PRIMARY KEY, owner INTEGER, slot INTEGER, author INTEGER, original INTEGER, name TEXT,
        description TEXT, listed INTEGER, deleted INTEGER, package BLOB);
    CREATE INDEX IF NOT EXISTS items_by_owner ON items (owner);
    """))
{
    /// <summary>Those below come with the game.</summary>
    const int FirstId = 10_000;

    const string Columns = "id, owner, slot, author, original, name, description, listed, deleted, package";

    public PlayerItem? Find(int id) => Read("WHERE id = @0", id).FirstOrDefault();

    /// <summary>Those that he has removed among them: what was made of them may still stand somewhere.</summary>
    public List<PlayerItem> OwnedBy(ProfileRecord profile) => Read("WHERE owner = @0 ORDER BY id", profile.Id);

    /// <param name="create">Gets the item's number, which no other ever had.</param>
    public PlayerItem Add(Func<int, PlayerItem> create) => database.Do(open =>
    {
        var item = create(open.Query("SELECT COALESCE(MAX(id), @0) + 1 FROM items", row => row.GetInt32(0), FirstId)[0]);
        Save(open, item);
        return item;
    });

    public void Save(params IReadOnlyList<PlayerItem> items) => database.Do(open =>
    {
        foreach (var item in items)
            Save(open, item);
    });

    static void Save(Database open, PlayerItem item) => open.Execute($"INSERT OR REPLACE INTO items ({Columns}) VALUES (@0, @1, @2, @3, @4, @5, @6, @7, @8, @9)",
        item.Id, item.Owner, item.Slot, item.Author, item.Original, item.Name, item.Description, item.IsListed, item.IsDeleted, item.Package);

    List<PlayerItem> Read(string which, int id) => database.Do(open => open.Query($"SELECT {Columns} FROM items {which}", row => new PlayerItem(
        row.GetInt32(0), row.GetInt32(1), row.GetInt32(2), row.GetInt32(3), row.GetInt32(4), row.GetString(5), row.GetString(6), row.GetBoolean(7), row.GetBoolean(8),
        row.GetFieldValue<byte[]>(9)), id));
}

/// <summary>Something that a player has built and kept, to place it again.</summary>
/// <param name="Slot">Its place among his cube models, from 0.</param>
/// <param name="Author">Who made what it began as: 0 for what comes with the game.</param>
/// <param name="Original">The item that it was made from; 0 for none.</param>
/// <param name="IsListed">Whether others can buy it.</param>
/// <param name="Package">What it puts into a world.</param>
public sealed record PlayerItem(int Id, int Owner, int Slot, int Author, int Original, string Name, string Description, bool IsListed, bool IsDeleted, byte[] Package);
