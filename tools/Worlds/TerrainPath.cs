using System.Numerics;

namespace Pavuro.Worlds;

/// <summary>A smooth line through positions with heights: a path, a stream or a slide.</summary>
sealed class TerrainPath
{
    const int StepsBetween = 12;

    readonly List<Vector3> points = [];

    /// <summary>Goes through the given positions. y is the height.</summary>
    public TerrainPath(params Vector3[] places)
    {
        for (int i = 0; i < places.Length - 1; i++)
        {
            Vector3 before = places[Math.Max(i - 1, 0)], from = places[i], to = places[i + 1],
                after = places[Math.Min(i + 2, places.Length - 1)];
            for (int step = 0; step < StepsBetween; step++)
                points.Add(Between(before, from, to, after, (float)step / StepsBetween));
        }
        points.Add(places[^1]);
    }

    /// <summary>Returns the distance to the line, and its height at the nearest point.</summary>
    public (float Distance, float Height) Nearest(Vector2 place)
    {
        var nearest = (Distance: float.MaxValue, Height: 0f);
        for (int i = 0; i < points.Count - 1; i++)
        {
            Vector2 from = new(points[i].X, points[i].Z), way = new Vector2(points[i + 1].X, points[i + 1].Z) - from;
            float part = Math.Clamp(Vector2.Dot(place - from, way) / way.LengthSquared(), 0, 1);
            float distance = Vector2.Distance(place, from + way * part);
            if (distance < nearest.Distance)
                nearest = (distance, float.Lerp(points[i].Y, points[i + 1].Y, part));
        }
        return nearest;
    }

    public float DistanceTo(Vector2 place) => Nearest(place).Distance;

    // A Catmull-Rom spline, which goes through all positions.
    static Vector3 Between(Vector3 before, Vector3 from, Vector3 to, Vector3 after, float t) =>
        0.5f * (2 * from + (to - before) * t + (2 * before - 5 * from + 4 * to - after) * (t * t)
            + (3 * from - before - 3 * to + after) * (t * t * t));
}
