namespace Pavuro.Server;

/// <summary>The file that all worlds share: accounts, sessions, purchases, and which worlds there are. Any thread may use it.</summary>
public sealed class SharedDatabase : IDisposable
{
    const string FileName = "server.db";

    readonly Store[] stores;
    readonly Database database;
    readonly Lock gate = new();
    readonly List<Action<bool>> endings = [];
    int depth;
    bool isBroken;

    /// <param name="folder">Where the server keeps everything.</param>
    public SharedDatabase(string folder)
    {
        Folder = folder;
        stores = Stores.Create(this);
        database = new(Path.Combine(folder, FileName), [.. stores.Select(store => store.Tables)]);
    }

    public string Folder { get; }

    public T Get<T>() where T : Store => stores.OfType<T>().First();

    /// <summary>
    /// Lets no other thread come between. What was written is on disk when this returns, all of it; nothing of it is when an exception
    /// leads out. One such call within another belongs to that: when it breaks off, the whole does.
    /// </summary>
    public T Do<T>(Func<Database, T> work)
    {
        lock (gate)
        {
            bool isDone = false;
            depth++;
            try
            {
                var result = work(database);
                if (depth == 1)
                {
                    if (isBroken)
                        throw new InvalidOperationException("A part of it has broken off");
                    database.Commit();
                }
                isDone = true;
                return result;
            }
            finally
            {
                isBroken |= !isDone;
                if (depth == 1)
                    End(isDone);
                depth--;
            }
        }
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
        if (gate.IsHeldByCurrentThread)
            AtEnd(isDone =>
            {
                // Last, when all records show it.
                if (isDone)
                    AtEnd(_ => action());
            });
        else
            action();
    }

    public void Dispose() => database.Dispose();

    void End(bool isDone)
    {
        database.Rollback();
        // Those who are told may have something more to do then.
        for (int i = 0; i < endings.Count; i++)
            endings[i](isDone);
        endings.Clear();
        isBroken = false;
    }
}
