namespace Pavuro.Content;

/// <summary>Something to be carried: the same model lies in the world and is held in the hand. It points forward, its grip is at the origin.</summary>
/// <param name="Muzzle">Where shots leave it.</param>
sealed record Gear(string Name, Mesh Mesh, Vector3 Muzzle)
{
    internal Gear(string name, Vector3 muzzle, params ReadOnlySpan<Part> parts) : this(name, Toy.Join(parts), muzzle) { }
}
