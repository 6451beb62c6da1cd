namespace Pavuro.Cubes;

/// <summary>Collision of a sphere of radius 1 with single triangles. These are one-sided: a sphere can leave a solid object.</summary>
public static class TriangleCheck
{
    /// <summary>Tolerance for rounding errors: a sphere that moves along a surface doesn't move into it.</summary>
    public const float Leaving = -1e-5f;

    /// <summary>The squared distance at which the sphere touches something.</summary>
    public const float Touching = 1 + 1e-5f;

    /// <summary>
    /// Whether the sphere hits the triangle within <paramref name="distance"/>, which is then set to the distance to that point. A sphere
    /// that already touches the triangle can only move away.
    /// </summary>
    /// <param name="direction">Must have length 1.</param>
    public static bool CheckTriangle(Vector3 a, Vector3 b, Vector3 c, Vector3 origin, Vector3 direction, ref float distance,
        out Vector3 point)
    {
        point = default;
        var normal = Vector3.Cross(b - a, c - a);
        float area = normal.Length();
        if (area < 1e-12f)
            return false;
        normal /= area;
        float approach = -Vector3.Dot(normal, direction), height = Vector3.Dot(normal, origin - a);
        if (approach < 0 || height <= -1)
            return false;

        if (height < 1)
        {
            point = Triangles.ClosestPoint(origin, a, b, c);
            var away = origin - point;
            if (away.LengthSquared() <= Touching)
            {
                if (Vector3.Dot(away, direction) >= Leaving)
                    return false;
                distance = 0;
                return true;
            }
        }
        else
        {
            if (height - 1 >= approach * distance)
                return false;
            float reached = (height - 1) / approach;
            point = origin + direction * reached - normal;
            if (Triangles.Contains(point, a, b, c))
            {
                distance = reached;
                return true;
            }
        }

        float nearest = MathF.Min(Rays.ToCapsule(origin, direction, a, b, 1),
            MathF.Min(Rays.ToCapsule(origin, direction, b, c, 1), Rays.ToCapsule(origin, direction, c, a, 1)));
        if (nearest >= distance)
            return false;
        distance = nearest;
        point = Triangles.ClosestPoint(origin + direction * nearest, a, b, c);
        return true;
    }
}
