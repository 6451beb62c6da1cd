using System.Numerics;

namespace Pavuro.Server;

/// <summary>A movement between two reported positions.</summary>
readonly record struct Movement(Vector3 From, Vector3 To)
{
    /// <summary>The distance between a position and the nearest point that the movement has passed.</summary>
    public float DistanceTo(Vector3 place)
    {
        var change = To - From;
        float part = change == Vector3.Zero ? 0 : Math.Clamp(Vector3.Dot(place - From, change) / change.LengthSquared(), 0, 1);
        return Vector3.Distance(From + part * change, place);
    }
}
