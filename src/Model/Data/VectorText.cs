using System.Globalization;
using System.Numerics;

namespace Pavuro.Model;

/// <summary>Vectors in the text format of objects' settings: "0 1 0".</summary>
public static class VectorText
{
    /// <summary>"x y z" with 7 significant digits. Independent of the language, because the text is sent to other players.</summary>
    public static string ToSerializeString(this Vector3 v) => string.Create(CultureInfo.InvariantCulture, $"{v.X:G7} {v.Y:G7} {v.Z:G7}");

    /// <summary>Parses the result of <see cref="ToSerializeString"/>.</summary>
    public static Vector3 ToVector3FromSerializeString(this string text)
    {
        string[] parts = text.Split(' ');
        if (parts.Length != 3)
            throw new ArgumentException("The input string doesnt contain 3 floats: " + text);
        return new(Read(parts[0]), Read(parts[1]), Read(parts[2]));

        static float Read(string part) => float.Parse(part, CultureInfo.InvariantCulture);
    }

    /// <summary>Returns null for invalid text and for vectors whose length is infinite.</summary>
    public static Vector3? ReadVector(string text)
    {
        string[] parts = text.Split(' ', 4);
        return parts.Length == 3 && Read(parts[0]) is { } x && Read(parts[1]) is { } y && Read(parts[2]) is { } z
            && float.IsFinite(new Vector3(x, y, z).LengthSquared())
            ? new(x, y, z) : null;

        static float? Read(string part) => float.TryParse(part, CultureInfo.InvariantCulture, out float number) ? number : null;
    }
}
