using Pavuro.Client.World;

namespace Pavuro.Client.Logic;

/// <summary>A place on a mover, wherever that goes.</summary>
/// <param name="Place">In the space of the mover's cube model.</param>
public sealed record Ride(QBMovable Mover, Vector3 Place) : IRide
{
    public Vector3 Position => Mover.SeenAt(Place);
}
