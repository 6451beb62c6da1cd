namespace Pavuro.Engine;

/// <summary>
/// Parses the tags of rich text: b, i and color=#RRGGBB. They can be nested, and end with their closing tag or with the text. Closing tags
/// without an opening one and size tags are removed. Anything else in angle brackets is text.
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

    /// <summary>Returns the length of the tag at the start of the text, or 0 if there is none.</summary>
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
        // 0 means "no color", so fully transparent black becomes 1.
        return Math.Max(1, Engine.Color.Hex(text).ToBytes());
    }
}
