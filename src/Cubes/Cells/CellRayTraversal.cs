using System.Runtime.CompilerServices;
using System.Runtime.Intrinsics;

namespace Pavuro.Cubes;

/// <summary>
/// Traverses a chunk's cubes along a ray: <c>for (var walk = new CellRayTraversal(…); walk.FindCube(cells.Solid); walk.Step())</c>. Cells
/// are those of <see cref="CellGrid"/>, centered on integer coordinates.
/// </summary>
public struct CellRayTraversal
{
    const int MaxIndex = CellGrid.Size - 1;

    /// <summary>
    /// Steps from cell to cell. The lower half is the bit index in <see cref="CellGrid.Solid"/>. The upper half has a coordinate for each
    /// axis, with a bit above it that is set when the ray has left the chunk.
    /// </summary>
    const long AlongX = 1 | 1L << 32, AlongZ = 1 << 5 | 1L << 38, AlongY = 1 << 10 | 1L << 44, Outside = 1L << 37 | 1L << 43 | 1L << 49;

    readonly long stepX, stepY, stepZ;
    readonly float deltaX, deltaY, deltaZ, end;
    readonly int directions;
    float nextX, nextY, nextZ;
    long cell;
    int axis;

    /// <param name="step">Movement in cells per unit of the ray's length. No component may be exactly 0.</param>
    /// <param name="length">Maximum distance to cubes.</param>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public CellRayTraversal(Vector3 start, Vector3 step, float length)
    {
        var inverse = Vector3.One / step;
        // Half a cell along the ray: the ray leaves cells on that side, and enters them on the opposite one.
        var side = Vector3.CopySign(new(0.5f), step);
        Vector3 center = new(MaxIndex * 0.5f), reach = side * CellGrid.Size, near = (center - reach - start) * inverse,
            far = (center + reach - start) * inverse;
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
        var position = Vector128.ConvertToInt32Native(Vector3.ClampNative(first, Vector3.Zero, new(MaxIndex)).AsVector128());
        cell = position[0] * AlongX + position[1] * AlongY + position[2] * AlongZ;
        var next = (Vector128.ConvertToSingle(position).AsVector3() + side - start) * inverse;
        (nextX, nextY, nextZ) = (next.X, next.Y, next.Z);
        var delta = Vector3.Abs(inverse);
        (deltaX, deltaY, deltaZ) = (delta.X, delta.Y, delta.Z);
        (stepX, stepY, stepZ) = (step.X > 0 ? AlongX : -AlongX, step.Y > 0 ? AlongY : -AlongY, step.Z > 0 ? AlongZ : -AlongZ);
        directions = (int)Vector128.GreaterThan(step.AsVector128(), Vector128<float>.Zero).ExtractMostSignificantBits();
    }

    public readonly int X => (int)cell & MaxIndex;

    public readonly int Y => (int)cell >> 10;

    public readonly int Z => (int)cell >> 5 & MaxIndex;

    public bool IsStart { get; private set; }

    /// <summary>Distance at which the ray enters the cell.</summary>
    public float Distance { get; private set; }

    /// <summary>The face through which the ray enters the cell.</summary>
    public readonly Face Face
    {
        // A call that isn't inlined would force the whole struct into memory.
        [MethodImpl(MethodImplOptions.AggressiveInlining)]
        get => (Face)EntryFaces[axis * 8 + directions];
    }

    /// <summary>
    /// Indexed by the axis of the last step (times 8) plus one bit for each positive ray direction. A table, because branches would be
    /// mispredicted: the face differs with every ray.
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

    /// <summary>
    /// Continues until the current cell has a cube, which may already be the case. Returns false if the ray ends or leaves the chunk first.
    /// </summary>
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

    /// <summary>Moves to the next cell, with or without a cube. At edges and corners, z comes before y before x.</summary>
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
