using System.Globalization;

namespace Pavuro.Foundation;

/// <summary>
/// Writes numbers into character buffers, for texts that change during play. Interpolated strings allocate memory until the runtime has
/// optimized them.
/// </summary>
public static class Digits
{
    /// <summary>Reads a number that a player has typed, with a decimal point or comma. Anything else is 0.</summary>
    public static float Read(string typed) =>
        float.TryParse(typed.Replace(',', '.'), CultureInfo.InvariantCulture, out float number) && float.IsFinite(number) ? number : 0;

    /// <summary>Writes after the given number of existing characters, and returns the new length.</summary>
    /// <param name="format">For example "00:" for two digits and a colon.</param>
    public static int Write(Span<char> text, int length, int number, string format)
    {
        number.TryFormat(text[length..], out int written, format, CultureInfo.InvariantCulture);
        return length + written;
    }

    /// <summary>Groups digits in threes, as in 1 500.</summary>
    public static int WriteAmount(Span<char> text, int length, int amount)
    {
        int end = Write(text, length, amount, "#,0");
        text[length..end].Replace(',', ' ');
        return end;
    }

    /// <inheritdoc cref="WriteAmount(Span{char}, int, int)"/>
    public static void WriteAmount(Text text, int amount)
    {
        Span<char> letters = stackalloc char[16];
        text.Write(letters[..WriteAmount(letters, 0, amount)]);
    }

    /// <inheritdoc cref="WriteAmount(Span{char}, int, int)"/>
    public static string AmountOf(int amount)
    {
        Span<char> letters = stackalloc char[16];
        return letters[..WriteAmount(letters, 0, amount)].ToString();
    }
}
