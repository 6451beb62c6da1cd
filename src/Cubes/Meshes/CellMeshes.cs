namespace Pavuro.Cubes;

/// <summary>Creates meshes from cubes.</summary>
public static class CellMeshes
{
    /// <summary>Maximum scale of small models: their cubes are a tenth of a unit.</summary>
    const float MaxSmallScale = 0.1f;

    /// <summary>Distance, as a multiple of the cube size, from which small cubes can't be distinguished.</summary>
    const float LodDistance = 180;

    /// <summary>
    /// Creates the mesh of a model that fits into a chunk. As for all cube models, the unit is a cell, and cells are centered on integer
    /// coordinates.
    /// </summary>
    /// <param name="scale">The width of a cell in the world.</param>
    public static Mesh Create(string name, IReadOnlyDictionary<IntVector, CubeCell> cells, float scale)
    {
        var (grid, first) = Place(cells);
        return Create(name, grid, first, scale);
    }

    /// <inheritdoc cref="Create(string, IReadOnlyDictionary{IntVector, CubeCell}, float)"/>
    /// <param name="first">The cell in the grid's corner.</param>
    public static Mesh Create(string name, CellGrid cells, IntVector first, float scale)
    {
        var mesh = new Mesh { Name = name };
        Fill(mesh, cells, first, scale);
        return mesh;
    }

    /// <summary>Puts a model into a grid. The grid's corner is the lowest cell on each axis.</summary>
    public static (CellGrid Cells, IntVector First) Place(IReadOnlyDictionary<IntVector, CubeCell> cells)
    {
        var first = cells.Keys.Aggregate((a, b) => new(Math.Min(a.X, b.X), Math.Min(a.Y, b.Y), Math.Min(a.Z, b.Z)));
        var grid = new CellGrid();
        foreach (var (cell, cube) in cells)
        {
            var position = cell - first;
            grid.Set(position.X, position.Y, position.Z, cube);
        }
        return (grid, first);
    }

    /// <summary>Returns the bounding box of all visible faces, and the number of triangles.</summary>
    internal static (Bounds Bounds, int Triangles) Fill(Mesh mesh, CellGrid cells, IntVector firstCell, float scale)
    {
        var filled = FillOne(mesh, cells, firstCell, scale);
        // Small models, such as avatars, appear many times, and their cubes can't be distinguished from a distance.
        if (scale <= MaxSmallScale)
        {
            if (mesh.LodMesh == null)
                mesh.LodMesh = new() { Name = mesh.Name };
            mesh.FarFrom = scale * LodDistance;
            FillOne(mesh.LodMesh, LodMeshBuilder.Of(cells), firstCell, scale);
            mesh.IsDrawnTogether = mesh.LodMesh.IsDrawnTogether = true;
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
        // A tile is two world units wide. Whole tiles are subtracted, so that distant chunks remain precise.
        var tiles = corner * (scale / 2);
        // Models smaller than a tile are placed at its center, so that no seam crosses a face.
        if (scale <= MaxSmallScale)
            tiles += new Vector3(0.5f, 0, 0.5f);
        tiles -= new Vector3(MathF.Floor(tiles.X), MathF.Floor(tiles.Y), MathF.Floor(tiles.Z));
        int plain = mesher.PutRareLast();
        mesh.SetPackedQuads(CubeVertex.Layout, mesher.Vertices, bounds,
            new(origin, CubeVertex.Step, new(tiles, CubeVertex.Step * scale / 2), plain));
        return (bounds, mesher.QuadCount * 2);
    }
}
