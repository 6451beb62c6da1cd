using System.Collections.Concurrent;

namespace Pavuro.Engine;

/// <summary>
/// A named drawing program. Compiled when first drawn with; without a screen it is only a name.
/// <para>The source is GLSL 3.30 for both stages: compiled once with VERTEX and once with FRAGMENT defined, behind the engine's own
/// declarations (Shaders/Common.glsl: cameras, sun, lights, fog, time, <c>ObjectToWorld()</c>). VARYING declares what passes between them.</para>
/// </summary>
public sealed class Shader
{
    static readonly ConcurrentDictionary<string, Shader> byName = new();

    Shader(string name) => Name = name;

    public string Name { get; }

    public string? Source { get; private set; }

    public ShaderState State { get; private set; } = ShaderState.Solid;

    /// <summary>Grows with every registration, so that a new source replaces the compiled one.</summary>
    internal int Version { get; private set; }

    /// <summary>The compiled program, once the drawing side made it.</summary>
    internal ShaderProgram? Program;

    /// <summary>The shader of that name, which may be registered later.</summary>
    public static Shader Find(string name) => byName.GetOrAdd(name, static name => new(name));

    public static Shader Register(string name, string source, ShaderState? state = null)
    {
        var shader = Find(name);
        shader.Source = source;
        shader.State = state ?? ShaderState.Solid;
        shader.Version++;
        return shader;
    }

    public override string ToString() => Name;
}
