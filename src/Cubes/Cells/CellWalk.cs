using System.Runtime.CompilerServices;
using System.Runtime.Intrinsics;

namespace Pavuro.Cubes;

/// <summary>
/// Goes along a ray from cube to cube of a chunk: <c>for (var walk = new CellWalk(…); walk.FindCube(cells.Solid); walk.Step())</c>.
/// Cells are those of <see cref="CellGrid"/>, centred on whole numbers.
/// </summary>
public struct CellWalk
{
    const int Last = CellGrid.Size - 1;

    /// <summary>
    /// Steps from cell to cell. The lower half counts the bits of <see cref="CellGrid.Solid"/>, the upper half has a coordinate for each
    /// axis, with a bit above it that is set once the ray has left the chunk.
    /// </summary>
    const long AlongX = 1 | 1L << 32, AlongZ = 1 << 5 | 1L << 38, AlongY = 1 << 10 | 1L << 44, Outside = 1L << 37 | 1L << 43 | 1L << 49;

    readonly long stepX, stepY, stepZ;
    readonly float deltaX, deltaY, deltaZ, end;
    readonly int directions;
    float nextX, nextY, nextZ;
    long cell;
    int axis;

    /// <param name="step">How far the ray gets in one unit of its length, along no axis exactly 0.</param>
    /// <param name="length">Cubes that lie farther away aren't found.</param>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public CellWalk(Vector3 start, Vector3 step, float length)
    {
        var inverse = Vector3.One / step;
        // Half a cell along the ray: it leaves a cell there, and enters one on the other side.
        var side = Vector3.CopySign(new(0.5f), step);
        Vector3 middle = new(Last * 0.5f), reach = side * CellGrid.Size, near = (middle - reach - start) * inverse,
            far = (middle + reach - start) * inverse;
        float enter = float.MaxNative(near.X, float.MaxNative(near.Y, near.Z)),
            leave = float.MinNative(far.X, float.MinNative(far.Y, far.Z));
        end = float.MinNative(leave, length);
        var first = start;
        IsStart = enter < 0;
        if (!IsStart)
        {
            Distance = enter;
            first += step * enter;
            axis = near.X == enter ? 0 : near.Y == enter ? 1 : 2;
        }
        first += new Vector3(0.5f);
        var place = Vector128.ConvertToInt32Native(Vector3.ClampNative(first, Vector3.Zero, new(Last)).AsVector128());
        cell = place[0] * AlongX + place[1] * AlongY + place[2] * AlongZ;
        var next = (Vector128.ConvertToSingle(place).AsVector3() + side - start) * inverse;
        (nextX, nextY, nextZ) = (next.X, next.Y, next.Z);
        var delta = Vector3.Abs(inverse);
        (deltaX, deltaY, deltaZ) = (delta.X, delta.Y, delta.Z);
        (stepX, stepY, stepZ) = (step.X > 0 ? AlongX : -AlongX, step.Y > 0 ? AlongY : -AlongY, step.Z > 0 ? AlongZ : -AlongZ);
        directions = (int)Vector128.GreaterThan(step.AsVector128(), Vector128<float>.Zero).ExtractMostSignificantBits();
    }

    public readonly int X => (int)cell & Last;

    public readonly int Y => (int)cell >> 10;

    public readonly int Z => (int)cell >> 5 & Last;

    /// <summary>Whether the ray starts in this cell.</summary>
    public bool IsStart { get; private set; }

    /// <summary>Where the ray comes into the cell.</summary>
    public float Distance { get; private set; }

    /// <summary>Through which face of the cell it comes.</summary>
    public readonly Face Face
    {
        // A call that isn't inlined would keep the whole walk in memory.
        [MethodImpl(MethodImplOptions.AggressiveInlining)]
        get => (Face)EntryFaces[axis * 8 + directions];
    }

    /// <summary>
    /// By the axis of the last step (times 8) and the directions that the ray follows upwards, one bit each. A table, for this is a
    /// different one with every ray, and no branch could foresee it.
    /// </summary>
    static ReadOnlySpan<byte> EntryFaces =>
    [
        (byte)Face.Right, (byte)Face.Left, (byte)Face.Right, (byte)Face.Left, (byte)Face.Right, (byte)Face.Left,
        (byte)Face.Right, (byte)Face.Left,
        (byte)Face.Top, (byte)Face.Top, (byte)Face.Bottom, (byte)Face.Bottom, (byte)Face.Top, (byte)Face.Top, (byte)Face.Bottom,
        (byte)Face.Bottom,
        (byte)Face.Back, (byte)Face.Back, (byte)Face.Back, (byte)Face.Back, (byte)Face.Front, (byte)Face.Front,
        (byte)Face.Front, (byte)Face.Front,
    ];

    /// <summary>Goes on until the cell has a cube, which may be at once; false when the ray ends or leaves the chunk before.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public bool FindCube(ReadOnlySpan<uint> solid)
    {
        var walk = this;
        while (walk.Distance <= end && (walk.cell & Outside) == 0)
        {
            if ((solid[(int)walk.cell >> 5] >> (int)walk.cell & 1) != 0)
            {
                this = walk;
                return true;
            }
            walk.Step();
        }
        return false;
    }

    /// <summary>To the next cell, whatever it holds. Where the ray passes an edge or a corner, z goes before y before x.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public void Step()
    {
        IsStart = false;
        if (nextX < nextY && nextX < nextZ)
        {
            (Distance, axis) = (nextX, 0);
            cell += stepX;
            nextX += deltaX;
        }
        else if (nextY < nextZ)
        {
            (Distance, axis) = (nextY, 1);
            cell += stepY;
            nextY += deltaY;
        }
        else
        {
            (Distance, axis) = (nextZ, 2);
            cell += stepZ;
            nextZ += deltaZ;
        }
    }
}
