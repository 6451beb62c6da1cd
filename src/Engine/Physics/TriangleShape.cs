/*
 * Presents three corners as a convex shape to the collision library, which explores it through
 * SupportMap and GetCenter. The corners never change after construction, and Bounds is computed
 * anew on each read.
 */
using System.Numerics;
using Jitter2.Collision;
using Jitter2.LinearMath;

namespace Pavuro.Engine;

readonly struct TriangleShape((Vector3 A, Vector3 B, Vector3 C) corners) : ISupportMappable
{
    internal Bounds Bounds => Bounds.FromMinMax(
        Vector3.Min(corners.A, Vector3.Min(corners.B, corners.C)), Vector3.Max(corners.A, Vector3.Max(corners.B, corners.C)));

    public void SupportMap(in JVector direction, out JVector result)
    {
        var toward = new Vector3(direction.X, direction.Y, direction.Z);
        float a = Vector3.Dot(toward, corners.A), b = Vector3.Dot(toward, corners.B), c = Vector3.Dot(toward, corners.C);
        // The corner farthest along the direction has the largest dot product, whatever the
        // direction's length. Ties go to A, then B.
        var best = a >= b && a >= c ? corners.A : b >= c ? corners.B : corners.C;
        result = new(best.X, best.Y, best.Z);
    }

    public void GetCenter(out JVector point)
    {
        var center = (corners.A + corners.B + corners.C) / 3;
        point = new(center.X, center.Y, center.Z);
    }
}
