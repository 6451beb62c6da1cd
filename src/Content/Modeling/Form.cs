/*
 * Makes the single-colored parts that MeshBuilder joins into models. Box and Ball wrap meshes from
 * Shapes, while Tube and Ring only compute a profile and let Turned spin it into a mesh; Disc is a
 * Tube laid on its side. Box and Turned return an identity place, so callers move the result with
 * the methods of Part. A profile must run from top to bottom, because Turned derives the outside
 * from its direction.
 */
namespace Pavuro.Content;

/// <summary>The basic shapes of models. All have soft edges, are centered on the origin, and have few triangles.</summary>
static partial class Form
{
    public static Part Box(Color color, float width, float height, float depth, float edge = -1)
    {
        // A negative edge means a fifth of the shortest side, at most 0.08: a shortest side of 0.3
        // gives 0.06, and 0.4 or more gives 0.08.
        float smallest = MathF.Min(width, MathF.Min(height, depth));
        return new(Shapes.SoftBox(new(width, height, depth), edge < 0 ? MathF.Min(smallest * 0.2f, 0.08f) : edge), color,
            Matrix4x4.Identity);
    }

    public static Part Ball(Color color, float radius) =>
        new(radius < 0.1f ? bead : radius < 0.25f ? smallBall : ball, color, Matrix4x4.CreateScale(radius * 2));

    static readonly Mesh bead = Shapes.Sphere(7, 4), smallBall = Shapes.Sphere(10, 6), ball = Shapes.Sphere(16, 10);

    /// <summary>An upright cylinder. A different radius at the top makes it a cone.</summary>
    public static Part Tube(Color color, float radius, float height, float top = -1)
    {
        top = top < 0 ? radius : top;
        float edge = MathF.Min(MathF.Min(radius, height) * 0.25f, 0.06f), half = height / 2;
        // With radius 0.5 and height 1, edge is 0.06, so a top below 0.09 becomes a plain point. A
        // rim there would have no room, as top - edge could even be negative.
        return top < edge * 1.5f
            ? Turned(color, new(0, half), new(radius, -half + edge), new(radius - edge, -half), new(0, -half))
            : Turned(color, new(0, half), new(top - edge, half), new(top, half - edge), new(radius, -half + edge),
                new(radius - edge, -half), new(0, -half));
    }

    /// <summary>Rotates a profile of radius and height, from top to bottom, around the vertical axis.</summary>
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
            var (above, below) = (Blend(slope, i > 0 ? Slope(profile, i - 1) : slope),
                Blend(slope, i + 2 < profile.Length ? Slope(profile, i + 1) : slope));
            // Each band between two points gets its own vertices, so that a sharp bend can have a
            // different normal on either side.
            int first = vertices.Count;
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
                // Where a band touches the axis its radius is zero, and one triangle of each pair
                // would have no area.
                if (profile[i + 1].X > 0)
                    triangles.AddRange([a, a + 1, a + 3]);
                if (profile[i].X > 0)
                    triangles.AddRange([a, a + 3, a + 2]);
            }
        }
        return new(new() { Name = "Turned", Vertices = [.. vertices], Normals = [.. normals], Triangles = [.. triangles] }, color,
            Matrix4x4.Identity);

        static Vector2 Slope(ReadOnlySpan<Vector2> profile, int i)
        {
            var way = profile[i + 1] - profile[i];
            return Vector2.Normalize(new(-way.Y, way.X));
        }

        // Smooths gentle bends, and keeps sharp ones as edges.
        static Vector2 Blend(Vector2 own, Vector2 other) => Vector2.Dot(own, other) > 0.6f ? Vector2.Normalize(own + other) : own;
    }

    /// <summary>A horizontal ring.</summary>
    public static Part Ring(Color color, float radius, float thickness)
    {
        const int Corners = 6;
        Span<Vector2> profile = stackalloc Vector2[Corners + 1];
        // Starts at the outer rim and goes down first, as Turned requires; the seventh point
        // closes the ring. With radius 0.5 and thickness 0.1, it reaches from 0.4 to 0.6 away from
        // the axis.
        for (int i = 0; i <= Corners; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / Corners);
            profile[i] = new(radius + cos * thickness, -sin * thickness);
        }
        return Turned(color, profile);
    }

    /// <summary>Upright, like a button on a wall.</summary>
    public static Part Disc(Color color, float radius, float depth = 0.1f) => Tube(color, radius, depth).Turn(pitch: 90);
}
