using System.Collections;
using System.Globalization;

namespace Pavuro.Client.Session;

/// <summary>Formats calls of a web page's JavaScript functions. The desktop has no such page, so they are only logged.</summary>
public static class JSBridge
{
    public static void ExternalCall(string functionName, params object?[] arguments) =>
        DoPVOEval(BuildInvocationForArguments(functionName, arguments));

    public static void ExternalEval(string script)
    {
        if (script.Length > 0 && !script.EndsWith(';'))
            script += ";";
        DoPVOEval(script);
    }

    public static string BuildInvocationForArguments(string functionName, params object?[] arguments) =>
        $"{functionName}({string.Join(", ", arguments.Select(ObjectToJSString))});";

    /// <summary>A value as JavaScript. Text written by players is escaped, so it can't inject code.</summary>
    public static string ObjectToJSString(object? value) => value switch
    {
        null => "null",
        string text => Quote(text),
        int or uint or short or ushort or byte or float or double => ((IFormattable)value).ToString(null, CultureInfo.InvariantCulture),
        IList list => $"new Array({string.Join(", ", list.Cast<object?>().Select(ObjectToJSString))})",
        _ => Quote(Convert.ToString(value, CultureInfo.InvariantCulture) ?? ""),
    };

    static string Quote(string text) => '"' + text
        .Replace("\\", "\\\\").Replace("\"", "\\\"").Replace("\n", "\\n").Replace("\r", "\\r")
        .Replace("\0", "").Replace("\u2028", "").Replace("\u2029", "") + '"';

    static void DoPVOEval(string script)
    {
        Log.Info(script);
        Log.Warning("Attempting to use js eval in non webGL context");
    }
}
