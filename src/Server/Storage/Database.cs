using Microsoft.Data.Sqlite;

namespace Pavuro.Server;

/// <summary>
/// The server's file. Everything written between two calls of <see cref="Commit"/> is there as a whole or not at all, and
/// what has been committed survives the end of the process, however sudden. Belongs to the game thread.
/// </summary>
public sealed class Database : IDisposable
{
    const string Schema = """
        CREATE TABLE IF NOT EXISTS profiles (id INTEGER PRIMARY KEY, name TEXT NOT NULL UNIQUE COLLATE NOCASE, record TEXT NOT NULL);
        CREATE TABLE IF NOT EXISTS sessions (key TEXT PRIMARY KEY, opened TEXT, profile INTEGER, world INTEGER, mode INTEGER,
            language TEXT NOT NULL);
        CREATE TABLE IF NOT EXISTS worlds (id INTEGER PRIMARY KEY, name TEXT NOT NULL, record TEXT NOT NULL, published BLOB);
        CREATE TABLE IF NOT EXISTS pictures (world INTEGER PRIMARY KEY, png BLOB NOT NULL);
        CREATE TABLE IF NOT EXISTS purchases (id INTEGER PRIMARY KEY, profile INTEGER, time TEXT, product INTEGER, item TEXT, gold INTEGER);
        CREATE TABLE IF NOT EXISTS objects (world INTEGER, id INTEGER, record BLOB NOT NULL, PRIMARY KEY (world, id));
        CREATE TABLE IF NOT EXISTS prototypes (world INTEGER, id INTEGER, scale REAL, author INTEGER, cubes BLOB NOT NULL,
            PRIMARY KEY (world, id));
        CREATE TABLE IF NOT EXISTS deltas (number INTEGER PRIMARY KEY, world INTEGER, prototype INTEGER, delta BLOB NOT NULL);
        CREATE INDEX IF NOT EXISTS deltas_of_prototype ON deltas (world, prototype);
        CREATE TABLE IF NOT EXISTS links (world INTEGER, id INTEGER, source INTEGER, target INTEGER, PRIMARY KEY (world, id));
        CREATE TABLE IF NOT EXISTS object_links (world INTEGER, id INTEGER, source INTEGER, target INTEGER, PRIMARY KEY (world, id));
        """;

    readonly SqliteConnection connection;
    readonly Dictionary<string, SqliteCommand> commands = [];
    SqliteTransaction? transaction;

    public Database(string path)
    {
        connection = new SqliteConnection(new SqliteConnectionStringBuilder { DataSource = path, Pooling = false }.ToString());
        connection.Open();
        // With a log in front, a commit is one write to a file and needs no waiting for the disk.
        Execute("PRAGMA journal_mode = WAL");
        Execute("PRAGMA synchronous = NORMAL");
        Execute(Schema);
        Commit();
    }

    /// <summary>Writes. Parameters are named @0, @1 and so on.</summary>
    public int Execute(string sql, params ReadOnlySpan<object?> parameters)
    {
        // Settings of the connection can't be changed inside a transaction.
        if (transaction == null && !sql.StartsWith("PRAGMA", StringComparison.Ordinal))
            transaction = connection.BeginTransaction();
        return Prepare(sql, parameters).ExecuteNonQuery();
    }

    public List<T> Query<T>(string sql, Func<SqliteDataReader, T> read, params ReadOnlySpan<object?> parameters)
    {
        using var reader = Prepare(sql, parameters).ExecuteReader();
        var rows = new List<T>();
        while (reader.Read())
            rows.Add(read(reader));
        return rows;
    }

    /// <summary>The number of the row that was inserted last.</summary>
    public int LastId => Query("SELECT last_insert_rowid()", reader => reader.GetInt32(0))[0];

    public void Commit()
    {
        transaction?.Commit();
        transaction?.Dispose();
        transaction = null;
    }

    public void Dispose()
    {
        Commit();
        foreach (var command in commands.Values)
            command.Dispose();
        connection.Dispose();
    }

    SqliteCommand Prepare(string sql, ReadOnlySpan<object?> parameters)
    {
        if (!commands.TryGetValue(sql, out var command))
        {
            command = connection.CreateCommand();
            command.CommandText = sql;
            commands.Add(sql, command);
        }
        command.Transaction = transaction;
        command.Parameters.Clear();
        for (int i = 0; i < parameters.Length; i++)
            command.Parameters.AddWithValue("@" + i, parameters[i] ?? DBNull.Value);
        return command;
    }
}
