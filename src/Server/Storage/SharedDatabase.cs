using Microsoft.Data.Sqlite;

namespace Pavuro.Server;

/// <summary>The file that all worlds share: accounts, sessions, purchases, and the list of worlds. Can be used on any thread.</summary>
public sealed class SharedDatabase : IDisposable
{
    const string FileName = "server.db";

    readonly Store[] stores;
    readonly Database database;
    readonly Lock gate = new();
    readonly List<Action<bool>> endings = [];
    readonly List<Action> afterwards = [];
    int depth;
    bool isBroken;

    /// <param name="folder">The server's data folder.</param>
    /// <param name="writing"><inheritdoc cref="ServerOptions.Writing" path="/summary"/></param>
    /// <exception cref="ServerStartException">There are worlds, but this file was lost.</exception>
    public SharedDatabase(string folder, Action? writing = null)
    {
        (Folder, Writing) = (folder, writing);
        stores = Stores.Create(this);
        string file = Path.Combine(folder, FileName);
        // New worlds would overwrite the files of the old ones.
        if (new FileInfo(file) is not { Exists: true, Length: > 0 } && Get<WorldStore>().HasFiles)
            throw new ServerStartException($"{file} is missing or empty. The worlds beside it can't be used without it: restore it from a "
                + "backup, or move them to another folder to start from scratch.");
        database = new(file, [.. stores.Select(store => store.Tables)]) { Writing = writing };
    }

    public string Folder { get; }

    /// <inheritdoc cref="ServerOptions.Writing"/>
    internal Action? Writing { get; }

    /// <summary>Whether this thread is inside a call of <see cref="Do{T}"/>.</summary>
    internal bool IsBusyHere => gate.IsHeldByCurrentThread;

    public T Get<T>() where T : Store => stores.OfType<T>().First();

    /// <summary>
    /// Runs an action in one transaction, while other threads wait. When it returns, everything is saved; if it throws an exception,
    /// nothing is. Nested calls belong to the same transaction: if one of them fails, all of it fails.
    /// </summary>
    /// <exception cref="IOException">It can't be saved.</exception>
    public T Do<T>(Func<Database, T> work)
    {
        T result;
        Action[] next = [];
        lock (gate)
        {
            bool isDone = false;
            depth++;
            try
            {
                result = work(database);
                if (depth == 1)
                {
                    if (isBroken)
                        throw new InvalidOperationException("A nested change has failed");
                    database.Commit();
                    next = [.. afterwards];
                }
                isDone = true;
            }
            catch (SqliteException exception)
            {
                throw Database.NotSaved(exception);
            }
            finally
            {
                isBroken |= !isDone;
                if (depth == 1)
                    End(isDone);
                depth--;
            }
        }
        foreach (var action in next)
            action();
        return result;
    }

    /// <inheritdoc cref="Do{T}"/>
    public void Do(Action<Database> work) => Do(database =>
    {
        work(database);
        return true;
    });

    /// <summary>Reads something large while other threads continue. Returns what was saved last.</summary>
    public T ReadAside<T>(Func<Database, T> read)
    {
        using var aside = new Database(Path.Combine(Folder, FileName));
        return read(aside);
    }

    /// <summary>Inside a transaction, runs an action at its end, before other threads continue.</summary>
    /// <param name="end">Receives whether everything was saved.</param>
    internal void AtEnd(Action<bool> end) => endings.Add(end);

    /// <summary>Runs an action immediately or, inside a transaction, as soon as that is saved.</summary>
    public void AfterCommit(Action action)
    {
        if (IsBusyHere)
            afterwards.Add(action);
        else
            action();
    }

    public void Dispose() => database.Dispose();

    void End(bool isDone)
    {
        database.Rollback();
        foreach (var end in endings)
            end(isDone);
        endings.Clear();
        afterwards.Clear();
        isBroken = false;
    }
}
