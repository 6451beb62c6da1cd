namespace Pavuro.Client.World;

/// <summary>
/// Lists the parts of a world object's template, so that they don't have to be searched for. Kinds with more parts derive from it.
/// </summary>
public class ObjectTemplate : Component
{
    /// <summary>All renderers of the template.</summary>
    public MeshRenderer[] MeshRenderers { get; set; } = [];

    /// <summary>The collider of the whole object.</summary>
    public Collider? Collider { get; set; }

    /// <summary>The bounds of all renderers, cached after the first request.</summary>
    internal Bounds? LocalBounds { get; set; }
}
