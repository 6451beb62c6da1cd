namespace Pavuro.Client.World;

/// <summary>What moves by itself in this world and carries who stands on it. Whoever moves such things registers them.</summary>
public sealed class Movers
{
    /// <summary>From a cube model's id to the mover that carries it.</summary>
    public Dictionary<int, IMover> ByCubeModel { get; } = [];

    /// <inheritdoc cref="IMover.GetRide"/>
    public IRide? FindRide(Vector3 feet, int serverMilliseconds, IRide? before)
    {
        foreach (var mover in ByCubeModel.Values)
            if (mover.GetRide(feet, serverMilliseconds, before) is { } ride)
                return ride;
        return null;
    }
}

/// <summary>Something that moves by itself and carries who stands on it.</summary>
public interface IMover
{
    /// <summary>The way of a point that rides on it, in metres, from the last fixed step to this one.</summary>
    Vector3 GetVel(Vector3 point);

    /// <summary>The place on which somebody stood at a moment of the server's time; null for solid ground.</summary>
    /// <param name="before">Where he stood until then: who jumps stays with what he has ridden.</param>
    IRide? GetRide(Vector3 feet, int serverMilliseconds, IRide? before) => null;
}
