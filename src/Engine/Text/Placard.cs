using System.Numerics;

namespace Pavuro.Engine;

/// <summary>
/// A line of writing with flat shapes below it that faces whoever looks, of the same size whatever the size of its object. Made for
/// crowds: all of them are drawn in one call.
/// </summary>
public sealed class Placard : DynamicRenderer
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

    /// <summary>Stands on the object's place and its offset.</summary>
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

    /// <summary>Lies under the writing, so that every colour can be read before sea and sky.</summary>
    public Color Backing { get; set; } = Color.Clear;

    /// <summary>Of the letters, in units of the world.</summary>
    public float Size { get; set; } = 0.25f;

    /// <summary>Right and up from the object's place, in units of the world, as whoever looks sees it.</summary>
    public Vector2 Offset { get; set; }

    /// <summary>Places count from the offset, to the right and up, in units of the world. They may be changed in place.</summary>
    public PlacardShape[] Shapes { get; set; } = [];

    /// <summary>Each shape shows the whole picture of the material, which is its own then, and not one colour.</summary>
    public bool ShowsPicture { get; set; }

    /// <summary>Nothing is seen of it from farther away; it fades before.</summary>
    public float Farthest { get; set; } = 50;

    /// <summary>From that distance on it grows, and stays as large on the screen.</summary>
    public float SteadyFrom { get; set; } = float.PositiveInfinity;

    /// <summary>Up to that distance it shrinks, and stays as large on the screen.</summary>
    public float SteadyUntil { get; set; }

    public override Bounds Bounds => new(Transform.Position, new(2, 1, 2));

    /// <summary>For placards with a material of their own, such as one that is seen through walls.</summary>
    public static Material MakeMaterial(string shader = "Particle") => new(shader) { Name = "Placard", MainTexture = WorldGlyphs.Texture };

    protected internal override void OnCreate() => SharedMaterial ??= sharedMaterial = sharedMaterial.OrNone() ?? MakeMaterial();

    protected internal override void Fill(Camera camera, QuadBuffer quads)
    {
        const float Fade = 0.2f, Shadow = 0.06f;
        var (place, view) = (Transform.Position, camera.Transform);
        float distance = Vector3.Distance(place, view.Position), strength = MathF.Min(1, (1 - distance / Farthest) / Fade);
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
            Draw(corners, PlacardShape.Box(-half, -0.25f * Size, half, 0.95f * Size, Backing));
            at += 4;
        }
        foreach (ref readonly var shape in Shapes.AsSpan())
        {
            Draw(corners[at..], shape);
            at += 4;
        }
        // Dark below the colour, so that it can be read before any sky.
        Write(corners[at..], place + (right - up) * (Size * Shadow), new(0, 0, 0, 0.75f));
        Write(corners[(at + count * 4)..], place, Color);

        uint Faded(Color color) => color.WithAlpha(color.A * strength).ToBytes();

        void Draw(Span<QuadVertex> corners, in PlacardShape shape)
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
        // A new letter may move all places in the texture: then this one reads anew in the next picture.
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
    }
}

/// <summary>Four corners, one after the other. Two in one place make it a triangle.</summary>
public record struct PlacardShape(Vector2 A, Vector2 B, Vector2 C, Vector2 D, Color Color)
{
    /// <summary>A bar from one end to the other.</summary>
    public static PlacardShape Box(float left, float bottom, float right, float top, Color color) =>
        new(new(left, bottom), new(left, top), new(right, top), new(right, bottom), color);
}
