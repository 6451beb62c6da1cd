namespace Pavuro.Content;

/// <summary>
/// An item that players carry. The same model is used in the world and in the hand. It points forward, and its grip is at the origin.
/// </summary>
/// <param name="Muzzle">The point where shots leave it.</param>
sealed record Gear(Mesh Mesh, Vector3 Muzzle)
{
    internal Gear(Vector3 muzzle, params ReadOnlySpan<Part> parts) : this(MeshBuilder.Join(parts), muzzle) { }

    /// <summary>The scale in the first-person view, where items look larger than they are.</summary>
    internal float ScaleInView { get; init; } = 0.75f;

    /// <summary>The position of the hand in the first-person view, relative to the eyes.</summary>
    internal Vector3 PlaceInView { get; init; } = new(0.3f, -0.32f, 0.62f);
}
