using System.Numerics;

namespace Pavuro.Engine;

/// <summary>
/// Text within the object's rectangle. Its preferred width and height can be read at any time, and include the latest change.
/// </summary>
public sealed class Text : Graphic, IContent
{
    [Setting] string? value = "";
    [Setting] char[] letters = [];
    [Setting] int letterCount;
    [Setting] Font font = Font.Regular;
    [Setting] float size = 24, minSize = 10, maxSize = 40, indent;
    [Setting] bool bold, italic, plain, bestFit;
    [Setting] bool wraps = true;
    [Setting] Align align;

    readonly TextLayout layout = new();
    float readSize = -1, brokenWidth = -1, fittedSize;
    Vector2 fittedRoom = new(-1);
    int paintedSize;

    /// <summary>Escapes text by players for a text that contains markup, so that it is displayed literally.</summary>
    public static string Escape(string text) => text.Replace("<", "<\u2060");

    /// <summary>Called for each new text while it still has the template's value, so that it can be translated.</summary>
    public static event Action<Text>? Created;

    public string Value
    {
        get => value ??= Letters.ToString();
        set
        {
            if (this.value is not null && this.value == value)
                return;
            this.value = value ?? "";
            Reread();
        }
    }

    ReadOnlySpan<char> Letters => value is null ? letters.AsSpan(0, letterCount) : value;

    /// <summary>
    /// Like <see cref="Value"/>, but without allocating a string. For texts that change many times per second, such as a clock.
    /// </summary>
    public void Write(ReadOnlySpan<char> text)
    {
        if (text.SequenceEqual(Letters))
            return;
        if (letters.Length < text.Length)
            letters = new char[text.Length];
        text.CopyTo(letters);
        (letterCount, value) = (text.Length, null);
        Reread();
    }

    public Font Font
    {
        get => font;
        set
        {
            if (ReferenceEquals(font, value))
                return;
            font = value;
            Reread();
        }
    }

    /// <summary>The font size, in units of the canvas.</summary>
    public float Size
    {
        get => size;
        set => Change(ref size, value);
    }

    public bool Bold
    {
        get => bold;
        set => Change(ref bold, value);
    }

    public bool Italic
    {
        get => italic;
        set => Change(ref italic, value);
    }

    /// <summary>Displays angle brackets literally. Required for everything that players wrote.</summary>
    public bool Plain
    {
        get => plain;
        set => Change(ref plain, value);
    }

    /// <summary>Whether lines that are too long for the rectangle are wrapped.</summary>
    public bool Wraps
    {
        get => wraps;
        set => Change(ref wraps, value);
    }

    /// <summary>The indentation of lines that continue the previous one.</summary>
    public float Indent
    {
        get => indent;
        set => Change(ref indent, value);
    }

    public Align Align
    {
        get => align;
        set
        {
            if (align == value)
                return;
            align = value;
            Rebuild();
        }
    }

    /// <summary>
    /// Whether to use the largest font size between <see cref="MinSize"/> and <see cref="MaxSize"/> with which the text fits into the
    /// rectangle.
    /// </summary>
    public bool BestFit
    {
        get => bestFit;
        set => Change(ref bestFit, value);
    }

    public float MinSize
    {
        get => minSize;
        set => Change(ref minSize, value);
    }

    public float MaxSize
    {
        get => maxSize;
        set => Change(ref maxSize, value);
    }

    /// <summary>The font size in use: the best fitting one, or the set one.</summary>
    public float ShownSize => bestFit ? FindBestSize() : size;

    /// <summary>The width of the text if only its own line breaks apply.</summary>
    public float PreferredWidth
    {
        get
        {
            Read(size);
            return layout.NaturalWidth;
        }
    }

    /// <summary>
    /// The width of the whole text, for texts that are shortened to the available width. Layouts prefer this width, but can make
    /// them narrower. 0: the text isn't shortened.
    /// </summary>
    public float WholeWidth
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            Object?.rect?.Invalidate();
        }
    }

    public float GetPreferredHeight(float width)
    {
        Read(size);
        Break(width);
        return HeightOf(size);
    }

    internal float LineHeight => font.LineHeight * ShownSize;

    internal override bool SnapsCorners => false;

    float IContent.WantedWidth => MathF.Max(PreferredWidth, WholeWidth);

    float IContent.MinWidth => wraps || WholeWidth > 0 ? 0 : PreferredWidth;

    float IContent.GetWantedHeight(float width) => GetPreferredHeight(width);

    /// <summary>The position of the caret before a character, relative to the pivot: the middle of the character's left edge.</summary>
    internal Vector2 FindCaret(int index)
    {
        UpdateLayout();
        var (x, line) = layout.FindCaret(index);
        return new(LineStart(line) + x, TextTop() - (line + 0.5f) * LineHeight);
    }

    /// <summary>The character closest to a point, which is relative to the pivot.</summary>
    internal int FindIndex(Vector2 point)
    {
        UpdateLayout();
        int line = Math.Clamp((int)((TextTop() - point.Y) / LineHeight), 0, layout.Lines.Length - 1);
        return layout.FindSource(point.X - LineStart(line), line, Letters.Length);
    }

    /// <summary>Adds boxes behind the characters in the range, without the last.</summary>
    internal void AddSelection(Shape shape, int from, int to, uint color)
    {
        UpdateLayout();
        var lines = layout.Lines;
        for (int line = 0; line < lines.Length; line++)
        {
            float left = float.MaxValue, right = float.MinValue;
            foreach (ref readonly var glyph in layout.Glyphs[lines[line].First..lines[line].End])
            {
                if (glyph.Source < from || glyph.Source >= to)
                    continue;
                left = MathF.Min(left, glyph.X);
                // A selected line break is displayed as a narrow stripe.
                right = MathF.Max(right, glyph.X + (glyph.Letter == '\n' ? ShownSize * 0.25f : glyph.Advance));
            }
            if (left >= right)
                continue;
            float start = LineStart(line), top = TextTop() - line * LineHeight;
            shape.AddQuad(new(start + left, top - LineHeight), new(start + right, top), default, default, color, ShapeKind.Plain);
        }
    }

    void UpdateLayout()
    {
        Read(ShownSize);
        Break(Rect.Width);
    }

    void Change<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        Reread();
    }

    void Reread()
    {
        readSize = -1;
        fittedRoom = new(-1);
        Rebuild();
        if (Object is { } owner && owner.rect is { } rect && (rect.FitWidth || rect.FitHeight))
            rect.Invalidate();
    }

    void Read(float asSize)
    {
        if (readSize == asSize)
            return;
        readSize = asSize;
        brokenWidth = -1;
        layout.Read(Letters, !plain, font, bold, italic, asSize);
    }

    void Break(float width)
    {
        // All widths that fit the whole text give the same lines.
        if (!wraps || width >= layout.NaturalWidth)
            width = float.MaxValue;
        if (brokenWidth == width)
            return;
        brokenWidth = width;
        layout.Break(width, indent);
    }

    float HeightOf(float asSize) => font.LineHeight * layout.Lines.Length * asSize;

    float FindBestSize()
    {
        var room = Rect.Size;
        if (fittedRoom == room)
            return fittedSize;
        float low = minSize, high = MathF.Max(minSize, maxSize);
        if (Fits(high))
            low = high;
        // Use whole sizes, like those that are set explicitly.
        while (high - low > 1)
        {
            float middle = MathF.Floor((low + high) / 2);
            if (Fits(middle))
                low = middle;
            else
                high = middle;
        }
        fittedRoom = room;
        return fittedSize = low;

        bool Fits(float asSize)
        {
            Read(asSize);
            Break(room.X);
            return layout.Width <= room.X + 0.01f && HeightOf(asSize) <= room.Y + 0.01f;
        }
    }

    float TextTop()
    {
        float height = HeightOf(ShownSize), free = Rect.Height - height;
        return Rect.Max.Y - free * ((int)align / 3) * 0.5f;
    }

    float LineStart(int line) => Rect.Min.X + (Rect.Width - layout.Lines[line].Width) * ((int)align % 3) * 0.5f;

    protected internal override void OnCreate() => Created?.Invoke(this);

    private protected override bool ServesScale(float made, float asked) => GlyphSize.Of(ShownSize, asked) == paintedSize;

    private protected override void Draw(Shape shape, float pixelsPerUnit)
    {
        UpdateLayout();
        float shown = ShownSize;
        int quarters = paintedSize = GlyphSize.Of(shown, pixelsPerUnit);
        if (quarters == 0 || Letters.Length == 0)
            return;
        // The size of a glyph's pixel in units. This is exactly one screen pixel, unless the element itself is scaled.
        float unit = shown / (quarters * 0.25f);
        var corner = new Vector2(Rect.Min.X, Rect.Max.Y);
        float top = (corner.Y - TextTop()) / unit, step = font.LineHeight * shown / unit, ascent = font.Ascent * shown / unit;
        uint own = Color.ToBytes();
        float alpha = Color.A;
        var lines = layout.Lines;
        for (int line = 0; line < lines.Length; line++)
        {
            float start = (LineStart(line) - corner.X) / unit;
            float baseline = MathF.Round(top + ascent + line * step);
            foreach (ref readonly var glyph in layout.Glyphs[lines[line].First..lines[line].End])
            {
                if (glyph.Glyph < 0)
                    continue;
                float pen = start + glyph.X / unit;
                // Small glyphs are rendered for each quarter of a pixel.
                float whole = MathF.Floor(pen);
                int shift = quarters < 4 * 40 ? (int)((pen - whole) * 4) : 0;
                if (glyph.Glyph == 0)
                {
                    DrawUnknown(shape, corner + new Vector2(whole, -baseline) * unit, glyph.Advance,
                        glyph.Color == 0 ? own : Fade(glyph.Color, alpha), unit);
                    continue;
                }
                var picture = GlyphAtlas.Shared.Get(glyph.Font, glyph.Glyph, quarters, shift);
                if (picture.Width == 0)
                    continue;
                float left = whole + picture.Left, upper = baseline + picture.Top;
                Vector2 min = corner + new Vector2(left, -upper - picture.Height) * unit,
                    max = corner + new Vector2(left + picture.Width, -upper) * unit;
                uint color = glyph.Color == 0 ? own : Fade(glyph.Color, alpha);
                int first = shape.Count;
                shape.AddQuad(min, max, new(picture.X, picture.Y + picture.Height), new(picture.X + picture.Width, picture.Y),
                    color, ShapeKind.Glyph);
                if (glyph.Italic)
                    Slant(shape.Vertices[first..], corner.Y - baseline * unit);
            }
        }
    }

    /// <summary>Draws a box in place of a character that the font doesn't have.</summary>
    void DrawUnknown(Shape shape, Vector2 pen, float advance, uint color, float pixel)
    {
        var size = new Vector2(advance * 0.8f, ShownSize * 0.7f);
        new BoxPen
        {
            Min = pen + new Vector2(advance * 0.1f, 0),
            Size = size,
            Box = new(size * 0.5f, 0, MathF.Max(pixel, ShownSize * 0.06f)),
            Color = color & 0xFFFFFF,
            Edge = color,
        }.Add(shape, default, Vector2.One);
    }

    static void Slant(Span<ShapeVertex> quad, float baseline)
    {
        foreach (ref var vertex in quad)
            vertex.Position.X += (vertex.Position.Y - baseline) * 0.2f;
    }

    static uint Fade(uint color, float alpha) => color & 0xFFFFFF | (uint)((color >> 24) * alpha + 0.5f) << 24;
}
