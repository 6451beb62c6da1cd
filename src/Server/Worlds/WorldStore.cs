using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>All worlds: their records, and the files with their contents.</summary>
public sealed class WorldStore(SharedDatabase database) : Store(new("worlds",
    """
    CREATE TABLE IF NOT EXISTS worlds (id INTEGER PRIMARY KEY, name TEXT NOT NULL, record TEXT NOT NULL);
    CREATE TABLE IF NOT EXISTS pictures (world INTEGER PRIMARY KEY, png BLOB NOT NULL);
    """,
    // Before creators received a share, this only counted how much it would have been.
    "UPDATE worlds SET record = json_remove(record, '$.Earnings')"))
{
    readonly string folder = Directory.CreateDirectory(Path.Combine(database.Folder, "worlds")).FullName;
    readonly SharedRecords<WorldRecord> records = new(database, Save);

    internal bool HasFiles => Directory.EnumerateFiles(folder, "*.db").Any();

    public SharedRecord<WorldRecord>? Find(int id) => Find("SELECT id, record FROM worlds WHERE id = @0", id);

    public SharedRecord<WorldRecord>? Find(string name) =>
        Find("SELECT id, record FROM worlds WHERE name = @0 COLLATE NOCASE ORDER BY id", name);

    /// <summary>Finds a world by name, or creates it.</summary>
    /// <inheritdoc cref="Create"/>
    public SharedRecord<WorldRecord> FindOrCreate(WorldRecord record, World contents, Action<StoredWorld>? note = null) =>
        database.Do(_ => Find(record.Name) ?? Create(record, contents, note));

    /// <param name="record">Gets a new id if it has none.</param>
    /// <param name="note">Completes the record, using the saved contents.</param>
    public SharedRecord<WorldRecord> Create(WorldRecord record, World contents, Action<StoredWorld>? note = null) => database.Do(open =>
    {
        open.Execute("INSERT INTO worlds (id, name, record) VALUES (@0, @1, '')", record.Id > 0 ? record.Id : NextId(open), record.Name);
        record.Id = open.LastId;
        // The contents first, so that nobody can find a world that doesn't exist yet.
        using (var stored = Open(record.Id, isNew: true))
        {
            stored.Write(contents);
            note?.Invoke(stored);
        }
        Save(open, record);
        records.ForgetUnlessSaved(record.Id);
        return Find(record.Id)!;
    });

    /// <summary>The record of a world that isn't saved.</summary>
    public SharedRecord<WorldRecord> Describe(WorldRecord record) => new(record, database, save: null);

    /// <summary>
    /// Saves in its record that a world is published. Its own file already contains the published version, so players get that even if this
    /// fails. It is repeated whenever the world opens.
    /// </summary>
    public static void MarkPublished(SharedRecord<WorldRecord> world)
    {
        try
        {
            if (!world.Value.IsPublished)
                world.Change(record => record.IsPublished = true);
        }
        catch (IOException)
        {
        }
    }

    /// <summary>Saves an image of the world, as a PNG file.</summary>
    public void SavePicture(WorldRecord record, byte[] png) =>
        database.Do(open => open.Execute("INSERT OR REPLACE INTO pictures (world, png) VALUES (@0, @1)", record.Id, png));

    /// <summary>Opens the file of a world. Only the calling thread may use it.</summary>
    public StoredWorld Open(int id) =>
        HasFile(id) ? Open(id, isNew: false) : throw new FileNotFoundException($"World {id} has no file", PathOf(id));

    /// <summary>Whether the file of a world exists. Hosts may delete it to start over.</summary>
    internal bool HasFile(int id)
    {
        try
        {
            // Unlike File.Exists, this throws an exception if the folder is inaccessible.
            File.GetAttributes(PathOf(id));
            return true;
        }
        catch (Exception exception) when (exception is FileNotFoundException or DirectoryNotFoundException)
        {
            return false;
        }
    }

    /// <summary>Moves the worlds out of the shared file, where they used to be, into files of their own.</summary>
    public void MoveOut() => database.Do(MoveOut);

    internal StoredWorld Open(int id, bool isNew)
    {
        // From a world that was never completed, or of which only the main file was deleted. Copies with other names belong to the host.
        if (isNew)
            foreach (string end in (string[])["", "-wal", "-shm", "-journal"])
                File.Delete(PathOf(id) + end);
        return new(PathOf(id), database.Writing);
    }

    /// <summary>
    /// A higher id than those of all worlds and files. If the host has only restored an older shared file, the worlds that were created
    /// later still have theirs.
    /// </summary>
    int NextId(Database open) => 1 + Directory.EnumerateFiles(folder, "*.db")
        .Select(file => int.TryParse(Path.GetFileNameWithoutExtension(file), out int id) ? id : 0)
        .Append(open.Query("SELECT ifnull(max(id), 0) FROM worlds", row => row.GetInt32(0))[0]).Max();

    SharedRecord<WorldRecord>? Find(string sql, object key) =>
        database.Do(open => open.Query(sql, records.Read, key).FirstOrDefault());

    void MoveOut(Database shared)
    {
        // Only files from before the move have this column. A version of the game from that time that opens a newer file adds the tables
        // again, but empty.
        if (shared.Query("SELECT 1 FROM pragma_table_info('worlds') WHERE name = 'published'", _ => true).Count == 0)
            return;
        shared.Commit();
        foreach (int id in shared.Query("SELECT id FROM worlds", row => row.GetInt32(0)))
        {
            Open(id, isNew: true).Dispose();
            shared.Execute("ATTACH @0 AS own", PathOf(id));
            shared.Execute("INSERT INTO own.objects (id, record) SELECT id, record FROM main.objects WHERE world = @0", id);
            shared.Execute(
                "INSERT INTO own.prototypes (id, scale, author, cubes) SELECT id, scale, author, cubes FROM main.prototypes WHERE world = @0", id);
            shared.Execute(
                "INSERT INTO own.deltas (number, prototype, delta) SELECT number, prototype, delta FROM main.deltas WHERE world = @0", id);
            shared.Execute("INSERT INTO own.links (id, source, target) SELECT id, source, target FROM main.links WHERE world = @0", id);
            shared.Execute(
                "INSERT INTO own.object_links (id, source, target) SELECT id, source, target FROM main.object_links WHERE world = @0", id);
            shared.Execute(
                "INSERT INTO own.published (id, contents) SELECT 0, published FROM main.worlds WHERE id = @0 AND published IS NOT NULL",
                id);
            shared.Commit();
            shared.Execute("DETACH own");
        }
        // Only after all worlds are moved, so that an interrupted move is repeated.
        foreach (string table in (string[])["objects", "prototypes", "deltas", "links", "object_links"])
            shared.Execute("DROP TABLE " + table);
        shared.Execute("ALTER TABLE worlds DROP COLUMN published");
        shared.Commit();
    }

    string PathOf(int id) => Path.Combine(folder, $"{id}.db");

    static void Save(Database open, WorldRecord record) =>
        open.Execute("UPDATE worlds SET name = @1, record = @2 WHERE id = @0", record.Id, record.Name, JsonText.Of(record));
}
