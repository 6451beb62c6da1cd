using System.Collections.Concurrent;

namespace Pavuro.Engine;

/// <summary>
/// A named shader. Compiled when it is first used. Without a screen, it is only a name. <para>The source is GLSL 3.30 for both stages. It
/// is compiled once with VERTEX and once with FRAGMENT defined, after the engine's own declarations (Shaders/Common.glsl: cameras, sun,
/// lights, fog, time, <c>ObjectToWorld()</c>). VARYING declares the values that are passed between the stages.</para>
/// </summary>
public sealed class Shader
{
    static readonly ConcurrentDictionary<string, Shader> byName = new();
    static int lastIndex;

    static Shader() => StandardShaders.Register((name, source, state) => Register(name, source, state));

    Shader(string name)
    {
        Name = name;
        Index = Interlocked.Increment(ref lastIndex);
    }

    public string Name { get; }

    public string? Source { get; private set; }

    public ShaderState State { get; private set; } = ShaderState.Solid;

    /// <summary>Used to group draw calls by shader.</summary>
    internal int Index { get; }

    /// <summary>Incremented with every registration, so that a new source replaces the compiled one.</summary>
    internal int Version { get; private set; }

    /// <summary>The flags in <see cref="ShaderVariant.Everything"/> that make a difference for this shader.</summary>
    internal ShaderVariant Parts { get; private set; }

    /// <summary>Whether it is lit and transparent. Few objects are.</summary>
    internal bool IsGlass => State.Blend != BlendMode.None && (Parts & ShaderVariant.Lights) != 0;

    /// <summary>The version whose errors were already logged.</summary>
    internal int ReportedVersion = -1;

    /// <summary>The compiled variants. Null until they are needed.</summary>
    internal readonly ShaderProgram?[] Programs = new ShaderProgram?[(int)ShaderVariant.Count];

    /// <summary>The shader with this name, which may be registered later.</summary>
    public static Shader Find(string name) => byName.GetOrAdd(name, static name => new(name));

    public static Shader Register(string name, string source, ShaderState? state = null)
    {
        var shader = Find(name);
        shader.Source = source;
        shader.State = state ?? ShaderState.Solid;
        bool isLit = source.Contains("Light(") && (source.Contains("#define LIT\n") || !source.Contains("#ifdef LIT"));
        shader.Parts = (isLit ? ShaderVariant.Lights | ShaderVariant.FewLights | ShaderVariant.Shadows : 0)
            | (source.Contains("SunReaches(") ? ShaderVariant.Shadows : 0)
            | (source.Contains("Fogged(") || source.Contains("InWater(") ? ShaderVariant.Water : 0)
            | (source.Contains("RARE") ? ShaderVariant.Rare : 0);
        shader.Version++;
        return shader;
    }

    public override string ToString() => Name;
}
