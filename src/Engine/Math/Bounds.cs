/*
 * Stores a box as its center and half its size, which keeps the overlap tests and the
 * transformation short. Size, Min and Max are computed from these two fields on each call, and
 * FromMinMax converts corners back to that form. The struct is mutable: Encapsulate, Expand and
 * the Size setter change the variable they are used on, so a change to a copy is lost.
 */
using System.Numerics;

namespace Pavuro.Engine;

/// <summary>An axis-aligned box.</summary>
public struct Bounds(Vector3 center, Vector3 size) : IEquatable<Bounds>
{
    public Vector3 Center = center;

    /// <summary>Half of the size.</summary>
    public Vector3 Extents = size * 0.5f;

    public Vector3 Size
    {
        readonly get => Extents * 2;
        set => Extents = value * 0.5f;
    }

    public readonly Vector3 Min => Center - Extents;

    public readonly Vector3 Max => Center + Extents;

    public static Bounds FromMinMax(Vector3 min, Vector3 max) => new((min + max) * 0.5f, max - min);

    public void Encapsulate(Bounds other) => this = FromMinMax(Vector3.Min(Min, other.Min), Vector3.Max(Max, other.Max));

    /// <summary>
    /// The amount is added to the whole size, half on each side: Expand(2) turns a box from 0 to 4
    /// into one from -1 to 5.
    /// </summary>
    public void Expand(float amount) => Extents += new Vector3(amount * 0.5f);

    public readonly bool Contains(Vector3 point)
    {
        var distance = Vector3.Abs(point - Center);
        return distance.X <= Extents.X && distance.Y <= Extents.Y && distance.Z <= Extents.Z;
    }

    /// <summary>Boxes that only touch intersect, too.</summary>
    public readonly bool Intersects(Bounds other)
    {
        var distance = Vector3.Abs(other.Center - Center);
        var reach = Extents + other.Extents;
        return distance.X <= reach.X && distance.Y <= reach.Y && distance.Z <= reach.Z;
    }

    /// <summary>The axis-aligned box around this box after a transformation.</summary>
    public readonly Bounds Transform(in Matrix4x4 matrix)
    {
        // Each matrix row is the direction that one axis of the box turns into. Adding the
        // absolute values gives the farthest reach: a cube with extents of 1, turned by 45 degrees
        // around y, gets about 1.41 in x and z.
        var x = Vector3.Abs(new Vector3(matrix.M11, matrix.M12, matrix.M13)) * Extents.X;
        var y = Vector3.Abs(new Vector3(matrix.M21, matrix.M22, matrix.M23)) * Extents.Y;
        var z = Vector3.Abs(new Vector3(matrix.M31, matrix.M32, matrix.M33)) * Extents.Z;
        // Translation moves only the center. The initializer sets the extents directly, whereas
        // the constructor with parameters would halve them.
        return new() { Center = Vector3.Transform(Center, matrix), Extents = x + y + z };
    }

    public readonly bool Equals(Bounds other) => Center == other.Center && Extents == other.Extents;

    public override readonly bool Equals(object? other) => other is Bounds bounds && Equals(bounds);

    public override readonly int GetHashCode() => HashCode.Combine(Center, Extents);

    public static bool operator ==(Bounds a, Bounds b) => a.Equals(b);

    public static bool operator !=(Bounds a, Bounds b) => !a.Equals(b);
}
