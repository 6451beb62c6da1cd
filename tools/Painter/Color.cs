using System.Globalization;
using System.Numerics;

namespace Pavuro.Painter;

/// <summary>A color of the palette, written as "#RRGGBB" or "#RRGGBBAA".</summary>
readonly record struct Color(Vector3 Rgb, float Alpha = 1)
{
    /// <summary>Shadows are bluish and highlights are warm everywhere in the game, so that all images seem to have the same sun.</summary>
    static readonly Vector3 shade = new(0.10f, 0.09f, 0.26f), light = new(1, 0.98f, 0.86f);

    public static readonly Color White = "#FFFFFF", Black = "#000000";

    public static implicit operator Color(string hex)
    {
        float Part(int at) => int.Parse(hex.AsSpan(at, 2), NumberStyles.HexNumber, CultureInfo.InvariantCulture) / 255f;
        return new(new(Part(1), Part(3), Part(5)), hex.Length > 7 ? Part(7) : 1);
    }

    /// <summary>Darker for negative amounts, lighter for positive ones. 1 is the maximum.</summary>
    public Color Lit(float amount) =>
        this with { Rgb = Vector3.Lerp(Rgb, amount < 0 ? shade : light, Math.Clamp(Math.Abs(amount), 0, 1)) };

    public Color Mix(Color other, float amount) =>
        new(Vector3.Lerp(Rgb, other.Rgb, amount), float.Lerp(Alpha, other.Alpha, amount));

    public Color Fade(float alpha) => this with { Alpha = Alpha * alpha };
}
