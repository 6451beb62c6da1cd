using System.Collections.Concurrent;

namespace Pavuro.Engine;

/// <summary>A named drawing program. Compiled when first drawn with; without a screen it is only a name.</summary>
public sealed class Shader
{
    static readonly ConcurrentDictionary<string, Shader> byName = new();

    Shader(string name) => Name = name;

    public string Name { get; }

    public static Shader Find(string name) => byName.GetOrAdd(name, static name => new(name));
}
