namespace Pavuro.Engine;

/// <summary>
/// The registered scenes (a name and a function that declares the objects) and the loaded ones. Loading a scene replaces everything, unless
/// it is loaded additively.
/// </summary>
public static class Scenes
{
    static readonly List<(string Name, Func<IEnumerable<SceneObject>> Build)> known = [];
    static readonly List<Scene> loaded = [new("Empty")];
    static readonly List<(string Name, bool Alone, SceneLoad Load)> waiting = [];
    static readonly Dictionary<string, List<SceneObject>> declared = [];

    /// <summary>The scene that new top-level objects join: the last one that wasn't loaded additively.</summary>
    public static Scene Active => loaded[0];

    public static IReadOnlyList<Scene> Loaded => loaded;

    /// <summary>Scenes are numbered in the order of their registration.</summary>
    public static void Register(string name, Func<IEnumerable<SceneObject>> build)
    {
        known.RemoveAll(scene => scene.Name == name);
        known.Add((name, build));
    }

    /// <summary>Loads a scene at the end of this frame, replacing everything.</summary>
    public static SceneLoad Load(string name) => Request(name, true);

    public static SceneLoad LoadAdditive(string name) => Request(name, false);

    /// <summary>
    /// Declares the objects of a scene in advance, so that the next load only has to activate them. Can run on any thread while no other
    /// thread uses the engine.
    /// </summary>
    public static void Declare(string name) => declared[name] = [.. Build(name)];

    public static void Unload(Scene scene)
    {
        foreach (var root in scene.roots.ToArray())
            root.Remove();
        if (!ReferenceEquals(scene, Active))
            loaded.Remove(scene);
    }

    /// <summary>The first component of a type on an active object in the loaded scenes.</summary>
    public static T? FindFirst<T>() where T : class
    {
        foreach (var scene in loaded)
            foreach (var root in scene.roots)
                if (root.GetBelow<T>() is { } found)
                    return found;
        return null;
    }

    static SceneLoad Request(string name, bool alone)
    {
        if (known.FindIndex(scene => scene.Name == name) < 0)
            throw new ArgumentException($"There is no scene \"{name}\".");
        var load = new SceneLoad();
        waiting.Add((name, alone, load));
        return load;
    }

    internal static void LoadWaiting()
    {
        while (waiting.Count > 0)
        {
            var (name, alone, load) = waiting[0];
            waiting.RemoveAt(0);
            var scene = new Scene(name);
            if (alone)
            {
                foreach (var old in loaded.ToArray())
                    Unload(old);
                loaded.Clear();
                loaded.Add(scene);
                Time.sceneLoadedAt = Time.frameClock;
            }
            else
            {
                loaded.Add(scene);
            }
            load.Scene = scene;
            foreach (var root in declared.Remove(name, out var ready) ? ready : Build(name))
                root.GoLiveIn(scene);
            load.Progress = 1;
        }
    }

    static IEnumerable<SceneObject> Build(string name) => known.Find(other => other.Name == name).Build();

    /// <summary>Immediately unloads everything, at the end of the program and between tests.</summary>
    public static void Clear()
    {
        waiting.Clear();
        declared.Clear();
        foreach (var scene in loaded.ToArray())
            Unload(scene);
        loaded.Clear();
        loaded.Add(new("Empty"));
        Loop.Quitting = false;
    }
}

/// <summary>A set of objects that are loaded and unloaded together.</summary>
public sealed class Scene(string name)
{
    internal readonly List<SceneObject> roots = [];

    public string Name { get; } = name;

    public IReadOnlyList<SceneObject> Roots => roots;
}

/// <summary>The progress of a scene that is being loaded. Its objects are created at the end of the frame.</summary>
public sealed class SceneLoad
{
    public float Progress { get; internal set; }

    public bool IsDone => Progress >= 1;

    public Scene? Scene { get; internal set; }
}
