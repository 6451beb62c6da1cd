namespace Pavuro.Engine;

/// <summary>A set of objects loaded and unloaded together.</summary>
public sealed class Scene(string name)
{
    internal readonly List<SceneObject> roots = [];

    public string Name { get; } = name;

    public IReadOnlyList<SceneObject> Roots => roots;
}
