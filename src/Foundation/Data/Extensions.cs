namespace Pavuro.Foundation;

/// <summary>Shortcuts for the data of objects and for their parts.</summary>
public static partial class Extensions
{
    public static bool ContainsDataKey(this DataDictionary data, string key) => data.ContainsKey(key);

    public static void SetDataValue<T>(this DataDictionary data, string key, T value) => data[key] = value;

    /// <summary>Returns whether the key existed.</summary>
    public static bool RemoveDataKey(this DataDictionary data, string key) => data.Remove(key);

    /// <summary>
    /// Scales an object so that its longest side, including its children, has the given length. Its previous scale doesn't matter.
    /// </summary>
    public static void ScaleBounds(this SceneObject sceneObject, float targetSize)
    {
        var bounds = sceneObject.Transform.GetVisibleBounds();
        if (bounds is null)
            Engine.Log.Info("Failed to find bounds!");
        var size = bounds?.Size ?? Vector3.One;
        sceneObject.Transform.LocalScale = new(targetSize / Vectors.MaxComponent(size));
    }

    /// <summary>The world-space box around all visible meshes of the object and its descendants. Null if there are none.</summary>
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

    /// <summary>The center of all visible meshes, or the origin if there are none.</summary>
    public static Vector3 GetVisibleCenter(this Transform transform) => transform.GetVisibleBounds()?.Center ?? Vector3.Zero;

    /// <inheritdoc cref="GetVisibleCenter(Transform)"/>
    public static Vector3 GetVisibleCenter(this IEnumerable<Transform> transforms) => transforms.GetVisibleBounds()?.Center ?? Vector3.Zero;

    /// <summary>The world-space box around all renderers. Null if there are none.</summary>
    public static Bounds? GetBounds(this IEnumerable<Renderer> renderers)
    {
        Bounds? bounds = null;
        foreach (var renderer in renderers)
            bounds = Join(bounds, renderer.Bounds);
        return bounds;
    }

    /// <summary>Returns the direct child with this exact name, or else the first deeper descendant.</summary>
    public static Transform? FindChildRecursively(this Transform transform, string name) => transform.Object.Find(name)?.Transform;

    static Bounds? Join(Bounds? a, Bounds? b)
    {
        if (a is not { } joined || b is not { } other)
            return a ?? b;
        joined.Encapsulate(other);
        return joined;
    }
}
