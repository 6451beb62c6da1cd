/*
 * Casts spheres and rays against a triangle and finds its closest point, without state between
 * calls. Cast tries the face first, using Contains to check where the sphere would land, then the
 * three edges as capsules. Ray and ClosestPoint work on their own. Both sides of a triangle can be
 * hit.
 */
using System.Numerics;

namespace Pavuro.Engine;

/// <summary>Queries for single triangles.</summary>
public static class Triangles
{
    /// <summary>
    /// The distance until a moving sphere hits the triangle. Infinite if it misses. It must not touch the triangle at the start.
    /// </summary>
    public static float Cast(Vector3 origin, Vector3 direction, float radius, Vector3 a, Vector3 b, Vector3 c)
    {
        var normal = Vector3.Cross(b - a, c - a);
        float area = normal.Length();
        // The length is twice the area. A thinner triangle has no reliable normal, so its face is
        // skipped.
        if (area > 1e-12f)
        {
            normal /= area;
            float height = Vector3.Dot(origin - a, normal);
            // Turns the normal towards the origin, so that the sphere can come from either side.
            if (height < 0)
                (height, normal) = (-height, -normal);
            float approach = -Vector3.Dot(direction, normal);
            if (approach > 0 && height >= radius)
            {
                // With height 5, radius 1 and approach 1, the sphere reaches the plane after 4.
                float distance = (height - radius) / approach;
                if (Contains(origin + direction * distance - normal * radius, a, b, c))
                    return distance;
            }
        }
        if (radius == 0)
            return float.PositiveInfinity;
        return MathF.Min(Rays.ToCapsule(origin, direction, a, b, radius),
            MathF.Min(Rays.ToCapsule(origin, direction, b, c, radius), Rays.ToCapsule(origin, direction, c, a, radius)));
    }

    /// <summary>The distance along a ray, as a multiple of the direction's length. Infinite if the ray misses.</summary>
    public static float Ray(Vector3 origin, Vector3 direction, Vector3 a, Vector3 b, Vector3 c)
    {
        Vector3 ab = b - a, ac = c - a;
        var cross = Vector3.Cross(direction, ac);
        float determinant = Vector3.Dot(ab, cross);
        // Zero if the ray is parallel to the plane or the triangle has no area.
        if (determinant == 0)
            return float.PositiveInfinity;
        float inverse = 1 / determinant;
        var offset = origin - a;
        float u = Vector3.Dot(offset, cross) * inverse;
        // u and v are the weights of b and c. The negated tests also reject NaN.
        if (!(u >= 0 && u <= 1))
            return float.PositiveInfinity;
        var other = Vector3.Cross(offset, ab);
        float v = Vector3.Dot(direction, other) * inverse;
        if (!(v >= 0 && u + v <= 1))
            return float.PositiveInfinity;
        float distance = Vector3.Dot(ac, other) * inverse;
        return distance >= 0 ? distance : float.PositiveInfinity;
    }

    /// <summary>The point must be in the triangle's plane.</summary>
    public static bool Contains(Vector3 point, Vector3 a, Vector3 b, Vector3 c)
    {
        // Each cross product is the normal of the point and one edge. They agree in direction only
        // if the point is inside; a point on an edge gives zero and counts as inside.
        var (pa, pb, pc) = (a - point, b - point, c - point);
        var bc = Vector3.Cross(pb, pc);
        return Vector3.Dot(bc, Vector3.Cross(pc, pa)) >= 0 && Vector3.Dot(bc, Vector3.Cross(pa, pb)) >= 0
            && Vector3.Dot(Vector3.Cross(pc, pa), Vector3.Cross(pa, pb)) >= 0;
    }

    public static Vector3 ClosestPoint(Vector3 point, Vector3 a, Vector3 b, Vector3 c)
    {
        Vector3 ab = b - a, ac = c - a, ap = point - a;
        float d1 = Vector3.Dot(ab, ap), d2 = Vector3.Dot(ac, ap);
        if (d1 <= 0 && d2 <= 0)
            return a;
        var bp = point - b;
        float d3 = Vector3.Dot(ab, bp), d4 = Vector3.Dot(ac, bp);
        if (d3 >= 0 && d4 <= d3)
            return b;
        // A vc of zero or less puts the point beyond edge ab. For a (0,0,0), b (4,0,0), c (0,4,0)
        // and point (1,-1,0), d1 is 4, d3 is -12 and vc is -64, so the result is a quarter along
        // ab: (1,0,0).
        float vc = d1 * d4 - d3 * d2;
        if (vc <= 0 && d1 >= 0 && d3 <= 0)
            return a + ab * (d1 / (d1 - d3));
        var cp = point - c;
        float d5 = Vector3.Dot(ab, cp), d6 = Vector3.Dot(ac, cp);
        if (d6 >= 0 && d5 <= d6)
            return c;
        float vb = d5 * d2 - d1 * d6;
        if (vb <= 0 && d2 >= 0 && d6 <= 0)
            return a + ac * (d2 / (d2 - d6));
        float va = d3 * d6 - d5 * d4;
        if (va <= 0 && d4 >= d3 && d5 >= d6)
            return b + (c - b) * ((d4 - d3) / (d4 - d3 + (d5 - d6)));
        float sum = va + vb + vc;
        // The point is above the face, and the three areas are the corners' weights. A zero sum
        // would divide by zero, so a is returned.
        return sum == 0 ? a : a + ab * (vb / sum) + ac * (vc / sum);
    }
}
