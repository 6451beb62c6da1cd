using System.Numerics;

namespace Pavuro.Engine;

/// <summary>
/// Text in the world, drawn by the <see cref="MeshRenderer"/> on the same object (added if missing). It is readable from the side from
/// which x points to the right. The bounds are correct as soon as the text is set.
/// </summary>
public sealed class TextMesh : Component
{
    static readonly List<TextMesh> all = [];
    static Material? sharedMaterial;

    /// <summary>The <see cref="WorldGlyphs.Generation"/> for which all texts were made.</summary>
    static int generation;

    [Setting] string value = "";
    [Setting] float size = 1;
    [Setting] Color color = Color.White;
    [Setting] Align align = Align.Center;
    [Setting] bool bold, rich;

    readonly TextLayout layout = new();
    Mesh? mesh;

    public string Value
    {
        get => value;
        set => Change(ref this.value, value ?? "");
    }

    /// <summary>The font size, in the object's units.</summary>
    public float Size
    {
        get => size;
        set => Change(ref size, value);
    }

    public Color Color
    {
        get => color;
        set => Change(ref color, value);
    }

    /// <summary>The point of the text that is at the object's position. Lines are aligned to the same side.</summary>
    public Align Align
    {
        get => align;
        set => Change(ref align, value);
    }

    public bool Bold
    {
        get => bold;
        set => Change(ref bold, value);
    }

    /// <summary>Whether the text can contain markup. Off by default, because players write most texts in the world.</summary>
    public bool Rich
    {
        get => rich;
        set => Change(ref rich, value);
    }

    public MeshRenderer Renderer => Object.GetOrAdd<MeshRenderer>();

    /// <summary>Creates a material for texts, with one of the transparent shaders: "UnlitFade" or "UnlitThroughWalls".</summary>
    public static Material MakeMaterial(string shader = "UnlitFade") =>
        new(shader) { Name = "Text", MainTexture = WorldGlyphs.Texture, Queue = 3000 };

    protected internal override void OnCreate()
    {
        all.Add(this);
        mesh = new() { Name = "Text" };
        Object.GetOrAdd<MeshFilter>().Mesh = mesh;
        Renderer.SharedMaterial ??= sharedMaterial = sharedMaterial.OrNull() ?? MakeMaterial();
        Renderer.Shadows = ShadowMode.Off;
        Build();
    }

    protected internal override void OnDestroy()
    {
        all.Remove(this);
        mesh?.Destroy();
    }

    void Change<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        if (mesh is not null)
            Build();
    }

    void Build()
    {
        Make();
        FollowTexture();
    }

    /// <summary>Must be called after new characters were displayed. If they have enlarged the texture, all positions in it change.</summary>
    internal static void FollowTexture()
    {
        if (generation == WorldGlyphs.Generation)
            return;
        generation = WorldGlyphs.Generation;
        foreach (var text in all)
            text.Make();
    }

    void Make()
    {
        layout.Read(value, rich, Font.Regular, bold, false, size);
        layout.Break(float.MaxValue);
        var glyphs = layout.Glyphs;
        int count = 0;
        foreach (ref readonly var glyph in glyphs)
            if (glyph.Glyph >= 0 && glyph.Letter != ' ')
                count++;
        var vertices = new Vector3[count * 4];
        var texCoords = new Vector2[count * 4];
        var colors = new Color[count * 4];
        int[] triangles = new int[count * 6];
        float lineHeight = Font.Regular.LineHeight * size, height = layout.Lines.Length * lineHeight;
        float top = height * ((int)align / 3) * 0.5f;
        int at = 0;
        for (int line = 0; line < layout.Lines.Length; line++)
        {
            var (first, end, width) = layout.Lines[line];
            var pen = new Vector2(-width * ((int)align % 3) * 0.5f, top - line * lineHeight - Font.Regular.Ascent * size);
            foreach (ref readonly var glyph in glyphs[first..end])
            {
                if (glyph.Glyph < 0 || glyph.Letter == ' ')
                    continue;
                var place = WorldGlyphs.Get(glyph.Font, glyph.Glyph);
                Vector2 low = pen + new Vector2(glyph.X, 0) + place.Min * size, high = low + place.Size * size;
                int v = at * 4, t = at * 6;
                (vertices[v], vertices[v + 1], vertices[v + 2], vertices[v + 3]) =
                    (new(low, 0), new(low.X, high.Y, 0), new(high, 0), new(high.X, low.Y, 0));
                (texCoords[v], texCoords[v + 1], texCoords[v + 2], texCoords[v + 3]) =
                    (place.TexMin, new(place.TexMin.X, place.TexMax.Y), place.TexMax, new(place.TexMax.X, place.TexMin.Y));
                Array.Fill(colors, glyph.Color == 0 ? color : Color.FromBytes(glyph.Color) * new Color(1, 1, 1, color.A), v, 4);
                (triangles[t], triangles[t + 1], triangles[t + 2], triangles[t + 3], triangles[t + 4], triangles[t + 5]) =
                    (v, v + 1, v + 2, v + 2, v + 3, v);
                at++;
            }
        }
        mesh!.Clear();
        mesh.Vertices = vertices;
        mesh.TexCoords = texCoords;
        mesh.Colors = colors;
        mesh.Triangles = triangles;
        mesh.RecalculateBounds();
    }
}
