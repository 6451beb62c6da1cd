using System.Numerics;

namespace Pavuro.Painter;

/// <summary>
/// A flat shape, defined by the signed distance of any point to its edge (negative inside), which keeps edges smooth at all sizes.
/// Coordinates run from 0 to 1, x to the right and y downward.
/// </summary>
/// <param name="Min">Upper left corner of the bounding box.</param>
/// <param name="Max">Lower right corner of the bounding box.</param>
sealed record Shape(Func<Vector2, float> Distance, Vector2 Min, Vector2 Max)
{
    public static Shape operator |(Shape a, Shape b) =>
        new(p => Math.Min(a.Distance(p), b.Distance(p)), Vector2.Min(a.Min, b.Min), Vector2.Max(a.Max, b.Max));

    public static Shape operator &(Shape a, Shape b) =>
        new(p => Math.Max(a.Distance(p), b.Distance(p)), Vector2.Max(a.Min, b.Min), Vector2.Min(a.Max, b.Max));

    public static Shape operator -(Shape a, Shape b) => new(p => Math.Max(a.Distance(p), -b.Distance(p)), a.Min, a.Max);

    /// <summary>Expands the shape by the width on all sides, with rounded corners.</summary>
    public Shape Grow(float width) => new(p => Distance(p) - width, Min - new Vector2(width), Max + new Vector2(width));

    /// <summary>Only the line along the edge.</summary>
    public Shape Outline(float width) =>
        new(p => Math.Abs(Distance(p)) - width / 2, Min - new Vector2(width / 2), Max + new Vector2(width / 2));

    public Shape Move(float x, float y)
    {
        var by = new Vector2(x, y);
        return new(p => Distance(p - by), Min + by, Max + by);
    }

    /// <summary>Rotates clockwise around a point.</summary>
    public Shape Turn(float degrees, float x = 0.5f, float y = 0.5f)
    {
        var center = new Vector2(x, y);
        var back = Matrix3x2.CreateRotation(-degrees * MathF.PI / 180, center);
        var reach = new[] { Min, Max, new(Min.X, Max.Y), new(Max.X, Min.Y) }.Max(corner => Vector2.Distance(corner, center));
        return new(p => Distance(Vector2.Transform(p, back)), center - new Vector2(reach), center + new Vector2(reach));
    }

    public Shape Scale(float factor, float x = 0.5f, float y = 0.5f)
    {
        var center = new Vector2(x, y);
        return new(p => Distance((p - center) / factor + center) * factor,
            (Min - center) * factor + center, (Max - center) * factor + center);
    }

    /// <summary>Mirrors left and right.</summary>
    public Shape Flip() => new(p => Distance(new(1 - p.X, p.Y)), new(1 - Max.X, Min.Y), new(1 - Min.X, Max.Y));

    public Shape Mirrored() => this | Flip();

    /// <summary>Repeats the shape around the center.</summary>
    public Shape Around(int times) =>
        Enumerable.Range(1, times - 1).Aggregate(this, (all, i) => all | Turn(i * 360f / times));

    public static Shape Disc(float x, float y, float radius)
    {
        var center = new Vector2(x, y);
        return new(p => Vector2.Distance(p, center) - radius, center - new Vector2(radius), center + new Vector2(radius));
    }

    public static Shape Oval(float x, float y, float width, float height)
    {
        Vector2 center = new(x, y), half = new(width / 2, height / 2);
        return new(p =>
        {
            var far = ((p - center) / half).Length();
            return (far - 1) * Math.Min(half.X, half.Y);
        }, center - half, center + half);
    }

    /// <summary>A box, by its upper left corner.</summary>
    public static Shape Box(float x, float y, float width, float height, float corner = 0)
    {
        Vector2 half = new(width / 2, height / 2), center = new Vector2(x, y) + half;
        return new(p =>
        {
            var q = Vector2.Abs(p - center) - half + new Vector2(corner);
            return Vector2.Max(q, Vector2.Zero).Length() + Math.Min(Math.Max(q.X, q.Y), 0) - corner;
        }, center - half, center + half);
    }

    /// <summary>A line with round ends through all points, given as x, y, x, y…</summary>
    public static Shape Line(float width, params float[] points)
    {
        var corners = Points(points);
        return new Shape(p =>
        {
            var nearest = float.MaxValue;
            for (var i = 1; i < corners.Length; i++)
                nearest = Math.Min(nearest, ToSegment(p, corners[i - 1], corners[i]));
            return nearest;
        }, corners.Aggregate(Vector2.Min), corners.Aggregate(Vector2.Max)).Grow(width / 2);
    }

    public static Shape Polygon(params float[] points)
    {
        var corners = Points(points);
        return new(p =>
        {
            var nearest = float.MaxValue;
            var inside = false;
            for (int i = 0, j = corners.Length - 1; i < corners.Length; j = i++)
            {
                Vector2 a = corners[i], b = corners[j];
                nearest = Math.Min(nearest, ToSegment(p, a, b));
                if (a.Y > p.Y != b.Y > p.Y && p.X < (b.X - a.X) * (p.Y - a.Y) / (b.Y - a.Y) + a.X)
                    inside = !inside;
            }
            return inside ? -nearest : nearest;
        }, corners.Aggregate(Vector2.Min), corners.Aggregate(Vector2.Max));
    }

    /// <summary>A star with one tip at the top. If the inner radius is close to the outer one, it's a regular polygon.</summary>
    public static Shape Star(float x, float y, int tips, float outer, float inner)
    {
        var points = new float[tips * 4];
        for (var i = 0; i < tips * 2; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.PI / tips);
            var radius = i % 2 == 0 ? outer : inner;
            points[i * 2] = x + sin * radius;
            points[i * 2 + 1] = y - cos * radius;
        }
        return Polygon(points);
    }

    /// <summary>A part of a circle's line, clockwise from one angle to another. 0 is up.</summary>
    public static Shape Arc(float x, float y, float radius, float width, float from, float to)
    {
        var steps = Math.Max(8, (int)((to - from) / 6));
        var points = new float[(steps + 1) * 2];
        for (var i = 0; i <= steps; i++)
        {
            var (sin, cos) = MathF.SinCos(float.Lerp(from, to, i / (float)steps) * MathF.PI / 180);
            points[i * 2] = x + sin * radius;
            points[i * 2 + 1] = y - cos * radius;
        }
        return Line(width, points);
    }

    /// <summary>A brush stroke: thick in the middle, pointed at both ends, and bent to one side.</summary>
    public static Shape Stroke(float x, float y, float length, float width, float degrees, float bend = 0)
    {
        var center = new Vector2(x, y);
        var (sin, cos) = MathF.SinCos(degrees * MathF.PI / 180);
        var reach = new Vector2(length / 2 + width + Math.Abs(bend));
        return new(p =>
        {
            p -= center;
            var along = (p.X * cos + p.Y * sin) / (length / 2);
            var across = p.Y * cos - p.X * sin + bend * (along * along - 0.5f);
            return Math.Abs(across) - width / 2 * (1 - along * along);
        }, center - reach, center + reach);
    }

    static Vector2[] Points(float[] numbers) => [.. numbers.Chunk(2).Select(pair => new Vector2(pair[0], pair[1]))];

    static float ToSegment(Vector2 p, Vector2 a, Vector2 b)
    {
        Vector2 line = b - a, to = p - a;
        var along = Math.Clamp(Vector2.Dot(to, line) / Math.Max(line.LengthSquared(), 1e-12f), 0, 1);
        return Vector2.Distance(to, line * along);
    }
}
