namespace Pavuro.Client.World;

/// <summary>All objects of this world that move by themselves and carry players. The features that move them register them here.</summary>
public sealed class Movers
{
    /// <summary>Maps the id of a cube model to the mover that carries it.</summary>
    public Dictionary<int, IMover> ByCubeModel { get; } = [];

    /// <inheritdoc cref="IMover.GetRide"/>
    public IMovingAnchor? FindRide(Vector3 feet, int serverMilliseconds, IMovingAnchor? before)
    {
        foreach (var mover in ByCubeModel.Values)
            if (mover.GetRide(feet, serverMilliseconds, before) is { } ride)
                return ride;
        return null;
    }
}

/// <summary>An object that moves by itself and carries players who stand on it.</summary>
public interface IMover
{
    /// <summary>The movement of a point on the object since the last fixed step, in meters.</summary>
    Vector3 GetVel(Vector3 point);

    /// <summary>The position on this object where a player stood at a given server time; null for solid ground.</summary>
    /// <param name="before">The previous anchor. Players who jump keep it.</param>
    IMovingAnchor? GetRide(Vector3 feet, int serverMilliseconds, IMovingAnchor? before) => null;
}
