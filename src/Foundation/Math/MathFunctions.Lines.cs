namespace Pavuro.Foundation;

public static partial class MathFunctions
{
    /// <summary>
    /// The signed distance of a point from the plane through <paramref name="origin"/>. The plane's own distance is ignored.
    /// </summary>
    public static double SignedDistanceTo(in Plane plane, in Vector3 origin, in Vector3 point) =>
        SignedDistanceTo(plane.Normal, origin, point);

    public static double SignedDistanceTo(in Vector3 normal, in Vector3 origin, in Vector3 point) =>
        Vector3.Dot(normal, point) - Vector3.Dot(normal, origin);

    public static bool DistancePointLine(Vector3 point, Vector3 start, Vector3 end, ref float distance) =>
        DistancePointLine(point, start, end, ref distance, out _);

    /// <summary>
    /// The distance from a point to the nearest point of a segment. Returns false and leaves the distance unchanged if the foot of the
    /// perpendicular is beyond an end.
    /// </summary>
    public static bool DistancePointLine(Vector3 point, Vector3 start, Vector3 end, ref float distance, out Vector3 intersection)
    {
        DistancePointLine(point, start, end, out float measured, out intersection, out float u);
        if (u < 0 || u > 1)
        {
            intersection = default;
            return false;
        }
        distance = measured;
        return true;
    }

    /// <summary>
    /// The distance from a point to the infinite line through two others. <paramref name="u"/> is 0 at the start and 1 at the end.
    /// </summary>
    public static void DistancePointLine(Vector3 point, Vector3 start, Vector3 end, out float distance,
        out Vector3 intersection, out float u)
    {
        var way = end - start;
        u = Vector3.Dot(point - start, way) / way.LengthSquared();
        intersection = start + u * way;
        distance = Vector3.Distance(point, intersection);
    }

    public static Vector3 GetNormal(Vector3 pa, Vector3 pb, Vector3 pc) => Vectors.Normalize(Vector3.Cross(pb - pa, pc - pa));

    /// <summary>
    /// Whether a segment intersects a triangle. Unless they are parallel, <paramref name="p"/> is set to the intersection of the segment's
    /// line with the triangle's plane, even if it is outside the triangle.
    /// </summary>
    public static bool LineFacet(Vector3 p1, Vector3 p2, Vector3 pa, Vector3 pb, Vector3 pc, ref Vector3 p) =>
        MeetsFacet(p1, p2, pa, pb, pc, GetNormal(pa, pb, pc), ref p);

    /// <summary>Like <see cref="LineFacet"/>, but ignores triangles that face away from the line.</summary>
    public static bool LineFacetCollision(
        Vector3 p1, Vector3 p2, Vector3 pa, Vector3 pb, Vector3 pc, Vector3 lineDir, ref Vector3 p, ref Vector3 n)
    {
        n = GetNormal(pa, pb, pc);
        return Vector3.Dot(n, lineDir) <= 0 && MeetsFacet(p1, p2, pa, pb, pc, n, ref p);
    }

    static bool MeetsFacet(Vector3 p1, Vector3 p2, Vector3 pa, Vector3 pb, Vector3 pc, Vector3 n, ref Vector3 p)
    {
        float approach = Vector3.Dot(n, p2 - p1);
        if (MathF.Abs(approach) < float.Epsilon)
            return false;
        float mu = -(Vector3.Dot(n, p1) - Vector3.Dot(n, pa)) / approach;
        p = p1 + mu * (p2 - p1);
        if (mu < 0 || mu > 1)
            return false;
        // Seen from a point inside the triangle, the angles between the corners add up to a full circle. At a corner itself, one direction
        // is undefined.
        Vector3 a = Vectors.Normalize(pa - p), b = Vectors.Normalize(pb - p), c = Vectors.Normalize(pc - p);
        return a == default || b == default || c == default || MathF.Abs(Angle(a, b) + Angle(b, c) + Angle(c, a) - 360) <= 0.1f;

        // Rounding can make the dot product of equal directions slightly larger than 1.
        static float Angle(Vector3 a, Vector3 b) => MathF.Acos(Math.Clamp(Vector3.Dot(a, b), -1, 1)) * ToDegrees;
    }
}
