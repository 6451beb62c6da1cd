using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>
/// A record that any thread may read at any time. Nobody changes it: <see cref="Change"/> puts a changed copy in its place, once that is
/// on disk.
/// </summary>
/// <param name="save">Writes it down. Without one it lives no longer than the server.</param>
public sealed class SharedRecord<T>(T record, SharedDatabase database, Action<Database, T>? save) where T : class
{
    volatile T record = record;

    /// <summary>The changed copy, until it is on disk.</summary>
    T? changed;

    /// <summary>
    /// As it is now: on disk, or as who asks has just changed it. Who needs several values that fit together asks once.
    /// </summary>
    public T Value => changed is { } own && database.IsBusyHere ? own : record;

    /// <summary>
    /// Changes it, unless an exception leads out. Whatever else <paramref name="change"/> writes down is on disk together with it or not at
    /// all; that may be further changes of the same record.
    /// </summary>
    /// <param name="change">Gets a copy.</param>
    public void Change(Action<T> change) => database.Do(open =>
    {
        if (changed == null)
        {
            // Stored as text anyhow, so nothing of it is lost on that way.
            changed = JsonText.Read<T>(JsonText.Of(record));
            database.AtEnd(isDone => (record, changed) = (isDone ? changed : record, null));
        }
        change(changed);
        save?.Invoke(open, changed);
    });
}
