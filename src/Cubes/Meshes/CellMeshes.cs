namespace Pavuro.Cubes;

/// <summary>Makes what is drawn of cubes.</summary>
public static class CellMeshes
{
    /// <summary>Up to which models are small: their cubes are a tenth of a unit.</summary>
    const float SmallScale = 0.1f;

    /// <summary>So many times their width away small cubes melt into each other.</summary>
    const float FarCubes = 180;

    /// <summary>
    /// The mesh of a shape that fits into a chunk. Like every cube model it counts in cells, whose middles lie on whole numbers.
    /// </summary>
    /// <param name="scale">The width of a cell where it will stand.</param>
    public static Mesh Create(string name, IReadOnlyDictionary<IntVector, CubeCell> cells, float scale)
    {
        var (grid, first) = Place(cells);
        return Create(name, grid, first, scale);
    }

    /// <inheritdoc cref="Create(string, IReadOnlyDictionary{IntVector, CubeCell}, float)"/>
    /// <param name="first">The cell that lies in the grid's corner.</param>
    public static Mesh Create(string name, CellGrid cells, IntVector first, float scale)
    {
        var mesh = new Mesh { Name = name };
        Fill(mesh, cells, first, scale);
        return mesh;
    }

    /// <summary>Puts a shape into a grid, whose corner is the lowest cell on every axis.</summary>
    public static (CellGrid Cells, IntVector First) Place(IReadOnlyDictionary<IntVector, CubeCell> cells)
    {
        var first = cells.Keys.Aggregate((a, b) => new(Math.Min(a.X, b.X), Math.Min(a.Y, b.Y), Math.Min(a.Z, b.Z)));
        var grid = new CellGrid();
        foreach (var (cell, cube) in cells)
        {
            var place = cell - first;
            grid.Set(place.X, place.Y, place.Z, cube);
        }
        return (grid, first);
    }

    /// <summary>Tells the box around what can be seen of the cubes, and how many triangles that takes.</summary>
    internal static (Bounds Bounds, int Triangles) Fill(Mesh mesh, CellGrid cells, IntVector firstCell, float scale)
    {
        var filled = FillOne(mesh, cells, firstCell, scale);
        // The cubes of small things, as figures are, stand in many places and can't be told apart from afar.
        if (scale <= SmallScale)
        {
            if (mesh.FarShape == null)
                mesh.FarShape = new() { Name = mesh.Name };
            mesh.FarFrom = scale * FarCubes;
            FillOne(mesh.FarShape, FarShape.Of(cells), firstCell, scale);
            mesh.IsDrawnTogether = mesh.FarShape.IsDrawnTogether = true;
        }
        return filled;
    }

    static (Bounds Bounds, int Triangles) FillOne(Mesh mesh, CellGrid cells, IntVector firstCell, float scale)
    {
        var mesher = MeshDataPool.Mesher;
        mesher.Build(cells);
        var corner = firstCell.ToVector3();
        var origin = corner - new Vector3(0.5f);
        var bounds = new Bounds(mesher.Bounds.Center + origin, mesher.Bounds.Size);
        // A tile spans two units of the world that the model stands in. Whole tiles are left out, so that far chunks stay exact.
        var tiles = corner * (scale / 2);
        // What is smaller than a tile lies in its middle: no seam runs through a face.
        if (scale <= SmallScale)
            tiles += new Vector3(0.5f, 0, 0.5f);
        tiles -= new Vector3(MathF.Floor(tiles.X), MathF.Floor(tiles.Y), MathF.Floor(tiles.Z));
        int plain = mesher.PutRareLast();
        mesh.SetPackedQuads(CubeVertex.Layout, mesher.Vertices, bounds,
            new(origin, CubeVertex.Step, new(tiles, CubeVertex.Step * scale / 2), plain));
        return (bounds, mesher.QuadCount * 2);
    }
}
