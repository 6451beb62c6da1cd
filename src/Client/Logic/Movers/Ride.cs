namespace Pavuro.Client.Logic;

/// <summary>A place on a mover, wherever that goes.</summary>
/// <param name="Place">In the space of the mover's cube model.</param>
public readonly record struct Ride(QBMovable Mover, Vector3 Place)
{
    /// <summary>Where that is seen in this frame.</summary>
    public Vector3 Position => Mover.SeenAt(Place);
}
