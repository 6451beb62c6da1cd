namespace Pavuro.Content;

/// <summary>
/// Something to be carried: the same model lies in the world and is held in the hand. It points forward, its grip is at the origin.
/// </summary>
/// <param name="Muzzle">Where shots leave it.</param>
sealed record Gear(Mesh Mesh, Vector3 Muzzle)
{
    internal Gear(Vector3 muzzle, params ReadOnlySpan<Part> parts) : this(Toy.Join(parts), muzzle) { }

    /// <summary>Things right before the eyes look larger than they are.</summary>
    internal float ScaleInView { get; init; } = 0.75f;

    /// <summary>Where the hand is then, as seen from the eyes.</summary>
    internal Vector3 PlaceInView { get; init; } = new(0.3f, -0.32f, 0.62f);
}
