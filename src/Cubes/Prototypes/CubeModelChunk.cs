namespace Pavuro.Cubes;

/// <summary>
/// A cubic part of a prototype: its cubes, their mesh, and the scene objects that show the mesh in every world object with this
/// prototype. Hiding and light end at the chunk's border, so that one changed cube makes only its own chunk new.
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
        // Chunks lie centred on the multiples of their size.
        FirstCell = chunkPos * size - IntVector.One * (size / 2);
        Name = $"chunk{ChunkPos.X}.{ChunkPos.Y}.{ChunkPos.Z}";
    }

    public IntVector ChunkPos { get; }

    /// <summary>The cell at the chunk's lowest corner.</summary>
    public IntVector FirstCell { get; }

    /// <summary>The cubes, counted from <see cref="FirstCell"/>.</summary>
    public CellGrid Cells { get; private init; } = new();

    public string Name { get; }

    public int CubeCount => Cells.Count;

    public int TriangleCount { get; private set; }

    /// <summary>How many of the objects with this chunk are in view.</summary>
    public int ActiveInstances { get; set; }

    /// <summary>The box around all cells that can be seen, in the model's space.</summary>
    public Bounds MeshBounds { get; private set; }

    public bool HasMesh => mesh != null;

    public SharedMeshData GetMeshData() => new(mesh = mesh.OrNone() ?? new() { Name = Name }, world.CubeModelMaterial);

    /// <summary>The cube of a cell, empty where there is none.</summary>
    public CubeCell this[IntVector cell]
    {
        get
        {
            var place = cell - FirstCell;
            return Cells[place.X, place.Y, place.Z];
        }
    }

    public Cube? GetCube(IntVector cell)
    {
        var place = cell - FirstCell;
        return Cells.IsSolid(place.X, place.Y, place.Z)
            ? new(Cells[place.X, place.Y, place.Z], Cells.HiddenSides(place.X, place.Y, place.Z))
            : null;
    }

    /// <summary>Stores equal cubes in cells side by side along x, in place of what was there.</summary>
    public void AddToChunk(IntVector cell, CubeCell cube, int length = 1)
    {
        var place = cell - FirstCell;
        Cells.SetRow(place.X, place.Y, place.Z, length, cube);
    }

    public void RemoveFromChunk(IntVector cell)
    {
        var place = cell - FirstCell;
        Cells.Remove(place.X, place.Y, place.Z);
    }

    /// <summary>A cell with a cube.</summary>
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

    /// <summary>Makes the mesh new; everybody who shows the chunk sees it at once.</summary>
    public void RebuildChunk(float scale)
    {
        (MeshBounds, TriangleCount) = CellMeshes.Fill(GetMeshData().Mesh, Cells, FirstCell, scale);
        UpdateInstances();
    }

    /// <summary>Gives a world object its scene object of this chunk.</summary>
    /// <param name="shown">Colliders are there in any case.</param>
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
        Fit(parts.BoxCollider);
        if (cubeModel is ICubeModelCollider solid)
            parts.BoxCollider.SetMeaning(new ChunkShape(solid, this, parts.BoxCollider));
        var instance = new ChunkInstances.ChunkInstanceVariables(copy, parts.BoxCollider, parts.MeshRenderer, parts.MeshFilter);
        // Vehicles and figures come and go by the hour, and nobody tells of each that went.
        if (instances.Count == instances.Capacity)
            instances.RemoveAll(static gone => gone.SceneObject == null);
        instances.Add(instance);
        cubeModel.ChunkInstances.Add(ChunkPos, instance);
    }

    /// <summary>So many objects with this chunk were in view, and are now: without any, the mesh can go until there are some.</summary>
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
        mesh.OrNone()?.Destroy();
        mesh = null;
    }

    /// <summary>Frees the mesh and everything that shows it; the cubes stay.</summary>
    public void Destroy()
    {
        foreach (var instance in instances)
            instance.SceneObject.Destroy();
        instances.Clear();
        mesh.OrNone()?.Destroy();
        mesh = null;
    }

    public CubeModelChunk CloneGeometry(int size, float scale)
    {
        var copy = new CubeModelChunk(world, ChunkPos, size) { Cells = Cells.Copy() };
        copy.RebuildChunk(scale);
        return copy;
    }

    /// <summary>Whether both hold the same cubes in the same cells.</summary>
    public bool CompareGeometry(CubeModelChunk other)
    {
        if (!Cells.Solid.SequenceEqual(other.Cells.Solid) || !Cells.Full.SequenceEqual(other.Cells.Full))
            return false;
        foreach (var (x, y, z) in Cells)
            if (Cells[x, y, z] != other.Cells[x, y, z])
                return false;
        return true;
    }

    /// <summary>Counts the cubes looked at, and those that have the same shape in the other chunk, whatever their materials.</summary>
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
