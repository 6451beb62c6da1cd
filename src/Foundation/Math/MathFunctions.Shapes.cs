namespace Pavuro.Foundation;

public static partial class MathFunctions
{
    public enum IntersectResult
    {
        PARALLEL,
        COINCIDENT,
        NOT_INTERESECTING,
        INTERESECTING,
    }

    /// <summary>
    /// Whether two segments intersect, or are collinear and overlap. In the latter case, the intersection point isn't changed.
    /// </summary>
    public static bool DoLinesIntersect(Vector2 p0, Vector2 p1, Vector2 p2, Vector2 p3, ref Vector2 ptIntersection)
    {
        const double Collinear = 0.01;
        var (numA, numB, denom) = Crossing(p0, p1, p2, p3);
        if (Math.Abs((double)numA) < Collinear && Math.Abs((double)numB) < Collinear)
            return IsCoincidentalLineSegmentsOverlapping(p0, p1, p2, p3);
        if (denom == 0)
            return false;
        double s = numA / (double)denom, t = numB / (double)denom;
        if (s < 0 || s > 1 || t < 0 || t > 1)
            return false;
        ptIntersection = new((float)(p0.X + t * (p1.X - p0.X)), (float)(p0.Y + t * (p1.Y - p0.Y)));
        return true;
    }

    /// <summary>For collinear segments: they overlap if they are longer together than the range that they cover.</summary>
    public static bool IsCoincidentalLineSegmentsOverlapping(Vector2 p0, Vector2 p1, Vector2 p2, Vector2 p3)
    {
        float covered = MathF.Max(
            MathF.Max(Vector2.Distance(p0, p2), Vector2.Distance(p0, p3)),
            MathF.Max(Vector2.Distance(p1, p2), Vector2.Distance(p1, p3)));
        return Vector2.Distance(p0, p1) + Vector2.Distance(p2, p3) > covered;
    }

    public static IntersectResult Intersect(Vector2 p0, Vector2 p1, Vector2 p2, Vector2 p3, ref Vector2 ptIntersection)
    {
        var (numA, numB, denom) = Crossing(p0, p1, p2, p3);
        if (denom == 0)
            return numA == 0 && numB == 0 ? IntersectResult.COINCIDENT : IntersectResult.PARALLEL;
        float s = numA / denom, t = numB / denom;
        if (s < 0 || s > 1 || t < 0 || t > 1)
            return IntersectResult.NOT_INTERESECTING;
        ptIntersection = p0 + t * (p1 - p0);
        return IntersectResult.INTERESECTING;
    }

    /// <summary>Whether the point is inside the shape: a horizontal ray from it crosses the outline an odd number of times.</summary>
    public static bool IsPointInShape(IReadOnlyList<Vector2> points, Vector2 point)
    {
        bool inside = false;
        for (int i = 0, j = points.Count - 1; i < points.Count; j = i++)
        {
            Vector2 a = points[i], b = points[j];
            if (a.Y <= point.Y != b.Y <= point.Y && point.X < (b.X - a.X) * (point.Y - a.Y) / (b.Y - a.Y) + a.X)
                inside = !inside;
        }
        return inside;
    }

    /// <summary>
    /// The index of the first edge that a segment intersects, or -1. Intersections at the last point are ignored, because a line that is
    /// being drawn continues there.
    /// </summary>
    public static int IsLineSegmentIntersectingShape(Vector2 p0, Vector2 p1, IReadOnlyList<Vector2> points, bool isOpen)
    {
        var unset = new Vector2(-1);
        var crossing = unset;
        for (int i = 0; i < points.Count - (isOpen ? 1 : 0); i++)
        {
            if (DoLinesIntersect(p0, p1, points[i], points[(i + 1) % points.Count], ref crossing)
                && (crossing == unset || Vector2.DistanceSquared(crossing, points[^1]) > 0.01f))
                return i;
        }
        return -1;
    }

    public static List<Vector2> FlipPolygon(IReadOnlyList<Vector2> points) => [.. points.Reverse()];

    static (float NumA, float NumB, float Denom) Crossing(Vector2 p0, Vector2 p1, Vector2 p2, Vector2 p3) => (
        (p1.X - p0.X) * (p0.Y - p2.Y) - (p1.Y - p0.Y) * (p0.X - p2.X),
        (p0.Y - p2.Y) * (p3.X - p2.X) - (p0.X - p2.X) * (p3.Y - p2.Y),
        (p1.X - p0.X) * (p3.Y - p2.Y) - (p1.Y - p0.Y) * (p3.X - p2.X));
}
