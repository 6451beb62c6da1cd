namespace Pavuro.Client.Cubes;

/// <summary>
/// Goes along a ray from cell to cell of a chunk: <c>while (walk.FindCube(cells)) { … if (!walk.Step()) break; }</c>.
/// Coordinates are those of <see cref="CellGrid"/>, with cells centred on whole numbers.
/// </summary>
public struct CellWalk
{
    readonly int stepX, stepY, stepZ, lastX, lastY, lastZ;
    readonly float deltaX, deltaY, deltaZ;
    float nextX, nextY, nextZ;

    /// <param name="point">Where the ray comes in; the first cell is the nearest one within the bounds.</param>
    /// <param name="low">The lowest cell to visit.</param>
    /// <param name="high">The highest.</param>
    public CellWalk(Vector3 point, Vector3 direction, IntVector low, IntVector high)
    {
        Begin(point.X, direction.X, low.X, high.X, out int x, out stepX, out lastX, out deltaX, out nextX);
        Begin(point.Y, direction.Y, low.Y, high.Y, out int y, out stepY, out lastY, out deltaY, out nextY);
        Begin(point.Z, direction.Z, low.Z, high.Z, out int z, out stepZ, out lastZ, out deltaZ, out nextZ);
        (X, Y, Z) = (x, y, z);
    }

    public int X { get; private set; }

    public int Y { get; private set; }

    public int Z { get; private set; }

    /// <summary>Goes on until the cell has a cube, which may be at once; false when the ray left the bounds.</summary>
    public bool FindCube(CellGrid cells)
    {
        var solid = cells.Solid;
        int x = X, y = Y, z = Z, row = CellGrid.RowOf(y, z), rowsAlongY = stepY * CellGrid.Size;
        float atX = nextX, atY = nextY, atZ = nextZ;
        bool found;
        while (!(found = (solid[row] >> x & 1) != 0))
        {
            if (atX < atY && atX < atZ)
            {
                if (x == lastX)
                    break;
                x += stepX;
                atX += deltaX;
            }
            else if (atY < atZ)
            {
                if (y == lastY)
                    break;
                y += stepY;
                row += rowsAlongY;
                atY += deltaY;
            }
            else
            {
                if (z == lastZ)
                    break;
                z += stepZ;
                row += stepZ;
                atZ += deltaZ;
            }
        }
        (X, Y, Z, nextX, nextY, nextZ) = (x, y, z, atX, atY, atZ);
        return found;
    }

    /// <summary>To the next cell, whatever it holds; false when that lies outside the bounds. Where two are equally near, z goes before y before x.</summary>
    public bool Step()
    {
        if (nextX < nextY && nextX < nextZ)
        {
            if (X == lastX)
                return false;
            X += stepX;
            nextX += deltaX;
        }
        else if (nextY < nextZ)
        {
            if (Y == lastY)
                return false;
            Y += stepY;
            nextY += deltaY;
        }
        else
        {
            if (Z == lastZ)
                return false;
            Z += stepZ;
            nextZ += deltaZ;
        }
        return true;
    }

    static void Begin(float point, float direction, int low, int high, out int cell, out int step, out int last, out float delta, out float next)
    {
        cell = Math.Clamp((int)MathF.Floor(point + 0.5f), low, high);
        step = direction > 0 ? 1 : direction < 0 ? -1 : 0;
        last = step > 0 ? high : step < 0 ? low : cell;
        // A ray that runs along a border never crosses it.
        delta = step == 0 ? float.PositiveInfinity : step / direction;
        next = step == 0 ? float.PositiveInfinity : (cell + step * 0.5f - point) / direction;
    }
}
