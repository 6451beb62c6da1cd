using Microsoft.Data.Sqlite;

namespace Pavuro.Server;

/// <summary>
/// One of the server's files. Everything written between two calls of <see cref="Commit"/> is saved in one transaction. Committed data
/// survives a sudden end of the process. Belongs to one thread at a time.
/// </summary>
public sealed class Database : IDisposable
{
    /// <summary>How many bytes may stay in memory with the command that wrote them.</summary>
    const int MaxCachedBytes = 1_000_000;

    // Errors of SQLite.
    const int InputOutput = 10, DiskFull = 13, CantOpen = 14;

    readonly SqliteConnection connection;
    readonly Dictionary<string, SqliteCommand> commands = [];
    SqliteTransaction? transaction;
    Exception? failure;

    /// <param name="tables">The tables that the file should have. Older files are migrated.</param>
    /// <exception cref="ServerStartException">It was written by a newer version.</exception>
    public Database(string path, params TableMigrations[] tables)
    {
        connection = Open(path);
        try
        {
            Update(path, tables);
        }
        catch
        {
            Dispose();
            throw;
        }
    }

    /// <inheritdoc cref="ServerOptions.Writing"/>
    internal Action? Writing { get; init; }

    /// <summary>The id of the row that was inserted last.</summary>
    public int LastId => Query("SELECT last_insert_rowid()", reader => reader.GetInt32(0))[0];

    /// <summary>Runs a command that writes. Parameters are named @0, @1 and so on.</summary>
    public int Execute(string sql, params ReadOnlySpan<object?> parameters)
    {
        // The connection itself can't be changed inside a transaction.
        if (!sql.StartsWith("PRAGMA", StringComparison.Ordinal) && !sql.Contains("TACH ", StringComparison.Ordinal))
            Begin();
        try
        {
            return Prepare(sql, parameters).ExecuteNonQuery();
        }
        catch (SqliteException exception)
        {
            failure = exception;
            throw;
        }
        finally
        {
            // A command keeps its last parameters in memory, twice. They can be a whole world.
            foreach (object? value in parameters)
                if (value is byte[] { Length: > MaxCachedBytes } && commands.Remove(sql, out var command))
                    command.Dispose();
        }
    }

    public List<T> Query<T>(string sql, Func<SqliteDataReader, T> read, params ReadOnlySpan<object?> parameters)
    {
        using var reader = Prepare(sql, parameters).ExecuteReader();
        var rows = new List<T>();
        while (reader.Read())
            rows.Add(read(reader));
        return rows;
    }

    /// <summary>Starts a transaction. Until the next commit, reads don't see what others write.</summary>
    public void Begin() => transaction ??= connection.BeginTransaction(deferred: true);

    /// <exception cref="IOException">Some of it couldn't be written, so nothing is saved.</exception>
    public void Commit()
    {
        if (failure != null)
            throw NotSaved(failure);
        if (transaction != null)
            Writing?.Invoke();
        transaction?.Commit();
        Rollback();
    }

    /// <summary>Whether a write failed because the disk is full.</summary>
    internal static bool IsDiskFull(Exception? failure)
    {
        while (failure is not (null or SqliteException { SqliteErrorCode: DiskFull }))
            failure = failure.InnerException;
        return failure != null;
    }

    internal static IOException NotSaved(Exception cause) =>
        new(IsDiskFull(cause) ? "The disk is full." : $"Changes can't be saved: {cause.Message}", cause);

    /// <summary>Discards everything that was written since the last commit.</summary>
    public void Rollback()
    {
        transaction?.Dispose();
        transaction = null;
        failure = null;
    }

    /// <summary>Discards everything that hasn't been committed.</summary>
    public void Dispose()
    {
        Rollback();
        foreach (var command in commands.Values)
            command.Dispose();
        connection.Dispose();
    }

    static SqliteConnection Open(string path)
    {
        try
        {
            return Open(path, vfs: null);
        }
        catch (SqliteException exception) when (exception.SqliteErrorCode is InputOutput or CantOpen && !OperatingSystem.IsWindows())
        {
            // The log needs memory that is shared through a file, which some network drives don't support. In this mode SQLite keeps it in
            // the process instead and locks out all others: only this server works in the folder anyway.
            return Open(path, "unix-excl");
        }
    }

    static SqliteConnection Open(string path, string? vfs)
    {
        var settings = new SqliteConnectionStringBuilder { DataSource = path, Pooling = false, Vfs = vfs };
        var connection = new SqliteConnection(settings.ToString());
        try
        {
            connection.Open();
            using var command = connection.CreateCommand();
            // With a log in front, a commit is one write to a file and needs no waiting for the disk. The first read opens it.
            foreach (string sql in (string[])["PRAGMA journal_mode = WAL", "PRAGMA synchronous = NORMAL", "SELECT 1 FROM sqlite_master"])
            {
                command.CommandText = sql;
                command.ExecuteNonQuery();
            }
            return connection;
        }
        catch
        {
            connection.Dispose();
            throw;
        }
    }

    /// <summary>Runs the missing migrations in one transaction.</summary>
    void Update(string path, TableMigrations[] all)
    {
        var versions = ReadVersions();
        if (Array.Exists(all, tables => versions.GetValueOrDefault(tables.Name) > tables.Steps.Length))
            throw new ServerStartException($"{path} was written by a newer version of the game.");
        if (Array.TrueForAll(all, tables => versions.GetValueOrDefault(tables.Name) == tables.Steps.Length))
            return;
        // Blocks other writers, and reads the versions again, because another one may just have done the same.
        transaction = connection.BeginTransaction(deferred: false);
        versions = ReadVersions();
        Execute("CREATE TABLE IF NOT EXISTS versions (name TEXT PRIMARY KEY, version INTEGER NOT NULL)");
        foreach (var (name, steps) in all)
        {
            foreach (string step in steps.Skip(versions.GetValueOrDefault(name)))
                Execute(step);
            Execute("INSERT OR REPLACE INTO versions (name, version) VALUES (@0, @1)", name, steps.Length);
        }
        Commit();
    }

    /// <summary>By the names of the table groups. Files from before there were versions have none.</summary>
    Dictionary<string, int> ReadVersions() => Query("SELECT name FROM sqlite_master WHERE name = 'versions'", _ => true).Count == 0
        ? [] : Query("SELECT name, version FROM versions", row => KeyValuePair.Create(row.GetString(0), row.GetInt32(1))).ToDictionary();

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
