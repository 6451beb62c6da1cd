namespace Pavuro.Client.World;

/// <summary>
/// On the template of a world object: its parts, so that nobody has to search for them. Kinds with parts of their own derive from it.
/// </summary>
public class ObjectTemplate : Component
{
    /// <summary>Everything that the template draws.</summary>
    public MeshRenderer[] MeshRenderers { get; set; } = [];

    /// <summary>The collider of the whole.</summary>
    public Collider? Collider { get; set; }

    /// <summary>Around all that the template draws, once somebody has asked for it.</summary>
    internal Bounds? LocalBounds { get; set; }
}
