using System.Globalization;
using System.Security.Cryptography;
using System.Text;
using Microsoft.Data.Sqlite;
using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>The contents of one world, in a file of its own, so that no world waits for another to be read or saved.</summary>
public sealed class StoredWorld(string path, Action? writing = null) : IDisposable
{
    static readonly TableMigrations tables = new("world", """
        CREATE TABLE IF NOT EXISTS objects (id INTEGER PRIMARY KEY, record BLOB NOT NULL);
        CREATE TABLE IF NOT EXISTS prototypes (id INTEGER PRIMARY KEY, scale REAL, author INTEGER, cubes BLOB NOT NULL);
        CREATE TABLE IF NOT EXISTS deltas (number INTEGER PRIMARY KEY, prototype INTEGER, delta BLOB NOT NULL);
        CREATE INDEX IF NOT EXISTS deltas_of_prototype ON deltas (prototype);
        CREATE TABLE IF NOT EXISTS links (id INTEGER PRIMARY KEY, source INTEGER, target INTEGER);
        CREATE TABLE IF NOT EXISTS object_links (id INTEGER PRIMARY KEY, source INTEGER, target INTEGER);
        CREATE TABLE IF NOT EXISTS published (id INTEGER PRIMARY KEY, contents BLOB NOT NULL);
        """);

    /// <summary>The flying saucer and the bumper, which older worlds may contain. Clients can't create them.</summary>
    static readonly WorldObjectType[] removedKinds = [(WorldObjectType)182, (WorldObjectType)183];

    static readonly string[] contentTables = ["objects", "prototypes", "deltas", "links", "object_links"];

    readonly Database database = new(path, tables) { Writing = writing };
    WorldChangeTracker? changeTracker;

    /// <summary>The <see cref="Version"/> that players got; null if they got the published contents.</summary>
    int? versionForPlayers;

    /// <summary>Whether the file has no contents yet. Every world has at least its root object.</summary>
    public bool IsEmpty => database.Query("SELECT 1 FROM objects LIMIT 1", _ => true).Count == 0;

    /// <summary>Whether players get different contents from builders.</summary>
    public bool IsPublished => database.Query("SELECT 1 FROM published", _ => true).Count > 0;

    /// <summary>Whether builders have changed what <see cref="ReadForPlayers"/> returned. Published contents never change.</summary>
    public bool IsOutdated => versionForPlayers is { } version && version != Version;

    /// <summary>Changes whenever another connection writes to the file.</summary>
    int Version => database.Query("PRAGMA data_version", row => row.GetInt32(0))[0];

    /// <summary>Reads the contents as the builders left them.</summary>
    public World Read()
    {
        // In one transaction, because builders may be changing the world.
        database.Begin();
        var world = Read(out _);
        database.Commit();
        return world;
    }

    /// <summary>Reads the contents for players: the published ones, or the builders' own as long as nothing is published.</summary>
    public World ReadForPlayers()
    {
        versionForPlayers = IsPublished ? null : Version;
        var world = database.Query("SELECT contents FROM published", row => (byte[])row[0]) is [var published]
            ? World.Read(new BytePacker(published))
            : Read();
        RemoveFormerObjects(world);
        return world;
    }

    /// <summary>Reads the contents. From now on, each <see cref="Commit"/> saves what has changed.</summary>
    public World Open()
    {
        var world = Read(out var changed);
        changeTracker = new WorldChangeTracker(database, world);
        // Changes of single cubes are stored after their model, which is only rewritten now.
        foreach (var prototype in changed)
            changeTracker.Changed(prototype);
        world.Journal = changeTracker;
        RemoveFormerObjects(world);
        // Models that only an interrupted game used.
        world.RemoveUnused(world.Prototypes.Values);
        changeTracker.Commit();
        return world;
    }

    /// <summary>Saves all changes of the open world. When it returns, they are on disk.</summary>
    public void Commit() => changeTracker!.Commit();

    /// <summary>Saves a new world.</summary>
    public void Write(World contents)
    {
        changeTracker = new WorldChangeTracker(database, contents);
        foreach (var prototype in contents.Prototypes.Values)
            changeTracker.Changed(prototype);
        foreach (var worldObject in contents.Objects)
            changeTracker.Changed(worldObject);
        foreach (var link in contents.Links.Values)
            changeTracker.Changed(link);
        foreach (var link in contents.ObjectLinks.Values)
            changeTracker.Changed(link);
        changeTracker.Commit();
    }

    /// <summary>Replaces all contents with a new world.</summary>
    public void Replace(World contents)
    {
        foreach (string table in contentTables)
            database.Execute($"DELETE FROM {table}");
        Write(contents);
    }

    /// <summary>A short hash of all contents.</summary>
    public string GetDigest() => GetDigest([]);

    /// <summary>The digest that a file with these contents has.</summary>
    public static string DigestOf(World contents)
    {
        using var stored = new StoredWorld(":memory:");
        stored.Write(contents);
        return stored.GetDigest();
    }

    /// <summary>
    /// Whether nobody has changed the contents since they had this digest. The first builder's visit adds settings of the game, and enables
    /// its tiers. They only count once they are changed.
    /// </summary>
    public bool IsUnchangedSince(string digest)
    {
        int[] settings =
            [.. database.Query("SELECT record FROM objects ORDER BY id DESC", ReadObject).Where(IsUntouched).Select(found => found.Id)];
        // The included world itself may have had the first ones.
        return Enumerable.Range(0, settings.Length + 1).Any(added => GetDigest(settings[..added]) == digest);

        static bool IsUntouched(WorldObjectNode found) =>
            found.WorldObjectType is WorldObjectType.GamePassProgressionDataObject or WorldObjectType.GameOptionsDataObject
            && found.Data!.All(setting => setting.Key == GamePassProgressionDataObjectShared.EnabledKey
                || Equals(setting.Value, found.Kind.FindSetting(setting.Key)?.Value));
    }

    string GetDigest(int[] except)
    {
        using var hash = IncrementalHash.CreateHash(HashAlgorithmName.SHA256);
        foreach (string table in contentTables)
            database.Query($"SELECT * FROM {table} ORDER BY 1", row =>
            {
                if (table == "objects" && except.Contains(row.GetInt32(0)))
                    return false;
                for (int i = 0; i < row.FieldCount; i++)
                    hash.AppendData(row.GetValue(i) as byte[]
                        ?? Encoding.UTF8.GetBytes(string.Create(CultureInfo.InvariantCulture, $"{row.GetValue(i)};")));
                return true;
            });
        return Convert.ToHexStringLower(hash.GetHashAndReset())[..16];
    }

    /// <summary>
    /// Publishes the saved contents: nothing of the running game, but everything that builders own. If that fails, players keep the
    /// previous version. Call <see cref="Commit"/> before.
    /// </summary>
    public void Publish()
    {
        try
        {
            var contents = Read();
            database.Execute("INSERT OR REPLACE INTO published (id, contents) VALUES (0, @0)", contents.WritePart(contents.Root, false));
            database.Commit();
        }
        catch
        {
            // Otherwise it would be saved with the next change.
            database.Rollback();
            throw;
        }
    }

    public void Dispose() => database.Dispose();

    World Read(out ICollection<Prototype> changed)
    {
        var prototypes = database.Query("SELECT id, scale, author, cubes FROM prototypes",
            row => new Prototype(row.GetInt32(0), row.GetFloat(1), row.GetInt32(2), (byte[])row[3]))
            .ToDictionary(prototype => prototype.Id);
        changed = new HashSet<Prototype>();
        foreach (var (number, delta) in database.Query("SELECT prototype, delta FROM deltas ORDER BY number",
            row => (row.GetInt32(0), (byte[])row[1])))
        {
            if (!prototypes.TryGetValue(number, out var prototype))
                continue;
            prototype.Change(CubeDeltas.Read(delta));
            changed.Add(prototype);
        }

        var package = new PavuroDataPackage();
        var objects = database.Query("SELECT record FROM objects ORDER BY id", ReadObject);
        foreach (var worldObject in objects)
            package.WorldObjects.Add(worldObject.Id, worldObject);
        foreach (var worldObject in objects)
            if (package.WorldObjects.GetValueOrDefault(worldObject.GroupId) is WorldObjectNode group)
                group.Members.Add(worldObject);
            else
                package.RootIdWo = worldObject.Id;

        foreach (var (link, output, input) in ReadLinks("links", package))
            package.Links.Add(link, new Link(link, output, input, false));
        foreach (var (link, connector, target) in ReadLinks("object_links", package))
            package.ObjectLinks.Add(link, new ObjectLink(link, connector, target, true));
        return new World(package, prototypes);
    }

    /// <summary>Removes objects that clients no longer support. A spawner is removed with its vehicle.</summary>
    static void RemoveFormerObjects(World world)
    {
        foreach (var former in world.Objects.Where(worldObject => removedKinds.Contains(worldObject.WorldObjectType)).ToArray())
            world.Remove(world.IsPart(former) ? world.Find(former.GroupId)! : former);
    }

    static WorldObjectNode ReadObject(SqliteDataReader row) =>
        new(BytePackerFunctionsVersion11.GetWorldObjectDataParameters(new BytePacker((byte[])row[0]), false));

    // A link may refer to an object of an interrupted game.
    IEnumerable<(int Id, int Source, int Target)> ReadLinks(string table, PavuroDataPackage package) =>
        database.Query($"SELECT id, source, target FROM {table}",
            row => (Id: row.GetInt32(0), Source: row.GetInt32(1), Target: row.GetInt32(2)))
            .Where(link => package.WorldObjects.ContainsKey(link.Source) && package.WorldObjects.ContainsKey(link.Target));
}
