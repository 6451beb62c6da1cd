namespace Pavuro.Cubes;

/// <summary>
/// A cubic part of a prototype: its cubes, their mesh, and the scene objects that show the mesh in each world object with this prototype.
/// Hidden faces and light are computed separately for each chunk, so a changed cube only requires a new mesh for its own chunk.
/// </summary>
public sealed class CubeModelChunk
{
    readonly ICubeWorld world;
    readonly List<ChunkInstances.ChunkInstanceVariables> instances = [];
    Mesh? mesh;

    public CubeModelChunk(ICubeWorld world, IntVector chunkPos, int size)
    {
        this.world = world;
        ChunkPos = chunkPos;
        // Chunks are centered on the multiples of their size.
        FirstCell = chunkPos * size - IntVector.One * (size / 2);
        Name = $"chunk{ChunkPos.X}.{ChunkPos.Y}.{ChunkPos.Z}";
    }

    public IntVector ChunkPos { get; }

    /// <summary>The cell at the chunk's lowest corner.</summary>
    public IntVector FirstCell { get; }

    /// <summary>The cubes, relative to <see cref="FirstCell"/>.</summary>
    public CellGrid Cells { get; private init; } = new();

    public string Name { get; }

    public int CubeCount => Cells.Count;

    public int TriangleCount { get; private set; }

    /// <summary>The number of visible objects with this chunk.</summary>
    public int ActiveInstances { get; set; }

    /// <summary>The bounding box of all visible cells in model space.</summary>
    public Bounds MeshBounds { get; private set; }

    public bool HasMesh => mesh != null;

    public SharedMeshData GetMeshData() => new(mesh = mesh.OrNull() ?? new() { Name = Name }, world.CubeModelMaterial);

    /// <summary>The cube in a cell, or an empty one.</summary>
    public CubeCell this[IntVector cell]
    {
        get
        {
            var position = cell - FirstCell;
            return Cells[position.X, position.Y, position.Z];
        }
    }

    public Cube? GetCube(IntVector cell)
    {
        var position = cell - FirstCell;
        return Cells.IsSolid(position.X, position.Y, position.Z)
            ? new(Cells[position.X, position.Y, position.Z], Cells.HiddenSides(position.X, position.Y, position.Z))
            : null;
    }

    /// <summary>Sets or replaces equal cubes in adjacent cells along x.</summary>
    public void AddToChunk(IntVector cell, CubeCell cube, int length = 1)
    {
        var position = cell - FirstCell;
        Cells.SetRow(position.X, position.Y, position.Z, length, cube);
    }

    public void RemoveFromChunk(IntVector cell)
    {
        var position = cell - FirstCell;
        Cells.Remove(position.X, position.Y, position.Z);
    }

    /// <summary>Returns any cell with a cube.</summary>
    public IntVector GetFirstSolidCubePos()
    {
        int row = Cells.Solid.IndexOfAnyExcept(0u);
        if (row < 0)
        {
            Log.Error("No cube found in chunk. This is a problem");
            return IntVector.One;
        }
        return FirstCell + new IntVector(BitOperations.TrailingZeroCount(Cells.Solid[row]), row / CellGrid.Size, row % CellGrid.Size);
    }

    /// <summary>Updates the mesh, which is immediately visible in all objects with this chunk.</summary>
    public void RebuildChunk(float scale)
    {
        (MeshBounds, TriangleCount) = CellMeshes.Fill(GetMeshData().Mesh, Cells, FirstCell, scale);
        UpdateInstances();
    }

    /// <summary>Creates the scene object of this chunk for a world object.</summary>
    /// <param name="shown">Whether the renderer is enabled. The collider always is.</param>
    public void SetInstanceDataRef(ICubeModelObject cubeModel, bool shown)
    {
        var (shared, material) = GetMeshData();
        var copy = world.ChunkTemplate.Copy(cubeModel.SceneObject);
        copy.Name = Name;
        copy.Layer = cubeModel.SceneObject.Layer;
        var parts = copy.Get<CubeModelChunkTemplate>()!;
        parts.MeshFilter.Mesh = shared;
        parts.MeshRenderer.SharedMaterial = material;
        parts.MeshRenderer.Enabled = shown;
        if (cubeModel is ICubeModelCollider solid)
            MakeSolid(parts.BoxCollider, solid);
        else
            Fit(parts.BoxCollider);
        var instance = new ChunkInstances.ChunkInstanceVariables(copy, parts.BoxCollider, parts.MeshRenderer, parts.MeshFilter);
        // Vehicles and avatars are created and removed all the time, without notifying the chunk.
        if (instances.Count == instances.Capacity)
            instances.RemoveAll(static gone => gone.SceneObject == null);
        instances.Add(instance);
        cubeModel.ChunkInstances.Add(ChunkPos, instance);
    }

    /// <summary>Gives a collider the shape of the cubes. Queries that hit it return the given world object.</summary>
    public void MakeSolid(BoxCollider collider, ICubeModelCollider cubeModel)
    {
        Fit(collider);
        collider.SetMeaning(new ChunkShape(cubeModel, this, collider));
    }

    /// <summary>Creates or frees the mesh when the number of visible objects changes from or to zero.</summary>
    public void EvaluateReferenceCount(int oldReferenceCount, int newReferenceCount, float scale)
    {
        if (oldReferenceCount == 0 && newReferenceCount > 0)
        {
            RebuildChunk(scale);
            RestoreSharedMeshOnInstances();
            Log.Info("Loading mesh");
        }
        else if (oldReferenceCount > 0 && newReferenceCount == 0)
        {
            RevokeSharedMeshOnInstances();
            Log.Info("Unloading mesh");
        }
    }

    public void RestoreSharedMeshOnInstances()
    {
        var (shared, material) = GetMeshData();
        foreach (var instance in instances)
            (instance.Filter.Mesh, instance.Renderer.SharedMaterial) = (shared, material);
    }

    public void RevokeSharedMeshOnInstances()
    {
        foreach (var instance in instances)
        {
            instance.Filter.Mesh = null;
            instance.Renderer.Enabled = false;
        }
        mesh.OrNull()?.Destroy();
        mesh = null;
    }

    /// <summary>Frees the mesh and its scene objects, but keeps the cubes.</summary>
    public void Destroy()
    {
        foreach (var instance in instances)
            instance.SceneObject.Destroy();
        instances.Clear();
        mesh.OrNull()?.Destroy();
        mesh = null;
    }

    public CubeModelChunk CloneGeometry(int size, float scale)
    {
        var copy = new CubeModelChunk(world, ChunkPos, size) { Cells = Cells.Copy() };
        copy.RebuildChunk(scale);
        return copy;
    }

    /// <summary>Whether both have the same cubes in the same cells.</summary>
    public bool CompareGeometry(CubeModelChunk other)
    {
        if (!Cells.Solid.SequenceEqual(other.Cells.Solid) || !Cells.Full.SequenceEqual(other.Cells.Full))
            return false;
        foreach (var (x, y, z) in Cells)
            if (Cells[x, y, z] != other.Cells[x, y, z])
                return false;
        return true;
    }

    /// <summary>Counts the compared cubes, and those with the same shape in the other chunk. Materials are ignored.</summary>
    public bool CompareGeometry(CubeModelChunk? other, ref int matchingCubeCount, ref int investigatedCubeCount, bool visibleCubesOnly)
    {
        int matching = 0, investigated = 0;
        foreach (var (x, y, z) in Cells)
        {
            if (visibleCubesOnly && Cells.HiddenSides(x, y, z) == CellGrid.AllSides)
                continue;
            investigated++;
            if (other is not null && other.Cells.IsSolid(x, y, z) && other.Cells[x, y, z].Corners == Cells[x, y, z].Corners)
                matching++;
        }
        matchingCubeCount += matching;
        investigatedCubeCount += investigated;
        return matching == investigated;
    }

    void UpdateInstances()
    {
        instances.RemoveAll(instance => instance.SceneObject == null);
        var material = world.CubeModelMaterial;
        foreach (var instance in instances)
        {
            instance.Renderer.SharedMaterial = material;
            Fit(instance.Collider);
            world.UpdateWorldBounds(MeshBounds);
        }
    }

    void Fit(BoxCollider collider)
    {
        collider.Center = MeshBounds.Center;
        collider.Size = MeshBounds.Size;
    }
}

/// <summary>The parts of a chunk's scene object.</summary>
public sealed class CubeModelChunkTemplate : Component
{
    public required MeshFilter MeshFilter { get; set; }

    public required MeshRenderer MeshRenderer { get; set; }

    public required BoxCollider BoxCollider { get; set; }
}
