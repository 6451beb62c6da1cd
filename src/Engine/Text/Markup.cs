namespace Pavuro.Engine;

/// <summary>
/// Reads the marks of rich text: b, i, color=#RRGGBB, nested at will, each lasting to its end mark or to the end of the text.
/// An end mark without a beginning and the marks of size are dropped; anything else between angle brackets is text.
/// </summary>
struct Markup
{
    Stack<uint>? colors;
    int bold, italic;

    internal readonly bool Bold => bold > 0;

    internal readonly bool Italic => italic > 0;

    internal readonly uint Color => colors is not null && colors.TryPeek(out uint color) ? color : 0;

    internal void Clear()
    {
        colors?.Clear();
        bold = italic = 0;
    }

    /// <summary>Length of the mark at the start of the text, 0 when there is none.</summary>
    internal int Read(ReadOnlySpan<char> text)
    {
        int end = text[..Math.Min(text.Length, 24)].IndexOf('>');
        if (end < 2)
            return 0;
        var mark = text[1..end];
        bool closing = mark[0] == '/';
        if (closing)
            mark = mark[1..];
        int value = mark.IndexOf('=');
        var name = value < 0 ? mark : mark[..value];
        if (Is(name, "b") && value < 0)
            bold = Math.Max(0, bold + (closing ? -1 : 1));
        else if (Is(name, "i") && value < 0)
            italic = Math.Max(0, italic + (closing ? -1 : 1));
        else if (Is(name, "color") && closing)
            colors?.TryPop(out _);
        else if (Is(name, "color") && value > 0 && ReadColor(mark[(value + 1)..]) is { } color)
            (colors ??= new()).Push(color);
        else if (!Is(name, "size") || !closing && value < 0)
            return 0;
        return end + 1;
    }

    static bool Is(ReadOnlySpan<char> name, string mark) => name.Equals(mark, StringComparison.OrdinalIgnoreCase);

    static uint? ReadColor(ReadOnlySpan<char> text)
    {
        text = text.Trim('"').TrimStart('#');
        if (text.Length is not (6 or 8))
            return null;
        foreach (char digit in text)
            if (!char.IsAsciiHexDigit(digit))
                return null;
        // 0 stands for "no colour", so a wholly transparent black keeps a trace.
        return Math.Max(1, Engine.Color.Hex(text).ToBytes());
    }
}
