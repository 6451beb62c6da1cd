using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>Collects the changes of a stored world, and writes each object once per tick, however often it changed.</summary>
public sealed class WorldChangeTracker(Database database, World world)
{
    /// <summary>In bytes. Even the smallest model isn't rewritten before its changes reach this size.</summary>
    const int MinDeltas = 50_000;

    readonly HashSet<WorldObjectNode> changed = [];

    /// <summary>
    /// The size of all changes that are stored after each model, and the size at which to check again whether to rewrite it.
    /// </summary>
    readonly Dictionary<int, (int Bytes, int Limit)> deltas = [];

    public void Changed(WorldObjectNode worldObject) => changed.Add(worldObject);

    public void Removed(WorldObjectNode worldObject)
    {
        changed.Remove(worldObject);
        Delete("objects", worldObject.Id);
    }

    public void Changed(Prototype prototype)
    {
        database.Execute("INSERT OR REPLACE INTO prototypes (id, scale, author, cubes) VALUES (@0, @1, @2, @3)",
            prototype.Id, prototype.Scale, prototype.Author, prototype.Rows);
        ForgetDeltas(prototype);
    }

    /// <summary>
    /// Stores a change of cubes in its serialized form. When such changes become larger than their model, the model is rewritten.
    /// </summary>
    public void Changed(Prototype prototype, byte[] delta)
    {
        var (bytes, limit) = deltas.GetValueOrDefault(prototype.Id, (0, MinDeltas));
        bytes += delta.Length;
        if (bytes > limit && bytes > (limit = prototype.Rows.Length))
        {
            Changed(prototype);
            return;
        }
        deltas[prototype.Id] = (bytes, limit);
        database.Execute("INSERT INTO deltas (prototype, delta) VALUES (@0, @1)", prototype.Id, delta);
    }

    public void Removed(Prototype prototype)
    {
        Delete("prototypes", prototype.Id);
        ForgetDeltas(prototype);
    }

    public void Changed(Link link) => Write("links", link.Id, link.OutputWOID, link.InputWOID);

    public void Removed(Link link) => Delete("links", link.Id);

    public void Changed(ObjectLink link) => Write("object_links", link.Id, link.ObjectConnectorWOID, link.ObjectWOID);

    public void Removed(ObjectLink link) => Delete("object_links", link.Id);

    /// <summary>Saves all changes. When it returns, they are on disk.</summary>
    public void Commit()
    {
        foreach (var worldObject in changed)
        {
            if (world.IsTemporary(worldObject))
                continue;
            var stream = new BytePacker();
            BytePackerFunctionsVersion11.WriteWorldObject(stream, worldObject, false);
            database.Execute("INSERT OR REPLACE INTO objects (id, record) VALUES (@0, @1)", worldObject.Id, stream.ToArray());
        }
        changed.Clear();
        database.Commit();
    }

    void ForgetDeltas(Prototype prototype)
    {
        deltas.Remove(prototype.Id);
        database.Execute("DELETE FROM deltas WHERE prototype = @0", prototype.Id);
    }

    void Write(string table, int id, int source, int target) =>
        database.Execute($"INSERT OR REPLACE INTO {table} (id, source, target) VALUES (@0, @1, @2)", id, source, target);

    void Delete(string table, int id) => database.Execute($"DELETE FROM {table} WHERE id = @0", id);
}
