/*
 * Turns collections into text and passes that text to a logging function. The overloads for each
 * severity lead to one that takes the logging function and gets its string from BuildString or,
 * for the recursive ones, from BuildStringRecursive. The latter fills a single StringBuilder
 * through AppendRecursive, which asks PairOf whether an item is a key with a value. The overload
 * for typed dictionaries formats its entries itself.
 */
using System.Collections;
using System.Text;
using EngineLog = Pavuro.Engine.Log;

namespace Pavuro.Foundation;

public static partial class Extensions
{
    /// <summary>The items as text, separated by commas.</summary>
    public static string BuildString(this IEnumerable collection, string? prependInfo = null, bool eachEntryNewLine = true)
    {
        // Cast makes string.Join see the separate items; a plain IEnumerable would be taken as one
        // object. Null items become empty text.
        string items = string.Join(eachEntryNewLine ? ", \n" : ", ", collection.Cast<object?>());
        return prependInfo is null ? items : prependInfo + "\n" + items;
    }

    /// <summary>Like <see cref="BuildString"/>, but also lists the content of inner collections, indented.</summary>
    public static string BuildStringRecursive(this IEnumerable collection, string prependInfo = "", bool eachEntryNewLine = true)
    {
        // The heading is already in the builder, so AppendRecursive finds text there and starts
        // the first item on a new line.
        var text = new StringBuilder(prependInfo);
        AppendRecursive(text, collection, 0, eachEntryNewLine);
        return text.ToString();
    }

    /// <summary>
    /// The alias EngineLog is needed because Log alone means these extension methods inside this
    /// class.
    /// </summary>
    public static void Log(this IEnumerable collection, string? prependInfo = null, bool eachEntryNewLine = true) =>
        collection.Log(EngineLog.Info, prependInfo, eachEntryNewLine);

    public static void LogWarning(this IEnumerable collection, string? prependInfo = null, bool eachEntryNewLine = true) =>
        collection.Log(EngineLog.Warning, prependInfo, eachEntryNewLine);

    public static void LogError(this IEnumerable collection, string? prependInfo = null, bool eachEntryNewLine = true) =>
        collection.Log(EngineLog.Error, prependInfo, eachEntryNewLine);

    public static void Log(this IEnumerable collection, Action<string> logFunction, string? prependInfo = null,
        bool eachEntryNewLine = true) =>
        logFunction(collection.BuildString(prependInfo, eachEntryNewLine));

    /// <summary>
    /// Typed dictionaries come here when at most a heading is passed; with eachEntryNewLine, only
    /// the IEnumerable overloads fit.
    /// </summary>
    public static void Log<TKey, TValue>(this IDictionary<TKey, TValue> dictionary, string prependInfo = "") =>
        EngineLog.Info(prependInfo + string.Join(", ", dictionary.Select(entry => $"[k: {entry.Key} v: {entry.Value}]")));

    public static void LogRecursive(this IEnumerable collection, string prependInfo = "", bool eachEntryNewLine = true) =>
        collection.LogRecursive(EngineLog.Info, prependInfo, eachEntryNewLine);

    public static void LogWarningRecursive(this IEnumerable collection, string prependInfo = "", bool eachEntryNewLine = true) =>
        collection.LogRecursive(EngineLog.Warning, prependInfo, eachEntryNewLine);

    public static void LogErrorRecursive(this IEnumerable collection, string prependInfo = "", bool eachEntryNewLine = true) =>
        collection.LogRecursive(EngineLog.Error, prependInfo, eachEntryNewLine);

    public static void LogRecursive(this IEnumerable collection, Action<string> logFunction, string prependInfo = "",
        bool eachEntryNewLine = true) =>
        logFunction(collection.BuildStringRecursive(prependInfo, eachEntryNewLine));

    static void AppendRecursive(StringBuilder text, IEnumerable collection, int depth, bool eachEntryNewLine)
    {
        bool first = true;
        foreach (object? item in collection)
        {
            // In one-line mode only the first item of a level gets a line break and indent; the
            // others follow a comma.
            if (!first && !eachEntryNewLine)
                text.Append(", ");
            else
            {
                if (text.Length > 0)
                    text.Append('\n');
                text.Append(' ', 2 * depth);
            }
            first = false;
            if (PairOf(item) is not var (key, value))
                text.Append(item);
            else if (value is IEnumerable inner and not string)
            {
                text.Append($"[k: {key} v: ");
                AppendRecursive(text, inner, depth + 1, eachEntryNewLine);
                // Makes the next item leave the nested lines even in one-line mode: a pair of "a"
                // and [1, 2], then 5, puts "1, 2" on an indented line and 5 on its own.
                first = true;
            }
            else
                text.Append($"[k: {key} v: {value ?? "NULL"}]");
        }
    }

    /// <summary>
    /// Generic pairs match by exact type: a pair of string and int gives null and is written by its
    /// own ToString.
    /// </summary>
    static (object Key, object? Value)? PairOf(object? item) => item switch
    {
        KeyValuePair<string, object?> pair => (pair.Key, pair.Value),
        KeyValuePair<object, object?> pair => (pair.Key, pair.Value),
        DictionaryEntry pair => (pair.Key, pair.Value),
        _ => null,
    };
}
