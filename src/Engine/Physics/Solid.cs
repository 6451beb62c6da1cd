/*
 * Answers touch, closest-point and cast queries for spheres, capsules and boxes through one
 * representation. The factory methods Ball, Capsule and Box choose the core and fill in its
 * vectors in world space. Queries then add a sphere's radius to the skin, which reduces the sphere
 * to a point, and measure against the bare core through NearestInCore or one of the ray methods.
 * Boxes with perpendicular edges get direct formulas, while skewed ones fall back on the 12
 * triangles of their faces when a slab test isn't enough. SupportMap offers the same shape to the
 * overlap test.
 */
using System.Numerics;
using Jitter2.Collision;
using Jitter2.LinearMath;

namespace Pavuro.Engine;

/// <summary>
/// A convex collider's shape in the world: a core (a point, a line or a box, which is skewed if its parents are scaled unevenly),
/// surrounded by a skin of constant thickness. All queries for spheres, capsules and boxes use it.
/// </summary>
struct Solid : ISupportMappable
{
    /// <summary>The minimum half size of a box. Smaller ones would have no usable inside.</summary>
    const float MinHalfSize = 1e-5f;

    /// <summary>
    /// Decides which vectors count: a point uses none, a line only y, and both kinds of box use
    /// them all. Unused ones stay zero, which Bounds and SupportMap rely on.
    /// </summary>
    enum Core : byte { Point, Line, Box, SkewedBox }

    Core core;

    /// <summary>The vectors from the center to the faces, and the vectors whose dot product with any point on those faces is 1.</summary>
    Vector3 x, y, z, alongX, alongY, alongZ;

    internal Vector3 Center;
    /// <summary>
    /// The radius of a ball or capsule. It stays 0 for a box, whose faces and edges are sharp.
    /// </summary>
    internal float Skin;

    internal static Solid Ball(Vector3 center, float radius) => new() { core = Core.Point, Center = center, Skin = radius };

    /// <summary>
    /// A line of zero length becomes a ball, since NearestInCore would divide by its squared
    /// length.
    /// </summary>
    internal static Solid Capsule(Vector3 center, Vector3 halfLine, float radius) =>
        halfLine == Vector3.Zero ? Ball(center, radius) : new() { core = Core.Line, Center = center, y = halfLine, Skin = radius };

    internal static Solid Box(Bounds local, in Matrix4x4 toWorld)
    {
        // The matrix rows are the world images of the local axes. A local half size of 0.5 at
        // scale 2 gives a vector of length 1.
        var x = Thicken(new Vector3(toWorld.M11, toWorld.M12, toWorld.M13) * local.Extents.X, Vector3.UnitX);
        var y = Thicken(new Vector3(toWorld.M21, toWorld.M22, toWorld.M23) * local.Extents.Y, Vector3.UnitY);
        var z = Thicken(new Vector3(toWorld.M31, toWorld.M32, toWorld.M33) * local.Extents.Z, Vector3.UnitZ);
        float xx = x.LengthSquared(), yy = y.LengthSquared(), zz = z.LengthSquared();
        const float Square = 1e-4f;
        // Compares the cosine of the angle between two edges with 0.0001, so a deviation of about
        // 0.006 degrees from a right angle is still treated as none.
        bool isSkewed = MathF.Abs(Vector3.Dot(x, y)) > Square * MathF.Sqrt(xx * yy)
            || MathF.Abs(Vector3.Dot(y, z)) > Square * MathF.Sqrt(yy * zz)
            || MathF.Abs(Vector3.Dot(z, x)) > Square * MathF.Sqrt(zz * xx);
        // Dividing a vector by its squared length gives product 1 with itself: x = (2, 0, 0) gives
        // alongX = (0.5, 0, 0). That is enough if the edges are perpendicular.
        var solid = new Solid
        {
            core = isSkewed ? Core.SkewedBox : Core.Box, Center = Vector3.Transform(local.Center, toWorld),
            x = x, y = y, z = z, alongX = x / xx, alongY = y / yy, alongZ = z / zz,
        };
        if (isSkewed)
        {
            // With skewed edges, alongX must also be perpendicular to y and z, which the cross
            // product ensures. The volume is negative for a mirrored box, and dividing by it
            // corrects the sign.
            float volume = Vector3.Dot(x, Vector3.Cross(y, z));
            (solid.alongX, solid.alongY, solid.alongZ) =
                (Vector3.Cross(y, z) / volume, Vector3.Cross(z, x) / volume, Vector3.Cross(x, y) / volume);
        }
        return solid;

        static Vector3 Thicken(Vector3 half, Vector3 otherwise)
        {
            float length = half.Length();
            // A short vector is stretched in its own direction: a length of 1e-6 is multiplied by
            // 10. A zero vector has no direction, so it takes the given axis; left at zero, it
            // would cause a division by zero above.
            return length >= MinHalfSize ? half : length > 0 ? half * (MinHalfSize / length) : otherwise * MinHalfSize;
        }
    }

    internal readonly Bounds Bounds
    {
        get
        {
            // A box reaches as far along a world axis as the absolute parts of its three vectors
            // together. With x = (0.7, 0.7, 0) and y = (-0.7, 0.7, 0), that is 1.4 along X.
            var extents = Vector3.Abs(x) + Vector3.Abs(y) + Vector3.Abs(z) + new Vector3(Skin);
            return new() { Center = Center, Extents = extents };
        }
    }

    /// <summary>Whether a sphere touches the shape. With radius 0, whether the point is inside.</summary>
    internal readonly bool Touches(Vector3 point, float radius)
    {
        float reach = Skin + radius;
        // The condition on reach applies to both kinds of box. It spares a point outside a skewed
        // box the search through the triangles.
        if (core is Core.Box or Core.SkewedBox && reach == 0)
            return IsInBox(point);
        return Vector3.DistanceSquared(point, NearestInCore(point)) <= reach * reach;
    }

    internal readonly Vector3 ClosestPoint(Vector3 point)
    {
        var inner = NearestInCore(point);
        float distance = Vector3.Distance(point, inner);
        // The distance exceeds the skin in the second case, so it can't be 0. For a ball of radius
        // 1 at the origin, the point (3, 0, 0) is scaled by 1/3 to (1, 0, 0).
        return distance <= Skin ? point : inner + (point - inner) * (Skin / distance);
    }

    /// <summary>Finds where a moving sphere hits the shape. It must not touch the shape at the start. Radius 0 is a ray.</summary>
    internal readonly bool Cast(Vector3 origin, Vector3 direction, float radius, float length, out float distance, out Vector3 point,
        out Vector3 normal)
    {
        // A sphere of radius 0.5 against a skin of 0.3 is the same as a ray against a skin of 0.8.
        // The direction must have length 1, as the formulas in Rays assume.
        float reach = Skin + radius;
        Vector3 face = default;
        // The order of the cases matters: points and lines are taken first, so the test for zero
        // reach applies to boxes alone. That case is the one that sets face.
        distance = core switch
        {
            Core.Point => Rays.ToBall(origin - Center, direction, reach),
            Core.Line => Rays.ToCapsule(origin - Center, direction, -y, y, reach),
            _ when reach == 0 => ToBox(origin, direction, out face),
            Core.Box => ToRoundedBox(origin, direction, reach),
            _ => ToSkewedBox(origin, direction, reach),
        };
        point = normal = default;
        // Written with a negation so that NaN is rejected too. Infinity needs its own test because
        // the length may be infinite.
        if (!(distance <= length) || float.IsInfinity(distance))
            return false;
        var center = origin + direction * distance;
        if (face != default)
        {
            normal = Vector3.Normalize(face);
            point = center;
            return true;
        }
        // The center of the sphere is now a full reach away from the core, while the hit point is
        // just the skin's thickness away, on the same line. If the center lies practically on the
        // core, the normal points back along the path.
        var inner = NearestInCore(center);
        var outward = center - inner;
        normal = outward.LengthSquared() > 1e-14f ? Vector3.Normalize(outward) : -direction;
        point = inner + normal * Skin;
        return true;
    }

    readonly bool IsInBox(Vector3 point)
    {
        var offset = point - Center;
        // Each product is a coordinate that is -1 and 1 on two opposite faces, in a skewed box as
        // well.
        return MathF.Abs(Vector3.Dot(offset, alongX)) <= 1 && MathF.Abs(Vector3.Dot(offset, alongY)) <= 1
            && MathF.Abs(Vector3.Dot(offset, alongZ)) <= 1;
    }

    readonly Vector3 NearestInCore(Vector3 point)
    {
        var offset = point - Center;
        switch (core)
        {
            case Core.Point:
                return Center;
            case Core.Line:
                // The position on the line runs from -1 to 1 between its ends. With y = (0, 2, 0)
                // and offset (1, 3, 0) it is 6 / 4 = 1.5, which is limited to 1, the upper end.
                return Center + y * Math.Clamp(Vector3.Dot(offset, y) / y.LengthSquared(), -1, 1);
            case Core.Box:
                float u = Vector3.Dot(offset, alongX), v = Vector3.Dot(offset, alongY), w = Vector3.Dot(offset, alongZ);
                // Returns the point itself, not one rebuilt from u, v and w, so that its distance
                // is exactly 0.
                if (MathF.Abs(u) <= 1 && MathF.Abs(v) <= 1 && MathF.Abs(w) <= 1)
                    return point;
                return Center + x * Math.Clamp(u, -1, 1) + y * Math.Clamp(v, -1, 1) + z * Math.Clamp(w, -1, 1);
            default:
                // Limiting the coordinates one by one finds the nearest point only if the edges
                // are perpendicular. Here the nearest point of the surface is searched for
                // instead.
                if (IsInBox(point))
                    return point;
                // 6 faces of 2 triangles with 3 corners each.
                Span<Vector3> corners = stackalloc Vector3[36];
                FaceTriangles(corners);
                var best = corners[0];
                float least = float.PositiveInfinity;
                for (int i = 0; i < corners.Length; i += 3)
                {
                    var candidate = Triangles.ClosestPoint(point, corners[i], corners[i + 1], corners[i + 2]);
                    float distance = Vector3.DistanceSquared(point, candidate);
                    if (distance < least)
                        (least, best) = (distance, candidate);
                }
                return best;
        }
    }

    readonly float ToBox(Vector3 origin, Vector3 direction, out Vector3 face)
    {
        var offset = origin - Center;
        face = default;
        float near = float.NegativeInfinity, far = float.PositiveInfinity;
        // The ray is inside the box between its last entry and its first exit. A negative entry
        // means that the box is behind or that the ray starts inside, and both count as a miss.
        if (!Slab(alongX, ref face, ref near, ref far) || !Slab(alongY, ref face, ref near, ref far)
            || !Slab(alongZ, ref face, ref near, ref far) || near < 0)
            return float.PositiveInfinity;
        return near;

        bool Slab(Vector3 along, ref Vector3 face, ref float near, ref float far)
        {
            float start = Vector3.Dot(offset, along), step = Vector3.Dot(direction, along);
            // Parallel to these two faces, the ray either stays between them, and they set no
            // limit, or misses the box.
            if (MathF.Abs(step) < 1e-12f)
                return MathF.Abs(start) <= 1;
            // Moving up, the ray enters at -1 and leaves at 1; moving down, the reverse. With
            // start -3 and step 0.5, it enters at 4 and leaves at 8.
            float enter = (-MathF.CopySign(1, step) - start) / step, leave = (MathF.CopySign(1, step) - start) / step;
            if (enter > near)
            {
                near = enter;
                // The entered face looks against the movement. Its vector isn't of length 1, so
                // Cast normalizes it.
                face = step > 0 ? -along : along;
            }
            far = MathF.Min(far, leave);
            return near <= far;
        }
    }

    /// <summary>
    /// Works in the box's own space. Tests the box enlarged by the reach first. If the hit isn't on a face, tests the rounded edges.
    /// </summary>
    readonly float ToRoundedBox(Vector3 origin, Vector3 direction, float reach)
    {
        var half = new Vector3(x.Length(), y.Length(), z.Length());
        var offset = origin - Center;
        // Multiplying by the half sizes turns the coordinates back into real lengths, so distances
        // found here hold in the world too.
        var start = new Vector3(Vector3.Dot(offset, alongX), Vector3.Dot(offset, alongY), Vector3.Dot(offset, alongZ)) * half;
        var step = new Vector3(Vector3.Dot(direction, alongX), Vector3.Dot(direction, alongY), Vector3.Dot(direction, alongZ)) * half;
        // Starting at 0 rules out entries behind the origin: a box wholly behind has a negative
        // exit and fails the comparison below.
        float enter = 0, leave = float.PositiveInfinity;
        for (int axis = 0; axis < 3; axis++)
        {
            float size = half[axis] + reach;
            if (MathF.Abs(step[axis]) < 1e-12f)
            {
                if (MathF.Abs(start[axis]) > size)
                    return float.PositiveInfinity;
                continue;
            }
            float a = (-size - start[axis]) / step[axis], b = (size - start[axis]) / step[axis];
            enter = MathF.Max(enter, MathF.Min(a, b));
            leave = MathF.Min(leave, MathF.Max(a, b));
        }
        if (enter > leave)
            return float.PositiveInfinity;
        var met = start + step * enter;
        // The enlarged box is exact opposite the flat faces, but too big at edges and corners.
        // With half size 1 and reach 0.5, the point (1.5, 1.2, 0) is on its surface, yet about
        // 0.54 from the nearest edge.
        int outside = 0;
        for (int axis = 0; axis < 3; axis++)
            if (MathF.Abs(met[axis]) > half[axis])
                outside++;
        if (outside <= 1)
            return enter;
        // Treats the 12 edges as capsules, whose round ends cover the corners. The faces need no
        // second test: a ray passing from here to the space before a face comes within reach of an
        // edge first.
        float nearest = float.PositiveInfinity;
        for (int axis = 0; axis < 3; axis++)
        {
            int second = (axis + 1) % 3, third = (axis + 2) % 3;
            for (int corner = 0; corner < 4; corner++)
            {
                Vector3 from = default;
                // The two bits of corner choose the signs on the other two axes. For axis 0 and
                // corner 1, the edge runs along X at positive Y and negative Z.
                from[axis] = -half[axis];
                from[second] = (corner & 1) == 0 ? -half[second] : half[second];
                from[third] = (corner & 2) == 0 ? -half[third] : half[third];
                var to = from;
                to[axis] = half[axis];
                nearest = MathF.Min(nearest, Rays.ToCapsule(met, step, from, to, reach));
            }
        }
        // The capsules were measured from the entry point, so the way there is added. A miss stays
        // infinite.
        return enter + nearest;
    }

    readonly float ToSkewedBox(Vector3 origin, Vector3 direction, float reach)
    {
        Span<Vector3> corners = stackalloc Vector3[36];
        FaceTriangles(corners);
        float nearest = float.PositiveInfinity;
        // The corners are already in the world, so the ray needs no transformation, and the
        // smallest distance is the first hit.
        for (int i = 0; i < corners.Length; i += 3)
            nearest = MathF.Min(nearest, Triangles.Cast(origin, direction, reach, corners[i], corners[i + 1], corners[i + 2]));
        return nearest;
    }

    readonly void FaceTriangles(Span<Vector3> corners)
    {
        // Each call fills 12 corners, so the span must hold 36. Rotating the vectors gives each
        // pair of opposite faces its turn.
        TwoFaces(corners, Center, x, y, z);
        TwoFaces(corners[12..], Center, y, z, x);
        TwoFaces(corners[24..], Center, z, x, y);

        static void TwoFaces(Span<Vector3> corners, Vector3 center, Vector3 outward, Vector3 a, Vector3 b)
        {
            for (int side = 0; side < 2; side++)
            {
                var middle = side == 0 ? center + outward : center - outward;
                // The four corners in order around the face. The two triangles share the diagonal
                // from p to r.
                var (p, q, r, s) = (middle - a - b, middle + a - b, middle + a + b, middle - a + b);
                ReadOnlySpan<Vector3> face = [p, q, r, r, s, p];
                face.CopyTo(corners[(side * 6)..]);
            }
        }
    }

    readonly void ISupportMappable.SupportMap(in JVector direction, out JVector result)
    {
        var toward = new Vector3(direction.X, direction.Y, direction.Z);
        // The signs can be chosen independently because a box is the sum of its three edge
        // directions, skewed or not. Toward (-1, 1, 0), an upright box gives -x + y + z.
        var point = Center + Signed(x, toward) + Signed(y, toward) + Signed(z, toward);
        // A zero direction can't be normalized and would yield NaN, so the core's point is
        // returned without skin.
        if (Skin > 0 && toward.LengthSquared() > 0)
            point += Vector3.Normalize(toward) * Skin;
        result = new(point.X, point.Y, point.Z);

        static Vector3 Signed(Vector3 half, Vector3 toward) => Vector3.Dot(half, toward) >= 0 ? half : -half;
    }

    /// <summary>
    /// The center lies inside the core of each kind. The mesh collider tests it to notice a shape
    /// that is wholly enclosed.
    /// </summary>
    readonly void ISupportMappable.GetCenter(out JVector point) => point = new(Center.X, Center.Y, Center.Z);
}
