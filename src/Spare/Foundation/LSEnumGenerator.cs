using System.Text;

namespace Pavuro.Spare;

/// <summary>For developers: generates the table of an enum for <see cref="LocalizedEnums"/>, to paste and translate there.</summary>
public static class LSEnumGenerator
{
    /// <param name="englishText">Converts the name of a value to text.</param>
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
