/*
 * Object changes gather in a set until Flush serializes them, while prototypes, cube deltas, links
 * and removals go to the database at once. Nothing here commits: the writes join the database's
 * open transaction, so Flush has to run before the caller's Commit for objects to be saved along
 * with the rest.
 */
using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>Collects what changes in a stored world and writes each object once a round, however often it changed.</summary>
public sealed class WorldJournal(Database database, int worldId, World world)
{
    readonly HashSet<WorldObjectNode> changed = [];

    public void Changed(WorldObjectNode worldObject) => changed.Add(worldObject);

    /// <summary>
    /// Dropping the pending change first matters, because Flush would otherwise insert the deleted
    /// row again.
    /// </summary>
    public void Removed(WorldObjectNode worldObject)
    {
        changed.Remove(worldObject);
        Delete("objects", worldObject.Id);
    }

    public void Changed(QBPrototype prototype) => Write(database, worldId, prototype);

    /// <summary>A change of cubes, in the form in which it travels.</summary>
    public void Changed(QBPrototype prototype, byte[] delta) =>
        database.Execute("INSERT INTO deltas (world, prototype, delta) VALUES (@0, @1, @2)", worldId, prototype.ID, delta);

    /// <summary>
    /// Deltas go too, or a later prototype with the same number would get them applied when the
    /// world is loaded.
    /// </summary>
    public void Removed(QBPrototype prototype)
    {
        Delete("prototypes", prototype.ID);
        database.Execute("DELETE FROM deltas WHERE world = @0 AND prototype = @1", worldId, prototype.ID);
    }

    public void Changed(Link link) => Write("links", link.Id, link.OutputWOID, link.InputWOID);

    public void Removed(Link link) => Delete("links", link.Id);

    public void Changed(ObjectLink link) => Write("object_links", link.Id, link.ObjectConnectorWOID, link.ObjectWOID);

    public void Removed(ObjectLink link) => Delete("object_links", link.Id);

    public void Flush()
    {
        foreach (var worldObject in changed)
        {
            // Skipped objects still leave the set below, so one that stops being temporary has to
            // be reported again to be written.
            if (world.IsTemporary(worldObject))
                continue;
            var stream = new BytePacker();
            BytePackerFunctionsVersion11.WriteWorldObject(stream, worldObject, false);
            database.Execute("INSERT OR REPLACE INTO objects (world, id, record) VALUES (@0, @1, @2)",
                worldId, worldObject.Id, stream.ToArray());
        }
        changed.Clear();
    }

    /// <summary>
    /// Static so that WorldStore can store a model with its deltas merged in, without a journal.
    /// </summary>
    internal static void Write(Database database, int worldId, QBPrototype prototype) =>
        database.Execute("INSERT OR REPLACE INTO prototypes (world, id, scale, author, cubes) VALUES (@0, @1, @2, @3, @4)",
            worldId, prototype.ID, prototype.Scale, prototype.InsertedInWorldByProfileID, QBPrototype.GetPrototypeData(prototype.Cubes));

    void Write(string table, int id, int source, int target) =>
        database.Execute($"INSERT OR REPLACE INTO {table} (world, id, source, target) VALUES (@0, @1, @2, @3)",
            worldId, id, source, target);

    /// <summary>
    /// SQL parameters can't stand for table names, so the name is put into the text; callers pass
    /// only literals.
    /// </summary>
    void Delete(string table, int id) => database.Execute($"DELETE FROM {table} WHERE world = @0 AND id = @1", worldId, id);
}
