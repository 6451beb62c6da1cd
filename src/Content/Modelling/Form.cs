/*
 * Builds parts of one color in three ways: from meshes of Shapes, by turning a profile about the
 * upright axis, and by cutting an outline out of a board. Tube and Ring only prepare profiles for
 * Turned, and Star makes outlines that fit Cut. Cut first makes the outline clockwise, since
 * Outward and Triangulate rely on that direction, then insets it for beveled rims, fills both
 * faces and joins them with strips. Turned and Cut order the corners of triangles so that their
 * cross product points outward, which new triangles must match.
 */
namespace Pavuro.Content;

/// <summary>The shapes that toys are made of. All have soft edges, stand around the origin, and are made of few triangles.</summary>
static class Form
{
    public static Part Box(Color color, float width, float height, float depth, float edge = -1)
    {
        float smallest = MathF.Min(width, MathF.Min(height, depth));
        return new(Shapes.SoftBox(new(width, height, depth), edge < 0 ? MathF.Min(smallest * 0.2f, 0.08f) : edge), color, Matrix4x4.Identity);
    }

    /// <summary>
    /// Radius 0.05 uses bead, 0.1 smallBall and 0.25 ball. The scale is the diameter, so the meshes
    /// have to be one unit wide.
    /// </summary>
    public static Part Ball(Color color, float radius) => new(radius < 0.1f ? bead : radius < 0.25f ? smallBall : ball, color, Matrix4x4.CreateScale(radius * 2));

    static readonly Mesh bead = Shapes.Sphere(7, 4), smallBall = Shapes.Sphere(10, 6), ball = Shapes.Sphere(16, 10);

    /// <summary>A cylinder, upright. Another radius at the top makes it a cone.</summary>
    public static Part Tube(Color color, float radius, float height, float top = -1)
    {
        top = top < 0 ? radius : top;
        float edge = MathF.Min(MathF.Min(radius, height) * 0.25f, 0.06f), half = height / 2;
        return top < edge * 1.5f
            ? Turned(color, new(0, half), new(radius, -half + edge), new(radius - edge, -half), new(0, -half))
            : Turned(color, new(0, half), new(top - edge, half), new(top, half - edge), new(radius, -half + edge), new(radius - edge, -half), new(0, -half));
    }

    /// <summary>Turns a profile of radius and height, from the top down, about the upright axis.</summary>
    public static Part Turned(Color color, params ReadOnlySpan<Vector2> profile)
    {
        float widest = 0;
        foreach (var point in profile)
            widest = MathF.Max(widest, point.X);
        int around = widest < 0.12f ? 8 : widest < 0.4f ? 12 : 18;
        var (vertices, normals, triangles) = (new List<Vector3>(), new List<Vector3>(), new List<int>());
        for (int i = 0; i + 1 < profile.Length; i++)
        {
            var slope = Slope(profile, i);
            var (above, below) = (Blend(slope, i > 0 ? Slope(profile, i - 1) : slope), Blend(slope, i + 2 < profile.Length ? Slope(profile, i + 1) : slope));
            int first = vertices.Count;
            // Runs one step past the last side, so the closing column has its own vertices: 12
            // sides take 13 columns and 26 vertices, and a + 3 stays within the band.
            for (int step = 0; step <= around; step++)
            {
                var (sin, cos) = MathF.SinCos(step * MathF.Tau / around);
                Add(profile[i], above);
                Add(profile[i + 1], below);

                void Add(Vector2 point, Vector2 normal)
                {
                    vertices.Add(new(sin * point.X, point.Y, cos * point.X));
                    normals.Add(new(sin * normal.X, normal.Y, cos * normal.X));
                }
            }
            for (int step = 0; step < around; step++)
            {
                int a = first + step * 2;
                if (profile[i + 1].X > 0)
                    triangles.AddRange([a, a + 1, a + 3]);
                if (profile[i].X > 0)
                    triangles.AddRange([a, a + 3, a + 2]);
            }
        }
        return new(new() { Name = "Turned", Vertices = [.. vertices], Normals = [.. normals], Triangles = [.. triangles] }, color, Matrix4x4.Identity);

        static Vector2 Slope(ReadOnlySpan<Vector2> profile, int i)
        {
            var way = profile[i + 1] - profile[i];
            // A quarter turn from the profile's direction: straight down (0, -1) gives (1, 0),
            // away from the axis. Two equal neighboring points would give NaN.
            return Vector2.Normalize(new(-way.Y, way.X));
        }

        // Gentle bends are round, sharp ones are edges.
        static Vector2 Blend(Vector2 own, Vector2 other) => Vector2.Dot(own, other) > 0.6f ? Vector2.Normalize(own + other) : own;
    }

    /// <summary>Lies flat.</summary>
    public static Part Ring(Color color, float radius, float thickness)
    {
        const int corners = 6;
        Span<Vector2> profile = stackalloc Vector2[corners + 1];
        for (int i = 0; i <= corners; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / corners);
            profile[i] = new(radius + cos * thickness, -sin * thickness);
        }
        return Turned(color, profile);
    }

    /// <summary>Cuts an outline (seen from behind, x to the right, in either direction) out of a board; it faces forward and backward.</summary>
    public static Part Cut(Color color, float depth, params ReadOnlySpan<Vector2> outline)
    {
        int count = outline.Length;
        var points = outline.ToArray();
        // A positive sum means counterclockwise. Only the copy is reversed, so the caller's
        // outline stays as it is.
        if (Area(points) > 0)
            Array.Reverse(points);
        float edge = depth * 0.22f;
        var inner = new Vector2[count];
        for (int i = 0; i < count; i++)
        {
            var (before, after) = (Outward(points, i - 1), Outward(points, i));
            var corner = before + after;
            // Moves the corner inward by edge from both its sides, as half the squared length
            // equals 1 plus the cosine between the normals. At a right angle the divisor is 1. The
            // minimum of 0.5 keeps sharp tips from moving further than twice the edge.
            inner[i] = points[i] - corner * (edge / MathF.Max(0.5f, corner.LengthSquared() / 2));
        }
        var (vertices, normals, triangles) = (new List<Vector3>(), new List<Vector3>(), new List<int>());
        float half = depth / 2;
        var flat = Triangulate(inner);
        for (int side = -1; side <= 1; side += 2)
        {
            int first = vertices.Count;
            foreach (var point in inner)
            {
                vertices.Add(new(point, side * half));
                normals.Add(Vector3.UnitZ * side);
            }
            // The faces look in opposite directions, so the one at positive z swaps two corners of
            // each triangle.
            for (int i = 0; i < flat.Count; i += 3)
                triangles.AddRange(side < 0 ? [first + flat[i], first + flat[i + 1], first + flat[i + 2]] : [first + flat[i], first + flat[i + 2], first + flat[i + 1]]);
        }
        for (int i = 0; i < count; i++)
        {
            int next = (i + 1) % count;
            var outward = new Vector3(Outward(points, i), 0);
            // Bevel, wall, bevel: with a depth of 0.1, edge is 0.022 and the wall 0.056 wide. The
            // bevels slant by 45 degrees, hence the equal weight of outward and z in their
            // normals.
            Strip(inner[i], inner[next], -half, points[i], points[next], -half + edge, Vector3.Normalize(outward - Vector3.UnitZ));
            Strip(points[i], points[next], -half + edge, points[i], points[next], half - edge, outward);
            Strip(points[i], points[next], half - edge, inner[i], inner[next], half, Vector3.Normalize(outward + Vector3.UnitZ));
        }
        return new(new() { Name = "Cut", Vertices = [.. vertices], Normals = [.. normals], Triangles = [.. triangles] }, color, Matrix4x4.Identity);

        // Needs farther above z, and a to b in the outline's direction, or the strip faces inward.
        // Its four vertices aren't shared, so each strip is shaded flat.
        void Strip(Vector2 a, Vector2 b, float z, Vector2 c, Vector2 d, float farther, Vector3 normal)
        {
            int first = vertices.Count;
            vertices.AddRange([new(a, z), new(b, z), new(c, farther), new(d, farther)]);
            normals.AddRange([normal, normal, normal, normal]);
            triangles.AddRange([first, first + 2, first + 1, first + 1, first + 2, first + 3]);
        }
    }

    /// <summary>An outline with equal arms: many make a wheel with cogs, five a star.</summary>
    public static Vector2[] Star(int arms, float outer, float inner)
    {
        // Starts with a tip at the top and goes clockwise, with tips at even indices. Five arms
        // give ten points, 36 degrees apart.
        var outline = new Vector2[arms * 2];
        for (int i = 0; i < outline.Length; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.PI / arms);
            outline[i] = new Vector2(sin, cos) * (i % 2 == 0 ? outer : inner);
        }
        return outline;
    }

    /// <summary>
    /// Twice the signed area, of which Cut needs only the sign: the square (0, 0), (1, 0), (1, 1),
    /// (0, 1) gives 2.
    /// </summary>
    static float Area(ReadOnlySpan<Vector2> points)
    {
        float sum = 0;
        for (int i = 0; i < points.Length; i++)
            sum += Cross(points[i], points[(i + 1) % points.Length]);
        return sum;
    }

    /// <summary>Of the side that begins at a point, for clockwise outlines.</summary>
    static Vector2 Outward(Vector2[] points, int i)
    {
        // Adding the length before the remainder allows i = -1, the side that ends at the first
        // point.
        var way = points[(i + 1 + points.Length) % points.Length] - points[(i + points.Length) % points.Length];
        return Vector2.Normalize(new(-way.Y, way.X));
    }

    static float Cross(Vector2 a, Vector2 b) => a.X * b.Y - a.Y * b.X;

    /// <summary>Cuts off one ear of a clockwise outline after the other.</summary>
    static List<int> Triangulate(Vector2[] points)
    {
        var left = Enumerable.Range(0, points.Length).ToList();
        var triangles = new List<int>();
        // Gives up after two rounds without an ear, so an outline that crosses itself may lose
        // triangles but can't loop forever. Cutting an ear sets tries to -1, which the loop raises
        // to 0.
        for (int tries = 0, i = 0; left.Count > 2 && tries < left.Count * 2; i++, tries++)
        {
            int before = left[i % left.Count], ear = left[(i + 1) % left.Count], after = left[(i + 2) % left.Count];
            var (a, b, c) = (points[before], points[ear], points[after]);
            // In a clockwise outline, a cross product of zero or more means a straight or inward
            // corner. Another remaining point in or on the triangle also rules the ear out.
            if (Cross(b - a, c - b) >= 0 || left.Any(other => other != before && other != ear && other != after && Inside(points[other], a, b, c)))
                continue;
            triangles.AddRange([before, ear, after]);
            left.Remove(ear);
            tries = -1;
        }
        return triangles;

        static bool Inside(Vector2 p, Vector2 a, Vector2 b, Vector2 c) => Cross(b - a, p - a) <= 0 && Cross(c - b, p - b) <= 0 && Cross(a - c, p - c) <= 0;
    }
}
