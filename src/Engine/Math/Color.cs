/*
 * Holds a color as four floats and converts it from hex text and to and from packed bytes. Strings
 * convert implicitly through Hex, so malformed text throws where the color is assigned. The
 * operators don't clamp their results; ToBytes limits each channel to the range from 0 to 1.
 */
using System.Globalization;
using System.Numerics;

namespace Pavuro.Engine;

/// <summary>Red, green, blue and alpha from 0 to 1. Lights may exceed 1.</summary>
public readonly record struct Color(float R, float G, float B, float A = 1)
{
    public static readonly Color White = new(1, 1, 1), Black = new(0, 0, 0), Clear = new(0, 0, 0, 0);

    public static Color Lerp(Color a, Color b, float t)
    {
        t = Math.Clamp(t, 0, 1);
        return new(a.R + (b.R - a.R) * t, a.G + (b.G - a.G) * t, a.B + (b.B - a.B) * t, a.A + (b.A - a.A) * t);
    }

    /// <summary>Parses "#RRGGBB" or "#RRGGBBAA". The "#" is optional.</summary>
    public static Color Hex(ReadOnlySpan<char> text)
    {
        var digits = text.TrimStart('#');
        // Throws if the text is empty, isn't hexadecimal or exceeds 32 bits.
        uint value = uint.Parse(digits, NumberStyles.HexNumber, CultureInfo.InvariantCulture);
        // Without alpha digits, the value moves up a byte and becomes opaque: "FF8000" turns into
        // 0xFF8000FF, so red is 1 and green 128 / 255.
        if (digits.Length <= 6)
            value = value << 8 | 0xff;
        return new((value >> 24) / 255f, (value >> 16 & 0xff) / 255f, (value >> 8 & 0xff) / 255f, (value & 0xff) / 255f);
    }

    public Color WithAlpha(float alpha) => this with { A = alpha };

    /// <summary>Packs the color into four bytes, red in the lowest.</summary>
    public uint ToBytes()
    {
        return Byte(R) | Byte(G) << 8 | Byte(B) << 16 | Byte(A) << 24;

        // The cast truncates, so adding 0.5 rounds to the nearest byte: 0.5 gives 128. Values
        // above 1 end up as 255.
        static uint Byte(float value) => (uint)(Math.Clamp(value, 0, 1) * 255 + 0.5f);
    }

    /// <summary>Reverses <see cref="ToBytes"/>.</summary>
    public static Color FromBytes(uint bytes) =>
        new((bytes & 255) / 255f, (bytes >> 8 & 255) / 255f, (bytes >> 16 & 255) / 255f, (bytes >> 24) / 255f);

    public Vector4 ToVector() => new(R, G, B, A);

    public static Color operator *(Color a, Color b) => new(a.R * b.R, a.G * b.G, a.B * b.B, a.A * b.A);

    /// <summary>
    /// Scales alpha, too: White * 0.5f is also half transparent.
    /// </summary>
    public static Color operator *(Color a, float factor) => new(a.R * factor, a.G * factor, a.B * factor, a.A * factor);

    public static implicit operator Color(string hex) => Hex(hex);
}
