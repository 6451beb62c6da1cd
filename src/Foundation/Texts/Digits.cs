using System.Globalization;

namespace Pavuro.Foundation;

/// <summary>
/// Writes numbers letter by letter, for texts that change during play. Interpolated ones make garbage until the runtime has compiled them
/// for speed.
/// </summary>
public static class Digits
{
    /// <summary>Reads a number that a player has typed, with a decimal point or comma. Anything else is 0.</summary>
    public static float Read(string typed) =>
        float.TryParse(typed.Replace(',', '.'), CultureInfo.InvariantCulture, out float number) && float.IsFinite(number) ? number : 0;

    /// <summary>Behind the letters that are there already; returns how many there are then.</summary>
    /// <param name="format">Such as "00:" for two digits and a colon.</param>
    public static int Write(Span<char> text, int length, int number, string format)
    {
        number.TryFormat(text[length..], out int written, format, CultureInfo.InvariantCulture);
        return length + written;
    }

    /// <summary>In threes, as players read amounts: 1 500.</summary>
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
