using System.Text.Json;
using Microsoft.Data.Sqlite;
using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>The records that were read from a table, so that everybody uses the same ones.</summary>
sealed class SharedRecords<T>(SharedDatabase database, Action<Database, T> save) where T : class
{
    readonly Dictionary<int, SharedRecord<T>> known = [];

    /// <summary>Reads a row with the record's id and its JSON text.</summary>
    /// <exception cref="JsonException">The text is invalid. Hosts can edit it.</exception>
    public SharedRecord<T> Read(SqliteDataReader row)
    {
        int id = row.GetInt32(0);
        if (known.TryGetValue(id, out var record))
            return record;
        try
        {
            record = new(JsonText.Read<T>(row.GetString(1)), database, save);
        }
        catch (JsonException wrong)
        {
            throw new JsonException($"{typeof(T).Name} {id} is invalid. {wrong.Message}", wrong);
        }
        known.Add(id, record);
        return record;
    }

    /// <summary>Must be called in the transaction that creates a record. If that fails, the next record gets the same id.</summary>
    public void ForgetUnlessSaved(int id) => database.AtEnd(isDone => _ = isDone || known.Remove(id));
}
