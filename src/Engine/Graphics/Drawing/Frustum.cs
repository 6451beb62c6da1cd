using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Runtime.Intrinsics;

namespace Pavuro.Engine;

/// <summary>The space that a camera sees, as six planes that point inward.</summary>
readonly struct Frustum
{
    readonly Planes planes;

    /// <summary>The same planes, grouped by coordinate: the sides, and near and far twice.</summary>
    readonly Four sides, ends;

    [InlineArray(6)]
    struct Planes
    {
        Vector4 first;
    }

    /// <summary>Four planes, grouped by coordinate.</summary>
    readonly struct Four(Vector4 a, Vector4 b, Vector4 c, Vector4 d)
    {
        readonly Vector128<float> x = Vector128.Create(a.X, b.X, c.X, d.X), y = Vector128.Create(a.Y, b.Y, c.Y, d.Y),
            z = Vector128.Create(a.Z, b.Z, c.Z, d.Z), w = Vector128.Create(a.W, b.W, c.W, d.W);

        /// <summary>How far a point is inside each plane.</summary>
        [MethodImpl(MethodImplOptions.AggressiveInlining)]
        internal Vector128<float> Depth(Vector3 point) => x * point.X + y * point.Y + z * point.Z + w;

        /// <summary>How far a box extends along each normal.</summary>
        [MethodImpl(MethodImplOptions.AggressiveInlining)]
        internal Vector128<float> Reach(Vector3 extents) =>
            Vector128.Abs(x) * extents.X + Vector128.Abs(y) * extents.Y + Vector128.Abs(z) * extents.Z;
    }

    /// <param name="viewProjection">Transforms to clip space, with z from 0 to w.</param>
    internal Frustum(in Matrix4x4 viewProjection)
    {
        ref readonly var m = ref viewProjection;
        Vector4 x = new(m.M11, m.M21, m.M31, m.M41), y = new(m.M12, m.M22, m.M32, m.M42), z = new(m.M13, m.M23, m.M33, m.M43),
            w = new(m.M14, m.M24, m.M34, m.M44);
        planes[0] = Normalize(w + x);
        planes[1] = Normalize(w - x);
        planes[2] = Normalize(w + y);
        planes[3] = Normalize(w - y);
        planes[4] = Normalize(z);
        planes[5] = Normalize(w - z);
        (sides, ends) = Sort(planes);

        static Vector4 Normalize(Vector4 plane) => plane / Math.Max(1e-12f, new Vector3(plane.X, plane.Y, plane.Z).Length());
    }

    Frustum(Planes planes)
    {
        this.planes = planes;
        (sides, ends) = Sort(planes);
    }

    static (Four, Four) Sort(in Planes planes) =>
        (new(planes[0], planes[1], planes[2], planes[3]), new(planes[4], planes[5], planes[4], planes[5]));

    /// <summary>Also includes everything that would come into view if it moved by this vector.</summary>
    internal Frustum WidenedBy(Vector3 way)
    {
        var wide = planes;
        for (int i = 0; i < 6; i++)
            wide[i].W += MathF.Max(0, Vector3.Dot(planes[i].AsVector3(), way));
        return new(wide);
    }

    /// <summary>The center is in x, y and z, and the radius in w.</summary>
    internal bool Sees(Vector4 sphere)
    {
        var center = sphere.AsVector3();
        var outside = Vector128.Create(-sphere.W);
        return !Vector128.LessThanAny(sides.Depth(center), outside) && !Vector128.LessThanAny(ends.Depth(center), outside);
    }

    /// <summary>Whether any part of a box may be in view.</summary>
    internal bool Sees(Vector3 center, Vector3 extents) =>
        !Vector128.LessThanAny(sides.Depth(center), -sides.Reach(extents))
        && !Vector128.LessThanAny(ends.Depth(center), -ends.Reach(extents));

    /// <summary>Writes -1 for each sphere in view and 0 for the others, four at a time.</summary>
    internal void Test(ReadOnlySpan<Vector4> spheres, Span<int> visible)
    {
        int i = 0;
        if (Vector128.IsHardwareAccelerated)
        {
            ref var source = ref Unsafe.As<Vector4, float>(ref MemoryMarshal.GetReference(spheres));
            ref int target = ref MemoryMarshal.GetReference(visible);
            for (; i + 4 <= spheres.Length; i += 4)
            {
                Transpose(ref source, i, out var x, out var y, out var z, out var radius);
                (TestFour(x, y, z, radius)).StoreUnsafe(ref target, (nuint)i);
            }
        }
        for (; i < spheres.Length; i++)
            visible[i] = Sees(spheres[i]) ? -1 : 0;
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    internal Vector128<int> TestFour(Vector128<float> x, Vector128<float> y, Vector128<float> z, Vector128<float> radius)
    {
        var inside = Vector128<float>.AllBitsSet;
        for (int p = 0; p < 6; p++)
        {
            var plane = planes[p];
            var distance = x * plane.X + y * plane.Y + z * plane.Z + Vector128.Create(plane.W) + radius;
            inside &= Vector128.GreaterThanOrEqual(distance, Vector128<float>.Zero);
        }
        return inside.AsInt32();
    }

    /// <summary>Loads four spheres from <paramref name="first"/> on, grouped by coordinate.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    internal static void Transpose(ref float source, int first, out Vector128<float> x, out Vector128<float> y, out Vector128<float> z,
        out Vector128<float> radius)
    {
        nuint at = (nuint)first * 4;
        var a = Vector128.LoadUnsafe(ref source, at);
        var b = Vector128.LoadUnsafe(ref source, at + 4);
        var c = Vector128.LoadUnsafe(ref source, at + 8);
        var d = Vector128.LoadUnsafe(ref source, at + 12);
        x = Vector128.Create(a[0], b[0], c[0], d[0]);
        y = Vector128.Create(a[1], b[1], c[1], d[1]);
        z = Vector128.Create(a[2], b[2], c[2], d[2]);
        radius = Vector128.Create(a[3], b[3], c[3], d[3]);
    }
}
