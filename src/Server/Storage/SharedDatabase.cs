namespace Pavuro.Server;

/// <summary>The file that all worlds share: accounts, sessions, purchases, and which worlds there are. Any thread may use it.</summary>
public sealed class SharedDatabase(string path) : IDisposable
{
    const string Schema = """
        CREATE TABLE IF NOT EXISTS profiles (id INTEGER PRIMARY KEY, name TEXT NOT NULL UNIQUE COLLATE NOCASE, record TEXT NOT NULL);
        CREATE TABLE IF NOT EXISTS sessions (key TEXT PRIMARY KEY, opened TEXT, profile INTEGER, world INTEGER, mode INTEGER,
            language TEXT NOT NULL);
        CREATE TABLE IF NOT EXISTS worlds (id INTEGER PRIMARY KEY, name TEXT NOT NULL, record TEXT NOT NULL);
        CREATE TABLE IF NOT EXISTS pictures (world INTEGER PRIMARY KEY, png BLOB NOT NULL);
        CREATE TABLE IF NOT EXISTS purchases (id INTEGER PRIMARY KEY, profile INTEGER, time TEXT, product INTEGER, item TEXT, gold INTEGER);
        CREATE TABLE IF NOT EXISTS progress (profile INTEGER, world INTEGER, record TEXT NOT NULL, PRIMARY KEY (profile, world));
        CREATE TABLE IF NOT EXISTS items (id INTEGER PRIMARY KEY, owner INTEGER, slot INTEGER, author INTEGER, original INTEGER, name TEXT,
            description TEXT, listed INTEGER, deleted INTEGER, package BLOB);
        CREATE INDEX IF NOT EXISTS items_by_owner ON items (owner);
        """;

    readonly Database database = new(path, Schema);
    readonly Lock gate = new();
    readonly List<Action> afterwards = [];
    int depth;

    /// <summary>
    /// Lets no other thread come between. What was written is on disk when this returns, all of it; nothing of it is when an exception
    /// leads out. One such call within another belongs to that.
    /// </summary>
    public T Do<T>(Func<Database, T> work)
    {
        lock (gate)
        {
            depth++;
            try
            {
                var result = work(database);
                if (depth == 1)
                {
                    database.Commit();
                    afterwards.ForEach(action => action());
                }
                return result;
            }
            finally
            {
                if (--depth == 0)
                {
                    database.Rollback();
                    afterwards.Clear();
                }
            }
        }
    }

    /// <inheritdoc cref="Do{T}"/>
    public void Do(Action<Database> work) => Do(database =>
    {
        work(database);
        return true;
    });

    /// <summary>From inside such a call: does something as soon as all is on disk, and before anybody else comes.</summary>
    public void Afterwards(Action action) => afterwards.Add(action);

    public void Dispose() => database.Dispose();
}
