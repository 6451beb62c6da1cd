using Microsoft.Data.Sqlite;
using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>
/// All worlds: what is known of them, what stands in them, and the version that the owner has published. A record is shared
/// by everybody who asks for it; <see cref="Save"/> it after a change.
/// </summary>
public sealed class WorldStore(Database database)
{
    readonly Dictionary<int, WorldRecord> known = [];

    public WorldRecord? Find(int id) => Read("SELECT record FROM worlds WHERE id = @0", id);

    public WorldRecord? Find(string name) => Read("SELECT record FROM worlds WHERE name = @0 COLLATE NOCASE ORDER BY id", name);

    public WorldRecord Create(WorldRecord record, World contents)
    {
        database.Execute("INSERT INTO worlds (name, record) VALUES (@0, @1)", record.Name, JsonText.Of(record));
        record.Id = database.LastId;
        known.Add(record.Id, record);
        Save(record);
        var journal = new WorldJournal(database, record.Id, contents);
        foreach (var prototype in contents.Prototypes.Values)
            journal.Changed(prototype);
        foreach (var worldObject in contents.Objects)
            journal.Changed(worldObject);
        foreach (var link in contents.Links.Values)
            journal.Changed(link);
        foreach (var link in contents.ObjectLinks.Values)
            journal.Changed(link);
        journal.Flush();
        return record;
    }

    public void Save(WorldRecord record) =>
        database.Execute("UPDATE worlds SET name = @1, record = @2 WHERE id = @0", record.Id, record.Name, JsonText.Of(record));

    /// <summary>What the world looks like, as a PNG file.</summary>
    public void SavePicture(WorldRecord record, byte[] png) =>
        database.Execute("INSERT OR REPLACE INTO pictures (world, png) VALUES (@0, @1)", record.Id, png);

    /// <summary>The contents as their builders left them.</summary>
    public World Load(int id)
    {
        var package = new PavuroDataPackage();
        foreach (var prototype in database.Query("SELECT id, scale, author, cubes FROM prototypes WHERE world = @0", ReadPrototype, id))
            package.Prototypes.Add(prototype.ID, prototype);
        LayOnDeltas(id, package);

        var objects = database.Query("SELECT record FROM objects WHERE world = @0 ORDER BY id", ReadObject, id);
        foreach (var worldObject in objects)
            package.WorldObjects.Add(worldObject.Id, worldObject);
        foreach (var worldObject in objects)
            if (package.WorldObjects.GetValueOrDefault(worldObject.GroupId) is WorldObjectNode group)
                group.Members.Add(worldObject);
            else
                package.RootIdWo = worldObject.Id;

        foreach (var (link, output, input) in ReadLinks("links", package, id))
            package.Links.Add(link, new Link(link, output, input, false));
        foreach (var (link, connector, target) in ReadLinks("object_links", package, id))
            package.ObjectLinks.Add(link, new ObjectLink(link, connector, target, true));
        return new World(package);
    }

    /// <summary>Keeps a world written down from now on. Call <see cref="WorldJournal.Flush"/> before each commit.</summary>
    public WorldJournal Follow(int id, World world)
    {
        var journal = new WorldJournal(database, id, world);
        world.Journal = journal;
        // What belonged only to a game that was cut off has left its models behind.
        world.RemoveUnused(world.Prototypes.Values);
        return journal;
    }

    /// <summary>Gives players the contents that are written down now: nothing of the running game, and all that builders hold.</summary>
    public void Publish(WorldRecord record)
    {
        var contents = Load(record.Id);
        record.IsPublished = true;
        Save(record);
        database.Execute("UPDATE worlds SET published = @1 WHERE id = @0", record.Id, contents.WritePart(contents.Root, false));
    }

    /// <summary>The contents that players get: the published ones, or the builders' own as long as nothing is published.</summary>
    public World LoadForPlayers(int id)
    {
        byte[]? published = database.Query("SELECT published FROM worlds WHERE id = @0", row => row[0] as byte[], id)[0];
        return published == null ? Load(id) : new World(PavuroDataPackage.Read(new BytePacker(published), false));
    }

    // Single changes of cubes are kept behind the model, which is written anew only when it is loaded.
    void LayOnDeltas(int id, PavuroDataPackage package)
    {
        var changed = new HashSet<QBPrototype>();
        foreach (var (number, delta) in database.Query("SELECT prototype, delta FROM deltas WHERE world = @0 ORDER BY number",
            row => (row.GetInt32(0), (byte[])row[1]), id))
        {
            if (package.Prototypes.TryGetValue(number, out var prototype))
            {
                CubeDeltas.Apply(CubeDeltas.Read(delta), prototype.Cubes);
                changed.Add(prototype);
            }
        }
        foreach (var prototype in changed)
            WorldJournal.Write(database, id, prototype);
        database.Execute("DELETE FROM deltas WHERE world = @0", id);
    }

    WorldRecord? Read(string sql, object key)
    {
        var read = database.Query(sql, row => JsonText.Read<WorldRecord>(row.GetString(0)), key).FirstOrDefault();
        if (read != null && !known.TryAdd(read.Id, read))
            return known[read.Id];
        return read;
    }

    static QBPrototype ReadPrototype(SqliteDataReader row) => new()
    {
        ID = row.GetInt32(0),
        Scale = row.GetFloat(1),
        InsertedInWorldByProfileID = row.GetInt32(2),
        Data = new() { [QBPrototype.CubesKey] = CubeDataPacker.ReadRows((byte[])row[3]) },
    };

    static WorldObjectNode ReadObject(SqliteDataReader row) =>
        new(BytePackerFunctionsVersion11.GetWorldObjectDataParameters(new BytePacker((byte[])row[0]), false));

    // A link may lead to something that belonged only to a game which was cut off.
    IEnumerable<(int Id, int Source, int Target)> ReadLinks(string table, PavuroDataPackage package, int id) =>
        database.Query($"SELECT id, source, target FROM {table} WHERE world = @0",
            row => (Id: row.GetInt32(0), Source: row.GetInt32(1), Target: row.GetInt32(2)), id)
            .Where(link => package.WorldObjects.ContainsKey(link.Source) && package.WorldObjects.ContainsKey(link.Target));
}
