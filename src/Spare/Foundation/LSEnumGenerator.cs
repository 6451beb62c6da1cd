using System.Text;

namespace Pavuro.Spare;

/// <summary>Writes the table of an enumeration for <see cref="LocalizedEnums"/>, to be pasted there and put into words.</summary>
public static class LSEnumGenerator
{
    /// <param name="englishText">What a value's name becomes.</param>
    public static string Generate<T>(Func<string, string>? englishText = null) where T : struct, Enum
    {
        string type = typeof(T).Name;
        var source = new StringBuilder($"static readonly Dictionary<{type}, string> {char.ToLowerInvariant(type[0])}{type[1..]}s = new()\n{{\n");
        foreach (string name in Enum.GetNames<T>())
        {
            string text = name;
            try
            {
                text = englishText?.Invoke(name) ?? name;
            }
            catch (Exception exception)
            {
                Log.Exception(exception, $"{type}.{name} keeps its name");
            }
            source.Append($"    [{type}.{name}] = TM.N_(\"{text.Replace("\\", "\\\\").Replace("\"", "\\\"")}\"),\n");
        }
        return source.Append("};\n").ToString();
    }
}
