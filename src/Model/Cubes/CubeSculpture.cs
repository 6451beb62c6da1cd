namespace Pavuro.Model;

/// <summary>A cube model in the making. x goes to the right, y up and z away.</summary>
public sealed class CubeSculpture
{
    readonly Dictionary<IntVector, CubeCell> cells;
    readonly IntVector origin;
    readonly int turns;

    public CubeSculpture() => cells = [];

    CubeSculpture(CubeSculpture whole, IntVector origin, int turns) => (cells, this.origin, this.turns) = (whole.cells, origin, turns & 3);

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
                value = Cut.Turn(value);
            cells[Place(x, y, z)] = value;
        }
    }

    /// <summary>The same model seen from another cell, and turned by quarters from the far side to the right.</summary>
    public CubeSculpture From(int x, int y, int z, int quarters = 0) => new(this, Place(x, y, z), turns + quarters);

    public void Put(int x, int y, int z, byte material) => this[x, y, z] = new(material);

    /// <summary>Fills everything between two cells, both included.</summary>
    public void Fill(int x0, int y0, int z0, int x1, int y1, int z1, CubeCell cube)
    {
        for (int x = x0; x <= x1; x++)
            for (int y = y0; y <= y1; y++)
                for (int z = z0; z <= z1; z++)
                    this[x, y, z] = cube;
    }

    public void Fill(int x0, int y0, int z0, int x1, int y1, int z1, byte material) => Fill(x0, y0, z0, x1, y1, z1, new CubeCell(material));

    public void Clear(int x0, int y0, int z0, int x1, int y1, int z1) => Fill(x0, y0, z0, x1, y1, z1, default(CubeCell));

    /// <summary>A ball, or an egg when it has a height of its own.</summary>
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

    /// <summary>Lays another material over everything that lies open to the sky.</summary>
    public void Cover(byte material)
    {
        foreach (var (cell, cube) in cells.ToArray())
            if (!IsFilled(cell, 0, 1, 0))
                cells[cell] = Cut.Cover(cube, material);
    }

    /// <summary>Whether cubes cover all six sides of a cell.</summary>
    public bool IsBuried(IntVector cell) =>
        IsFilled(cell, 1, 0, 0) && IsFilled(cell, -1, 0, 0) && IsFilled(cell, 0, 1, 0) && IsFilled(cell, 0, -1, 0) &&
        IsFilled(cell, 0, 0, 1) && IsFilled(cell, 0, 0, -1);

    /// <summary>Takes the edges off everything made of the given materials, but not where it stands on the ground, at height 0.</summary>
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
    /// Moves corners inwards by quarters. A corner can move along an axis where nothing touches it from outside; the function hears
    /// of each axis 1 where it can. All cubes that meet in a point move it alike, so that no gaps open.
    /// </summary>
    public void Wear(byte[] materials, Func<IntVector, int, int, int, (int X, int Y, int Z)> steps)
    {
        foreach (var (cell, cube) in cells.ToArray())
        {
            if (!materials.Contains(cube[Face.Left]) || IsBuried(cell))
                continue;
            cells[cell] = Cut.Move(cube, (end, at) =>
            {
                if (at.X != 4 * end.X || at.Z != 4 * end.Z)
                    return at;   // moved on purpose
                // A top that was lowered goes with the corner below it.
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
