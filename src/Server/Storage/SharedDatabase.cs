using Microsoft.Data.Sqlite;

namespace Pavuro.Server;

/// <summary>The file that all worlds share: accounts, sessions, purchases, and which worlds there are. Any thread may use it.</summary>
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

    /// <param name="folder">Where the server keeps everything.</param>
    /// <param name="writing"><inheritdoc cref="ServerOptions.Writing" path="/summary"/></param>
    public SharedDatabase(string folder, Action? writing = null)
    {
        (Folder, Writing) = (folder, writing);
        stores = Stores.Create(this);
        database = new(Path.Combine(folder, FileName), [.. stores.Select(store => store.Tables)]) { Writing = writing };
    }

    public string Folder { get; }

    /// <inheritdoc cref="ServerOptions.Writing"/>
    internal Action? Writing { get; }

    /// <summary>Whether this thread is inside of such a call as <see cref="Do{T}"/>.</summary>
    internal bool IsBusyHere => gate.IsHeldByCurrentThread;

    public T Get<T>() where T : Store => stores.OfType<T>().First();

    /// <summary>
    /// Lets no other thread come between. What was written is on disk when this returns, all of it; nothing of it is when an exception
    /// leads out. One such call within another belongs to that: when it breaks off, the whole does.
    /// </summary>
    /// <exception cref="IOException">It can't be written down.</exception>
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
                        throw new InvalidOperationException("A part of it has broken off");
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

    /// <summary>Reads something large while others go on with their work: as it was written down last.</summary>
    public T ReadAside<T>(Func<Database, T> read)
    {
        using var aside = new Database(Path.Combine(Folder, FileName));
        return read(aside);
    }

    /// <summary>From inside such a call: does something at its end, before anybody else comes.</summary>
    /// <param name="end">Hears whether all is on disk.</param>
    internal void AtEnd(Action<bool> end) => endings.Add(end);

    /// <summary>Does something at once, or, from inside such a call, as soon as all of that is on disk.</summary>
    public void Afterwards(Action action)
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
