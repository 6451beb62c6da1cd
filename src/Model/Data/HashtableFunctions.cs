using System.Diagnostics.CodeAnalysis;
using System.Text;

namespace Pavuro.Model;

/// <summary>Copies, searches and formats data dictionaries.</summary>
public static class HashtableFunctions
{
    /// <summary>A copy that shares no arrays or inner dictionaries.</summary>
    public static DataDictionary DeepCopyHashTable(DataDictionary from) => DeepCopyHashTable(from, DataDictionary.Take(from.Count));

    /// <summary>Copies all entries into a dictionary, which must not contain any of the keys, and returns it.</summary>
    public static DataDictionary DeepCopyHashTable(DataDictionary from, DataDictionary to)
    {
        foreach (var (key, value) in from)
            to.Add(key, DeepCopy(value));
        return to;
    }

    /// <summary>
    /// Follows a path of keys through inner dictionaries. Returns false if a key is missing, and throws if a value on the path isn't a
    /// dictionary.
    /// </summary>
    public static bool TryGetSubDictionary([NotNullWhen(true)] out DataDictionary? sub, DataDictionary data, IEnumerable<string> path)
    {
        sub = data;
        foreach (string key in path)
        {
            if (!sub.TryGetValue(key, out object? value))
            {
                sub = null;
                return false;
            }
            sub = value as DataDictionary ?? throw new InvalidCastException($"The value for key [{key}] isn't a dictionary.");
        }
        return true;
    }

    public static bool ContainsSubDictionary(DataDictionary data, IEnumerable<string> path) => TryGetSubDictionary(out _, data, path);

    /// <summary>The dictionary at the path, or a new empty one that isn't part of the data.</summary>
    public static DataDictionary GetSettingsSubDictionary(DataDictionary data, IEnumerable<string> path) =>
        TryGetSubDictionary(out var sub, data, path) ? sub : new();

    /// <summary>Creates a change that sets one value in the inner dictionary at the path.</summary>
    public static DataDictionary CreateDictionaryUpdate(string key, object value, IEnumerable<string> basePath)
    {
        var update = new DataDictionary(1) { [key] = value };
        foreach (string outer in basePath.Reverse())
            update = new(1) { [outer] = update };
        return update;
    }

    /// <summary>Formats the content for the log, with one line per value and indented inner dictionaries.</summary>
    public static string PrettyString(DataDictionary dictionary)
    {
        var text = new StringBuilder("\n");
        Append(dictionary, 0);
        return text.ToString();

        void Append(DataDictionary entries, int indentation)
        {
            foreach (var (key, value) in entries)
            {
                text.Append(' ', indentation);
                if (value is DataDictionary inner)
                {
                    text.Append($"+ {key}\n");
                    Append(inner, indentation + 1);
                }
                else
                    text.Append($"- [{key}, {value}]\n");
            }
        }
    }

    static object? DeepCopy(object? value) => value switch
    {
        DataDictionary inner => DeepCopyHashTable(inner),
        string => value,
        float[] or int[] or byte[] or bool[] or long[] => ((Array)value).Clone(),
        Dictionary<int, byte> set => new Dictionary<int, byte>(set),
        float or int => ValueBox.Copy(value),
        not null when value.GetType().IsPrimitive => value,
        _ => throw new ArgumentException($"Type not handled in deepcopy hash table types {value?.GetType().Name}"),
    };
}
