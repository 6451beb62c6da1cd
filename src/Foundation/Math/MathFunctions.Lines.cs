namespace Pavuro.Foundation;

public static partial class MathFunctions
{
    /// <summary>How far a point lies in front of a plane through another point; the plane's own distance doesn't count.</summary>
    public static double SignedDistanceTo(in Plane plane, in Vector3 origin, in Vector3 point) =>
        SignedDistanceTo(plane.Normal, origin, point);

    public static double SignedDistanceTo(in Vector3 normal, in Vector3 origin, in Vector3 point) =>
        Vector3.Dot(normal, point) - Vector3.Dot(normal, origin);

    public static bool DistancePointLine(Vector3 point, Vector3 start, Vector3 end, ref float distance) =>
        DistancePointLine(point, start, end, ref distance, out _);

    /// <summary>
    /// From a point to the nearest one of a segment. False, with the distance untouched, when the foot of the perpendicular lies
    /// beyond an end.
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
    /// From a point to the endless line through two others; <paramref name="u"/> runs from 0 at the start to 1 at the end.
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
    /// Whether a segment meets a triangle. The point of its line in the triangle's plane is written in any case but a parallel one.
    /// </summary>
    public static bool LineFacet(Vector3 p1, Vector3 p2, Vector3 pa, Vector3 pb, Vector3 pc, ref Vector3 p) =>
        MeetsFacet(p1, p2, pa, pb, pc, GetNormal(pa, pb, pc), ref p);

    /// <summary>The same for triangles that face the line alone.</summary>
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
        // Seen from inside the corners stand all around: the angles between them make a full circle. A corner itself sees only two.
        Vector3 a = Vectors.Normalize(pa - p), b = Vectors.Normalize(pb - p), c = Vectors.Normalize(pc - p);
        return a == default || b == default || c == default || MathF.Abs(Angle(a, b) + Angle(b, c) + Angle(c, a) - 360) <= 0.1f;

        // Rounding makes the product of equal directions a little more than 1.
        static float Angle(Vector3 a, Vector3 b) => MathF.Acos(Math.Clamp(Vector3.Dot(a, b), -1, 1)) * ToDegrees;
    }
}
