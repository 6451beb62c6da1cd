namespace Pavuro.Cubes;

/// <summary>
/// The cubes of one model, which any number of world objects can share. Changes apply immediately. Later in the frame,
/// <see cref="QBWorldInventory"/> updates the meshes of the changed chunks and notifies the objects. Local changes are queued for the
/// server, unlike those from the server and from explosions.
/// </summary>
public sealed partial class RuntimePrototypeCubeModel
{
    readonly QBWorldInventory inventory;
    readonly Dictionary<IntVector, CubeModelChunk> chunks = [];

    public RuntimePrototypeCubeModel(QBWorldInventory inventory) => this.inventory = inventory;

    public RuntimePrototypeCubeModel(QBWorldInventory inventory, int id, int authorProfileId, float scale, byte[] data) : this(inventory) =>
        Create(id, authorProfileId, scale, data);

    public RuntimePrototypeCubeModel(QBWorldInventory inventory, int id, int authorProfileId, float scale, byte[] data,
        int chunkSize) : this(inventory)
    {
        FineGrainedTerrainOverrideChunkSize(chunkSize);
        Create(id, authorProfileId, scale, data);
    }

    /// <summary>The id on the server; -1 if it has none yet.</summary>
    public int PrototypeId { get; set; } = -1;

    public int AuthorProfileID { get; set; }

    /// <summary>The scale of the objects with this prototype.</summary>
    public float Scale { get; set; } = 1;

    /// <summary>Cells along each side of a chunk.</summary>
    public int ChunkSize { get; private set; } = CellGrid.Size;

    public IReadOnlyDictionary<IntVector, CubeModelChunk> Chunks => chunks;

    public int CubeCount
    {
        get
        {
            int count = 0;
            foreach (var chunk in chunks.Values)
                count += chunk.CubeCount;
            return count;
        }
    }

    public bool ContainsCubes => CubeCount != 0;

    /// <summary>The cube in a cell, or an empty one.</summary>
    public CubeCell this[IntVector cell] => chunks.TryGetValue(ChunkOf(cell), out var chunk) ? chunk[cell] : default;

    /// <summary>An editable copy of a cell's cube, or null. To only read the cube, use the indexer, which doesn't allocate.</summary>
    public Cube? GetCube(IntVector cell) => chunks.TryGetValue(ChunkOf(cell), out var chunk) ? chunk.GetCube(cell) : null;

    public IntVector ChunkOf(IntVector cell) => GridPoints.CubePosToChunk(cell, ChunkSize);

    /// <summary>Converts a cell's position to one relative to its chunk's center.</summary>
    public void CubePosToChunkPos(ref IntVector cell) => cell -= ChunkOf(cell) * ChunkSize;

    /// <summary>A random position on the model, for effects.</summary>
    public Vector3 GetRandomCubePos(SceneObject model)
    {
        if (chunks.Count == 0)
            return model.Transform.Position;
        var chunk = chunks.Values.ElementAt(Random.Shared.Next(chunks.Count));
        return GridPoints.LocalToWorld(model, chunk.GetFirstSolidCubePos());
    }

    /// <summary>Loads a prototype from the server and creates the meshes of all chunks.</summary>
    public void Create(int id, int authorProfileId, float scale, byte[] data)
    {
        foreach (var _ in CreateInSteps(id, authorProfileId, scale, data))
        {
        }
    }

    /// <summary>The same in steps of a thousand rows or one chunk, for large prototypes.</summary>
    internal IEnumerable<object?> CreateInSteps(int id, int authorProfileId, float scale, byte[] data)
    {
        Scale = scale;
        PrototypeId = id;
        AuthorProfileID = authorProfileId;
        int invalidCount = 0;
        for (var next = new CubeRowReader(data).Next; next.Left > 0;)
        {
            invalidCount += ReadRows(data, ref next);
            yield return null;
        }
        if (invalidCount > 0)
            Log.Warning($"{invalidCount} cubes of prototype {id} have invalid corners and were ignored.");
        foreach (var chunk in chunks.Values.ToArray())
        {
            chunk.RebuildChunk(Scale);
            yield return null;
        }
        PrototypeState = PrototypeState.Registered;
    }

    /// <summary>Sets the chunk size, a power of two up to that of <see cref="CellGrid"/>. The prototype must not have cubes yet.</summary>
    public void FineGrainedTerrainOverrideChunkSize(int size)
    {
        Log.Info("ChunkSize overwritten");
        if (!BitOperations.IsPow2(size) || size > CellGrid.Size)
            Log.Error("Not power of 2");
        else if (ContainsCubes)
            Log.Error("Can not override chunk size if cubes already present");
        else
            ChunkSize = size;
    }

    /// <summary>Removes all cubes locally.</summary>
    public void RemoveAllCubesLocal()
    {
        foreach (var chunk in chunks.Values.ToArray())
            RemoveChunk(chunk);
    }

    /// <summary>Copies the model. The copy is unknown to the server and not used by any object.</summary>
    public RuntimePrototypeCubeModel CloneGeometry(bool withDeltaCubes)
    {
        var copy = new RuntimePrototypeCubeModel(inventory)
        {
            Scale = Scale,
            AuthorProfileID = AuthorProfileID,
            ChunkSize = ChunkSize,
            DeltaCubes = withDeltaCubes ? new(DeltaCubes) : new(),
        };
        foreach (var (chunkPos, chunk) in chunks)
            copy.chunks.Add(chunkPos, chunk.CloneGeometry(ChunkSize, Scale));
        return copy;
    }

    /// <summary>Whether both models have the same cubes.</summary>
    public bool CompareGeometry(RuntimePrototypeCubeModel other)
    {
        if (CubeCount != other.CubeCount)
            return false;
        foreach (var (chunkPos, chunk) in chunks)
            if (!other.chunks.TryGetValue(chunkPos, out var twin) || !chunk.CompareGeometry(twin))
                return false;
        return true;
    }

    /// <summary>Counts this model's cubes, and those with the same shape in the other model.</summary>
    public void CompareGeometryDetailed(RuntimePrototypeCubeModel other, bool visibleCubesOnly, ref int matchingCubeCount,
        ref int investigatedCubeCount)
    {
        foreach (var (chunkPos, chunk) in chunks)
            chunk.CompareGeometry(other.chunks.GetValueOrDefault(chunkPos), ref matchingCubeCount, ref investigatedCubeCount,
                visibleCubesOnly);
    }

    void AddToChunk(IntVector cell, CubeCell cube, MeshGeneratePriority priority)
    {
        var chunk = ChunkFor(cell);
        chunk.AddToChunk(cell, cube);
        AddToDirtyChunks(chunk.ChunkPos, priority);
    }

    void RemoveFromChunk(IntVector cell, MeshGeneratePriority priority)
    {
        if (!chunks.TryGetValue(ChunkOf(cell), out var chunk))
            return;
        chunk.RemoveFromChunk(cell);
        if (chunk.CubeCount > 0)
            AddToDirtyChunks(chunk.ChunkPos, priority);
        else
            RemoveChunk(chunk);
    }

    /// <summary>Returns the number of invalid cubes.</summary>
    int ReadRows(byte[] data, ref CubeRowReader.Place next)
    {
        const int MaxRows = 1000;
        int invalidCount = 0;
        var rows = new CubeRowReader(data, next);
        for (int i = 0; i < MaxRows && rows.MoveNext(); i++)
        {
            if (rows.Current.Cube.HasValidCorners)
                AddRow(rows.Current);
            else
                invalidCount += rows.Current.Length;
        }
        next = rows.Next;
        return invalidCount;
    }

    void AddRow(CubeRow row)
    {
        for (int done = 0; done < row.Length;)
        {
            var cell = new IntVector(row.Start.X + done, row.Start.Y, row.Start.Z);
            var chunk = ChunkFor(cell);
            // Up to the chunk's border, or the end of the world.
            int length = Math.Min(row.Length - done, Math.Min(ChunkSize - (cell - chunk.FirstCell).X, short.MaxValue + 1 - cell.X));
            chunk.AddToChunk(cell, row.Cube, length);
            done += length;
        }
    }

    CubeModelChunk ChunkFor(IntVector cell)
    {
        var chunkPos = ChunkOf(cell);
        if (chunks.TryGetValue(chunkPos, out var chunk))
            return chunk;
        chunk = new(inventory.World, chunkPos, ChunkSize);
        chunks.Add(chunkPos, chunk);
        foreach (var model in instances.Values)
            chunk.SetInstanceDataRef(model, IsShown(model));
        return chunk;
    }

    void RemoveChunk(CubeModelChunk chunk)
    {
        chunk.Destroy();
        chunks.Remove(chunk.ChunkPos);
        foreach (var model in instances.Values)
            model.ChunkInstances.Remove(chunk.ChunkPos);
    }
}

/// <summary>Whether the server knows the prototype.</summary>
public enum PrototypeState
{
    Registered,
    Pending,
}
