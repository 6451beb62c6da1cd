using System.Numerics;

namespace Pavuro.Engine;

/// <summary>
/// A line of text with flat shapes below it that always faces the camera. The size doesn't depend on the object's scale. Suitable for
/// crowds: all of them are drawn in one call.
/// </summary>
public sealed class Billboard : DynamicRenderer
{
    struct Letter
    {
        internal Vector2 Low, High, TexLow, TexHigh;
    }

    static readonly TextLayout layout = new();
    static Material? sharedMaterial;

    Letter[] letters = [];
    int count, generation = -1;
    float width;
    [Setting] string text = "";

    /// <summary>Displayed at the object's position plus the offset.</summary>
    public string Text
    {
        get => text;
        set
        {
            if (text == value)
                return;
            text = value;
            generation = -1;
        }
    }

    public Color Color { get; set; } = Color.White;

    /// <summary>The background color, which makes all text colors readable in front of sea and sky.</summary>
    public Color Backing { get; set; } = Color.Clear;

    /// <summary>The font size, in world units.</summary>
    public float Size { get; set; } = 0.25f;

    /// <summary>The offset to the right and up from the object's position, in world units, as seen from the camera.</summary>
    public Vector2 Offset { get; set; }

    /// <summary>Positions are relative to the offset, to the right and up, in world units. They may be changed in place.</summary>
    public BillboardShape[] Shapes { get; set; } = [];

    /// <summary>
    /// Whether each shape shows the material's whole texture instead of a single color. This requires a separate material.
    /// </summary>
    public bool ShowsPicture { get; set; }

    /// <summary>The maximum distance from which it is visible. It fades out before.</summary>
    public float MaxDistance { get; set; } = 50;

    /// <summary>Beyond this distance, it grows with the distance, so its size on the screen stays the same.</summary>
    public float SteadyFrom { get; set; } = float.PositiveInfinity;

    /// <summary>Below this distance, it shrinks with the distance, so its size on the screen stays the same.</summary>
    public float SteadyUntil { get; set; }

    public override Bounds Bounds => new(Transform.Position, new(2, 1, 2));

    /// <summary>Creates a separate material, such as one that is visible through walls.</summary>
    public static Material MakeMaterial(string shader = "Particle") => new(shader) { Name = "Placard", MainTexture = WorldGlyphs.Texture };

    protected internal override void OnCreate() => SharedMaterial ??= sharedMaterial = sharedMaterial.OrNull() ?? MakeMaterial();

    protected internal override void Fill(Camera camera, QuadBuffer quads)
    {
        const float Fade = 0.2f, Shadow = 0.06f;
        var (place, view) = (Transform.Position, camera.Transform);
        float distance = Vector3.Distance(place, view.Position), strength = MathF.Min(1, (1 - distance / MaxDistance) / Fade);
        if (strength <= 0)
            return;
        if (generation != WorldGlyphs.Generation)
            Read();
        float scale = distance < SteadyUntil ? distance / SteadyUntil : MathF.Max(1, distance / SteadyFrom);
        Vector3 right = view.Right * scale, up = view.Up * scale;
        place += right * Offset.X + up * Offset.Y;
        bool isBacked = count > 0 && Backing.A > 0;
        var corners = quads.Add(Shapes.Length + count * 2 + (isBacked ? 1 : 0));
        var (low, high) = ShowsPicture ? (Vector2.Zero, Vector2.One) : WorldGlyphs.Solid;
        int at = 0;
        if (isBacked)
        {
            float half = (width / 2 + 0.25f) * Size;
            Draw(corners, BillboardShape.Box(-half, -0.25f * Size, half, 0.95f * Size, Backing));
            at += 4;
        }
        foreach (ref readonly var shape in Shapes.AsSpan())
        {
            Draw(corners[at..], shape);
            at += 4;
        }
        // A dark shadow makes the text readable in front of any sky.
        Write(corners[at..], place + (right - up) * (Size * Shadow), new(0, 0, 0, 0.75f));
        Write(corners[(at + count * 4)..], place, Color);

        uint Faded(Color color) => color.WithAlpha(color.A * strength).ToBytes();

        void Draw(Span<QuadVertex> corners, in BillboardShape shape)
        {
            uint bytes = Faded(shape.Color);
            corners[0] = new(place + right * shape.A.X + up * shape.A.Y, low, bytes);
            corners[1] = new(place + right * shape.B.X + up * shape.B.Y, new(low.X, high.Y), bytes);
            corners[2] = new(place + right * shape.C.X + up * shape.C.Y, high, bytes);
            corners[3] = new(place + right * shape.D.X + up * shape.D.Y, new(high.X, low.Y), bytes);
        }

        void Write(Span<QuadVertex> corners, Vector3 start, Color color)
        {
            uint bytes = Faded(color);
            start -= right * (width * Size / 2);
            for (int i = 0; i < count; i++)
            {
                ref readonly var letter = ref letters[i];
                Vector3 left = start + right * (letter.Low.X * Size), far = start + right * (letter.High.X * Size),
                    low = up * (letter.Low.Y * Size), high = up * (letter.High.Y * Size);
                corners[i * 4] = new(left + low, letter.TexLow, bytes);
                corners[i * 4 + 1] = new(left + high, new(letter.TexLow.X, letter.TexHigh.Y), bytes);
                corners[i * 4 + 2] = new(far + high, letter.TexHigh, bytes);
                corners[i * 4 + 3] = new(far + low, new(letter.TexHigh.X, letter.TexLow.Y), bytes);
            }
        }
    }

    void Read()
    {
        layout.Read(text, false, Font.Regular, true, false, 1);
        layout.Break(float.MaxValue);
        width = layout.Width;
        if (letters.Length < layout.Glyphs.Length)
            letters = new Letter[layout.Glyphs.Length];
        // New characters may change all positions in the texture. If so, this text is read again in the next frame.
        generation = WorldGlyphs.Generation;
        count = 0;
        foreach (ref readonly var glyph in layout.Glyphs)
        {
            if (glyph.Glyph < 0 || glyph.Letter == ' ')
                continue;
            var place = WorldGlyphs.Get(glyph.Font, glyph.Glyph);
            var low = new Vector2(glyph.X, 0) + place.Min;
            letters[count++] = new() { Low = low, High = low + place.Size, TexLow = place.TexMin, TexHigh = place.TexMax };
        }
        TextMesh.FollowTexture();
    }
}

/// <summary>Four corners in order. Two equal ones make it a triangle.</summary>
public record struct BillboardShape(Vector2 A, Vector2 B, Vector2 C, Vector2 D, Color Color)
{
    /// <summary>A rectangle.</summary>
    public static BillboardShape Box(float left, float bottom, float right, float top, Color color) =>
        new(new(left, bottom), new(left, top), new(right, top), new(right, bottom), color);
}
