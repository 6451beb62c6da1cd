namespace Pavuro.Model;

/// <summary>Builds a cube model. x points right, y up and z away from the viewer.</summary>
public sealed class CubeModelBuilder
{
    readonly Dictionary<IntVector, CubeCell> cells;
    readonly IntVector origin;
    readonly int turns;

    public CubeModelBuilder() => cells = [];

    CubeModelBuilder(CubeModelBuilder whole, IntVector origin, int turns) =>
        (cells, this.origin, this.turns) = (whole.cells, origin, turns & 3);

    public IReadOnlyDictionary<IntVector, CubeCell> Cells => cells;

    public CubeCell this[int x, int y, int z]
    {
        get => cells.GetValueOrDefault(Place(x, y, z));
        set
        {
            if (value.IsEmpty)
            {
                cells.Remove(Place(x, y, z));
                return;
            }
            for (int i = 0; i < turns; i++)
                value = CubeShapes.Turn(value);
            cells[Place(x, y, z)] = value;
        }
    }

    /// <summary>The same model, relative to another cell and rotated in quarter turns, from the far side to the right.</summary>
    public CubeModelBuilder From(int x, int y, int z, int quarters = 0) => new(this, Place(x, y, z), turns + quarters);

    public void Put(int x, int y, int z, byte material) => this[x, y, z] = new(material);

    /// <summary>Fills all cells between two corners, including both.</summary>
    public void Fill(int x0, int y0, int z0, int x1, int y1, int z1, CubeCell cube)
    {
        for (int x = x0; x <= x1; x++)
            for (int y = y0; y <= y1; y++)
                for (int z = z0; z <= z1; z++)
                    this[x, y, z] = cube;
    }

    public void Fill(int x0, int y0, int z0, int x1, int y1, int z1, byte material) => Fill(x0, y0, z0, x1, y1, z1, new CubeCell(material));

    public void Clear(int x0, int y0, int z0, int x1, int y1, int z1) => Fill(x0, y0, z0, x1, y1, z1, default(CubeCell));

    /// <summary>Adds a sphere, or an ellipsoid if the height differs.</summary>
    public void Ball(float x, float y, float z, float radius, byte material, float? height = null) =>
        Ball(x, y, z, radius, new CubeCell(material), height);

    public void Ball(float x, float y, float z, float radius, CubeCell cube, float? height = null)
    {
        float tall = height ?? radius;
        for (int i = (int)MathF.Floor(x - radius); i <= x + radius; i++)
            for (int j = (int)MathF.Floor(y - tall); j <= y + tall; j++)
                for (int k = (int)MathF.Floor(z - radius); k <= z + radius; k++)
                    if (Square((i - x) / radius) + Square((j - y) / tall) + Square((k - z) / radius) <= 1)
                        this[i, j, k] = cube;

        static float Square(float value) => value * value;
    }

    /// <summary>Changes the top material of all cubes without another cube above them.</summary>
    public void Cover(byte material)
    {
        foreach (var (cell, cube) in cells.ToArray())
            if (!IsFilled(cell, 0, 1, 0))
                cells[cell] = CubeShapes.Cover(cube, material);
    }

    /// <summary>Whether a cell has adjacent cubes on all six sides.</summary>
    public bool IsBuried(IntVector cell) =>
        IsFilled(cell, 1, 0, 0) && IsFilled(cell, -1, 0, 0) && IsFilled(cell, 0, 1, 0) && IsFilled(cell, 0, -1, 0) &&
        IsFilled(cell, 0, 0, 1) && IsFilled(cell, 0, 0, -1);

    /// <summary>Bevels all edges of cubes made of the given materials, except where they touch the ground at height 0.</summary>
    public void Round(params byte[] materials)
    {
        var feet = cells.Where(cell => cell.Key.Y == 0 && !IsFilled(cell.Key, 0, -1, 0))
            .Select(cell => new IntVector((int)cell.Key.X, -1, cell.Key.Z)).ToArray();
        foreach (var foot in feet)
            cells[foot] = new(materials[0]);
        Wear(materials, (_, x, y, z) => x + y + z > 1 ? (x, y, z) : default);
        foreach (var foot in feet)
            cells.Remove(foot);
    }

    /// <summary>
    /// Moves corners inwards in quarter steps. Corners can only move along axes on which no other cube touches them from outside; the
    /// function receives 1 for each such axis, else 0. All cubes that share a corner move it equally, so there are no gaps.
    /// </summary>
    public void Wear(byte[] materials, Func<IntVector, int, int, int, (int X, int Y, int Z)> steps)
    {
        foreach (var (cell, cube) in cells.ToArray())
        {
            if (!materials.Contains(cube[Face.Left]) || IsBuried(cell))
                continue;
            cells[cell] = CubeShapes.Move(cube, (end, at) =>
            {
                if (at.X != 4 * end.X || at.Z != 4 * end.Z)
                    return at;   // already moved deliberately
                // A lowered top corner moves with the corner below it.
                bool isLevel = at.Y == 4 * end.Y;
                int level = isLevel ? end.Y : 1 - end.Y, x = 2 * end.X - 1, y = 2 * level - 1, z = 2 * end.Z - 1;
                bool edgeXY = IsFilled(cell, x, y, 0), edgeXZ = IsFilled(cell, x, 0, z), edgeYZ = IsFilled(cell, 0, y, z),
                    corner = IsFilled(cell, x, y, z);
                int freeX = IsFilled(cell, x, 0, 0) || edgeXY || edgeXZ || corner ? 0 : 1;
                int freeY = IsFilled(cell, 0, y, 0) || edgeXY || edgeYZ || corner ? 0 : 1;
                int freeZ = IsFilled(cell, 0, 0, z) || edgeXZ || edgeYZ || corner ? 0 : 1;
                var step = steps(new(cell.X + end.X, cell.Y + level, cell.Z + end.Z), freeX, freeY, freeZ);
                return (at.X - x * step.X, isLevel ? at.Y - y * step.Y : at.Y, at.Z - z * step.Z);
            });
        }
    }

    bool IsFilled(IntVector cell, int x, int y, int z) => cells.ContainsKey(new(cell.X + x, cell.Y + y, cell.Z + z));

    IntVector Place(int x, int y, int z)
    {
        for (int i = 0; i < turns; i++)
            (x, z) = (z, -x);
        return new(origin.X + x, origin.Y + y, origin.Z + z);
    }
}
