using System.Numerics;

namespace Pavuro.Engine;

/// <summary>Functions for infinite planes.</summary>
public static class Planes
{
    public static Plane Through(Vector3 point, Vector3 normal)
    {
        normal = Vector3.Normalize(normal);
        return new(normal, -Vector3.Dot(normal, point));
    }

    /// <summary>Positive on the side that the normal points to.</summary>
    public static float DistanceTo(this Plane plane, Vector3 point) => Plane.DotCoordinate(plane, point);

    public static bool IsInFront(this Plane plane, Vector3 point) => plane.DistanceTo(point) > 0;

    /// <summary>
    /// Intersects a ray with the plane, from either side. If the plane is behind the ray's origin, returns false and a negative distance.
    /// If they are parallel, returns false and 0.
    /// </summary>
    public static bool RayCast(this Plane plane, Ray ray, out float distance)
    {
        float approach = Vector3.Dot(plane.Normal, ray.Direction), height = plane.DistanceTo(ray.Origin);
        distance = MathF.Abs(approach) < 1e-7f ? 0 : -height / approach;
        return distance > 0;
    }
}
