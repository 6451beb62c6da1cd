/*
 * Stores a cell as three shorts and converts it to float vectors and chunk array indexes. Integer
 * operators compute in int, then pass the results to the int constructor, which cuts each axis to
 * 16 bits. The fields and the indexer's setter change a cell in place, while operators return a
 * value.
 */
using System.Numerics;

namespace Pavuro.Model;

/// <summary>A cell of a cube grid. All operations wrap to 16 bits per axis.</summary>
public struct IntVector : IEquatable<IntVector>
{
    public short X;
    public short Y;
    public short Z;

    public IntVector(short x, short y, short z)
    {
        X = x;
        Y = y;
        Z = z;
    }

    /// <summary>
    /// Keeps the low 16 bits of each axis, so 32767 + 1 becomes -32768 instead of throwing.
    /// </summary>
    public IntVector(int x, int y, int z) : this(unchecked((short)x), unchecked((short)y), unchecked((short)z)) { }

    /// <summary>Truncates: 1.9 becomes 1, -1.9 becomes -1.</summary>
    public IntVector(float x, float y, float z) : this((int)x, (int)y, (int)z) { }

    public static IntVector One => new((short)1, (short)1, (short)1);

    /// <summary>
    /// The sum can exceed int: with -32768 on all axes it wraps to -1073741824.
    /// </summary>
    public readonly int SquareMagnitude => unchecked(X * X + Y * Y + Z * Z);

    public short this[int axis]
    {
        readonly get => axis switch
        {
            0 => X,
            1 => Y,
            2 => Z,
            _ => throw new IndexOutOfRangeException(),
        };
        set
        {
            switch (axis)
            {
                case 0: X = value; break;
                case 1: Y = value; break;
                case 2: Z = value; break;
                default: throw new IndexOutOfRangeException();
            }
        }
    }

    public readonly Vector3 ToVector3() => new(X, Y, Z);

    /// <summary>The index of a cell in the array of a cubic chunk, x fastest.</summary>
    public static int IntVectorToIndex(IntVector cell, int chunkSize) =>
        unchecked(cell.X + chunkSize * (cell.Y + chunkSize * cell.Z));

    /// <summary>
    /// Reverses IntVectorToIndex for cells with axes from 0 to chunkSize - 1. With size 16, index
    /// 291 leaves 35 in its layer of 256, which gives (3, 2, 1).
    /// </summary>
    public static IntVector IndexToIntVector(int index, int chunkSize)
    {
        int layer = chunkSize * chunkSize;
        int inLayer = index % layer;
        return new(inLayer % chunkSize, inLayer / chunkSize, index / layer);
    }

    public readonly bool Equals(IntVector other) => X == other.X && Y == other.Y && Z == other.Z;

    public override readonly bool Equals(object? other) => other is IntVector cell && Equals(cell);

    /// <summary>
    /// Different cells can share a hash, such as (1000, 0, 0) and (0, 1, 0); Equals then tells them
    /// apart.
    /// </summary>
    public override readonly int GetHashCode() => unchecked(X + 1000 * Y + 1000000 * Z);

    public override readonly string ToString() => $"x: {X} y: {Y} z: {Z}";

    public static bool operator ==(IntVector a, IntVector b) => a.Equals(b);

    public static bool operator !=(IntVector a, IntVector b) => !a.Equals(b);

    public static IntVector operator +(IntVector a) => a;

    public static IntVector operator -(IntVector a) => new(-a.X, -a.Y, -a.Z);

    public static IntVector operator +(IntVector a, IntVector b) => new(a.X + b.X, a.Y + b.Y, a.Z + b.Z);

    public static IntVector operator -(IntVector a, IntVector b) => new(a.X - b.X, a.Y - b.Y, a.Z - b.Z);

    public static IntVector operator *(IntVector a, int factor) => unchecked(new(a.X * factor, a.Y * factor, a.Z * factor));

    public static IntVector operator *(int factor, IntVector a) => a * factor;

    public static Vector3 operator *(IntVector a, Vector3 factors) => a.ToVector3() * factors;

    /// <summary>
    /// Rounds toward zero, so -1 / 16 and 1 / 16 both give 0. A zero divisor throws.
    /// </summary>
    public static IntVector operator /(IntVector a, int divisor) => new(a.X / divisor, a.Y / divisor, a.Z / divisor);
}
