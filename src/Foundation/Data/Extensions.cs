namespace Pavuro.Foundation;

/// <summary>Short ways to an object's data and its parts.</summary>
public static partial class Extensions
{
    public static bool ContainsDataKey(this DataDictionary data, string key) => data.ContainsKey(key);

    public static void SetDataValue<T>(this DataDictionary data, string key, T value) => data[key] = value;

    /// <summary>True when the key was there.</summary>
    public static bool RemoveDataKey(this DataDictionary data, string key) => data.Remove(key);

    /// <summary>
    /// Scales an object so that, with everything on it, its longest side has this length. Its scale before doesn't count.
    /// </summary>
    public static void ScaleBounds(this SceneObject sceneObject, float targetSize)
    {
        var bounds = sceneObject.Transform.GetVisibleBounds();
        if (bounds is null)
            Engine.Log.Info("Failed to find bounds!");
        var size = bounds?.Size ?? Vector3.One;
        sceneObject.Transform.LocalScale = new(targetSize / Vectors.Largest(size));
    }

    /// <summary>The box in the world around all shown meshes of the object and those below; null when there are none.</summary>
    public static Bounds? GetVisibleBounds(this Transform transform)
    {
        Bounds? bounds = transform.Object.Get<MeshRenderer>() is { Enabled: true } renderer ? renderer.Bounds : null;
        foreach (var child in transform.Object.Children)
            bounds = Join(bounds, child.Transform.GetVisibleBounds());
        return bounds;
    }

    /// <inheritdoc cref="GetVisibleBounds(Transform)"/>
    public static Bounds? GetVisibleBounds(this IEnumerable<Transform> transforms)
    {
        Bounds? bounds = null;
        foreach (var transform in transforms)
            bounds = Join(bounds, transform.GetVisibleBounds());
        return bounds;
    }

    /// <summary>The middle of all shown meshes, or the origin.</summary>
    public static Vector3 GetVisibleCenter(this Transform transform) => transform.GetVisibleBounds()?.Center ?? Vector3.Zero;

    /// <inheritdoc cref="GetVisibleCenter(Transform)"/>
    public static Vector3 GetVisibleCenter(this IEnumerable<Transform> transforms) => transforms.GetVisibleBounds()?.Center ?? Vector3.Zero;

    /// <summary>The box in the world around all of them; null when there are none.</summary>
    public static Bounds? GetBounds(this IEnumerable<Renderer> renderers)
    {
        Bounds? bounds = null;
        foreach (var renderer in renderers)
            bounds = Join(bounds, renderer.Bounds);
        return bounds;
    }

    /// <summary>A direct child by its exact name, or else the first below the children.</summary>
    public static Transform? FindChildRecursively(this Transform transform, string name) => transform.Object.Find(name)?.Transform;

    static Bounds? Join(Bounds? a, Bounds? b)
    {
        if (a is not { } joined || b is not { } other)
            return a ?? b;
        joined.Encapsulate(other);
        return joined;
    }
}
