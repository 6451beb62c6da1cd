using System.Collections.Concurrent;
using System.Numerics;

namespace Pavuro.Engine;

/// <summary>A shader with its values by name ("_Color", "_MainTex"). Changing a shared material affects everything that uses it.</summary>
public sealed class Material(Shader shader) : Asset
{
    static readonly ConcurrentDictionary<string, string> places = [];

    readonly Dictionary<string, Vector4> vectors = [];
    readonly Dictionary<string, Texture?> textures = [];
    readonly Dictionary<string, Matrix4x4> matrices = [];

    public Material(string shaderName) : this(Shader.Find(shaderName)) { }

    /// <summary>Changing the shader keeps the values.</summary>
    public Shader Shader
    {
        get;
        set
        {
            if (ReferenceEquals(field, value))
                return;
            field = value;
            RenderList.MaterialChanged();
        }
    } = shader;

    int? queue;

    /// <summary>
    /// Materials with higher values are drawn later. Transparent ones start at 3000. Depends on the shader until it is set.
    /// </summary>
    public int Queue
    {
        get => queue ?? (Shader.State.Blend == BlendMode.None ? 2000 : 3000);
        set
        {
            if (queue == value)
                return;
            queue = value;
            RenderList.MaterialChanged();
        }
    }

    /// <summary>Transparent materials cast no shadow, unless they are normally opaque.</summary>
    internal bool HasShadow => Queue < DrawList.FirstSeeThrough || Shader.State.HidesItself;

    /// <summary>
    /// Incremented with every change. Two materials never have the same version, so a shader can tell whose values it has.
    /// </summary>
    internal long Version { get; private set; } = NextVersion();

    /// <summary>An array with only this material, shared by the many renderers that have no other.</summary>
    internal Material?[] Alone => field ??= [this];

    /// <summary>The values in the order that programs need. Empty until the material is drawn.</summary>
    MaterialValues[] values = [];

    static long lastVersion;

    static long NextVersion() => ++lastVersion;

    internal IReadOnlyDictionary<string, Vector4> Vectors => vectors;

    internal IReadOnlyDictionary<string, Texture?> Textures => textures;

    public Color Color
    {
        get => GetColor("_Color");
        set => SetColor("_Color", value);
    }

    public Texture? MainTexture
    {
        get => GetTexture("_MainTex");
        set => SetTexture("_MainTex", value);
    }

    public Color GetColor(string name) => vectors.TryGetValue(name, out var v) ? new(v.X, v.Y, v.Z, v.W) : Color.White;

    public void SetColor(string name, Color value) => SetVector(name, value.ToVector());

    public float GetFloat(string name) => vectors.GetValueOrDefault(name).X;

    public void SetFloat(string name, float value) => SetVector(name, new(value, 0, 0, 0));

    public void SetVector(string name, Vector4 value)
    {
        vectors[name] = value;
        Version = NextVersion();
    }

    public Texture? GetTexture(string name) => textures.GetValueOrDefault(name);

    public void SetTexture(string name, Texture? value)
    {
        textures[name] = value;
        Version = NextVersion();
    }

    public Matrix4x4 GetMatrix(string name) => matrices.GetValueOrDefault(name, Matrix4x4.Identity);

    public void SetMatrix(string name, Matrix4x4 value)
    {
        matrices[name] = value;
        Version = NextVersion();
    }

    /// <summary>The tiling (x, y) and offset (z, w) of a texture are stored under its name with the suffix "_ST".</summary>
    public Vector2 GetTextureScale(string name = "_MainTex") => vectors.TryGetValue(PlaceOf(name), out var v) ? new(v.X, v.Y) : Vector2.One;

    public Vector2 GetTextureOffset(string name = "_MainTex") => vectors.TryGetValue(PlaceOf(name), out var v) ? new(v.Z, v.W) : default;

    public void SetTextureScale(Vector2 scale, string name = "_MainTex") =>
        SetVector(PlaceOf(name), new(scale, GetTextureOffset(name).X, GetTextureOffset(name).Y));

    public void SetTextureOffset(Vector2 offset, string name = "_MainTex") =>
        SetVector(PlaceOf(name), new(GetTextureScale(name), offset.X, offset.Y));

    /// <summary>Cached, because some textures move in every frame.</summary>
    static string PlaceOf(string name) => places.GetOrAdd(name, static name => name + "_ST");

    public Material Copy()
    {
        var copy = new Material(Shader) { Name = Name, queue = queue };
        foreach (var (name, value) in vectors)
            copy.vectors.Add(name, value);
        foreach (var (name, value) in textures)
            copy.textures.Add(name, value);
        foreach (var (name, value) in matrices)
            copy.matrices.Add(name, value);
        return copy;
    }

    private protected override void Released() => RenderList.MaterialChanged();

    /// <summary>The values in the order that a program needs.</summary>
    internal MaterialValues ValuesFor(MaterialWish[] wishes)
    {
        foreach (var known in values)
            if (ReferenceEquals(known.Wishes, wishes))
                return known;
        values = [.. values, new(wishes)];
        return values[^1];
    }
}
