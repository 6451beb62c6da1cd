using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>
/// A record that any thread can read at any time. It is never modified: <see cref="Change"/> replaces it with a changed copy, once that is
/// saved.
/// </summary>
/// <param name="save">Saves the record. If null, it is lost when the server stops.</param>
public sealed class SharedRecord<T>(T record, SharedDatabase database, Action<Database, T>? save) where T : class
{
    volatile T record = record;

    /// <summary>The changed copy, until it is saved.</summary>
    T? changed;

    /// <summary>
    /// The saved state or, inside a change, the changed copy. Callers that need several consistent values should read it only once.
    /// </summary>
    public T Value => changed is { } own && database.IsBusyHere ? own : record;

    /// <summary>
    /// Changes the record, unless an exception is thrown. Everything else that <paramref name="change"/> saves belongs to the same
    /// transaction, and so do nested changes of the same record.
    /// </summary>
    /// <param name="change">Receives a copy.</param>
    public void Change(Action<T> change) => database.Do(open =>
    {
        if (changed == null)
        {
            // The record is stored as text anyway, so copying it this way loses nothing.
            changed = JsonText.Read<T>(JsonText.Of(record));
            database.AtEnd(isDone => (record, changed) = (isDone ? changed : record, null));
        }
        change(changed);
        save?.Invoke(open, changed);
    });
}
