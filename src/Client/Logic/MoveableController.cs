namespace Pavuro.Client.Logic;

/// <summary>What moves by itself in a world, and its clock. Movers register here as they are built; so far no world has any.</summary>
public sealed class MoveableController
{
    /// <summary>From a cube model's id to the mover that carries it.</summary>
    public Dictionary<int, IMover> CubeModelMovableMap { get; } = [];
}
