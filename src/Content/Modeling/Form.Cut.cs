/*
 * Turns a flat outline into a solid board with bevelled edges, and makes star-shaped outlines. Cut
 * first brings the outline into clockwise order, on which Outward, Triangulate and the triangle
 * order depend. It then insets the corners to get a smaller outline for the two flat faces, and
 * joins these to the full outline with three strips per side.
 */
namespace Pavuro.Content;

static partial class Form
{
    /// <summary>
    /// Cuts an outline out of a board, which faces forward and backward. The outline is seen from behind, with x to the right, in either
    /// direction.
    /// </summary>
    public static Part Cut(Color color, float depth, params ReadOnlySpan<Vector2> outline)
    {
        int count = outline.Length;
        var points = outline.ToArray();
        // A positive area means counterclockwise. Only the copy is reversed, not the caller's
        // outline.
        if (Area(points) > 0)
            Array.Reverse(points);
        float edge = depth * 0.22f;
        var inner = new Vector2[count];
        for (int i = 0; i < count; i++)
        {
            // Dividing by half the squared length keeps the inset at one edge width from both
            // sides. At a right angle the squared length is 2, so the point moves by corner *
            // edge; on a straight line it is 4, which halves the doubled normal. The minimum of
            // 0.5 limits the shift at sharp corners to twice the edge.
            var (before, after) = (Outward(points, i - 1), Outward(points, i));
            var corner = before + after;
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
            // The indices count from the face's first vertex, and the front swaps two of them to
            // face the other way: for a square, 0, 1, 2 becomes 4, 6, 5.
            for (int i = 0; i < flat.Count; i += 3)
                triangles.AddRange(side < 0 ? [first + flat[i], first + flat[i + 1], first + flat[i + 2]]
                    : [first + flat[i], first + flat[i + 2], first + flat[i + 1]]);
        }
        for (int i = 0; i < count; i++)
        {
            int next = (i + 1) % count;
            var outward = new Vector3(Outward(points, i), 0);
            Strip(inner[i], inner[next], -half, points[i], points[next], -half + edge, Vector3.Normalize(outward - Vector3.UnitZ));
            Strip(points[i], points[next], -half + edge, points[i], points[next], half - edge, outward);
            Strip(points[i], points[next], half - edge, inner[i], inner[next], half, Vector3.Normalize(outward + Vector3.UnitZ));
        }
        return new(new() { Name = "Cut", Vertices = [.. vertices], Normals = [.. normals], Triangles = [.. triangles] }, color,
            Matrix4x4.Identity);

        void Strip(Vector2 a, Vector2 b, float z, Vector2 c, Vector2 d, float farther, Vector3 normal)
        {
            // Four new vertices per strip keep its normal apart from its neighbours. The points
            // must follow the clockwise outline and z must be less than farther, or the triangles
            // face inward.
            int first = vertices.Count;
            vertices.AddRange([new(a, z), new(b, z), new(c, farther), new(d, farther)]);
            normals.AddRange([normal, normal, normal, normal]);
            triangles.AddRange([first, first + 2, first + 1, first + 1, first + 2, first + 3]);
        }
    }

    /// <summary>An outline with arms of equal length: five make a star, many make a cogwheel.</summary>
    public static Vector2[] Star(int arms, float outer, float inner)
    {
        var outline = new Vector2[arms * 2];
        for (int i = 0; i < outline.Length; i++)
        {
            // Sine for x and cosine for y start at the top and run clockwise; five arms give ten
            // points, 36 degrees apart.
            var (sin, cos) = MathF.SinCos(i * MathF.PI / arms);
            outline[i] = new Vector2(sin, cos) * (i % 2 == 0 ? outer : inner);
        }
        return outline;
    }

    static float Area(ReadOnlySpan<Vector2> points)
    {
        // The sum is twice the signed area: 2 for a counterclockwise unit square, -2 for a
        // clockwise one.
        float sum = 0;
        for (int i = 0; i < points.Length; i++)
            sum += Cross(points[i], points[(i + 1) % points.Length]);
        return sum;
    }

    /// <summary>The normal of the side that starts at a point, for clockwise outlines.</summary>
    static Vector2 Outward(Vector2[] points, int i)
    {
        // Adding the length allows an i of -1, which gives the side from the last point to the
        // first. Neighbouring points must differ, since a side without length has no normal.
        var way = points[(i + 1 + points.Length) % points.Length] - points[(i + points.Length) % points.Length];
        return Vector2.Normalize(new(-way.Y, way.X));
    }

    static float Cross(Vector2 a, Vector2 b) => a.X * b.Y - a.Y * b.X;

    /// <summary>Ear clipping for a clockwise outline.</summary>
    static List<int> Triangulate(Vector2[] points)
    {
        var left = Enumerable.Range(0, points.Length).ToList();
        var triangles = new List<int>();
        // Counts the failed corners since the last ear. After two rounds without one the loop ends
        // and keeps the triangles found so far. A square gives 0, 1, 2 and 2, 3, 0.
        for (int tries = 0, i = 0; left.Count > 2 && tries < left.Count * 2; i++, tries++)
        {
            int before = left[i % left.Count], ear = left[(i + 1) % left.Count], after = left[(i + 2) % left.Count];
            var (a, b, c) = (points[before], points[ear], points[after]);
            // Skips corners that are straight or bend inward, and those whose triangle contains
            // another remaining point.
            if (Cross(b - a, c - b) >= 0
                || left.Any(other => other != before && other != ear && other != after && Inside(points[other], a, b, c)))
                continue;
            triangles.AddRange([before, ear, after]);
            left.Remove(ear);
            // The loop's increment brings this back to 0.
            tries = -1;
        }
        return triangles;

        static bool Inside(Vector2 p, Vector2 a, Vector2 b, Vector2 c) =>
            Cross(b - a, p - a) <= 0 && Cross(c - b, p - b) <= 0 && Cross(a - c, p - c) <= 0;
    }
}
