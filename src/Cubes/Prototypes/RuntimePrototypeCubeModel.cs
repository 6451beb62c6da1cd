namespace Pavuro.Cubes;

/// <summary>
/// The cubes of one model, shown by any number of world objects. A change holds at once; the chunks it touched are meshed late in
/// the frame by <see cref="QBWorldInventory"/>, and whoever shows the model hears of it then. Changes made here also wait to be
/// sent; those from the server and from explosions don't.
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

    /// <summary>The server's number for it; -1 while it has none.</summary>
    public int PrototypeId { get; set; } = -1;

    public int AuthorProfileID { get; set; }

    /// <summary>The scale of the objects that show it.</summary>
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

    /// <summary>The cube of a cell, empty where there is none.</summary>
    public CubeCell this[IntVector cell] => chunks.TryGetValue(ChunkOf(cell), out var chunk) ? chunk[cell] : default;

    /// <summary>A copy of a cell's cube, or null. Where only a look is needed, the indexer does without one.</summary>
    public Cube? GetCube(IntVector cell) => chunks.TryGetValue(ChunkOf(cell), out var chunk) ? chunk.GetCube(cell) : null;

    public IntVector ChunkOf(IntVector cell) => GridPoints.CubePosToChunk(cell, ChunkSize);

    /// <summary>Makes a cell's position one within its chunk, counted from the chunk's middle.</summary>
    public void CubePosToChunkPos(ref IntVector cell) => cell -= ChunkOf(cell) * ChunkSize;

    /// <summary>A place somewhere on the model, for effects.</summary>
    public Vector3 GetRandomCubePos(SceneObject model)
    {
        if (chunks.Count == 0)
            return model.Transform.Position;
        var chunk = chunks.Values.ElementAt(Random.Shared.Next(chunks.Count));
        return GridPoints.LocalToWorld(model, chunk.GetFirstSolidCubePos());
    }

    /// <summary>Takes over a prototype of the server, with all chunks meshed.</summary>
    public void Create(int id, int authorProfileId, float scale, byte[] data)
    {
        foreach (var _ in CreateInSteps(id, authorProfileId, scale, data))
        {
        }
    }

    /// <summary>The same for large ones, a thousand rows or a chunk in each step.</summary>
    internal IEnumerable<object?> CreateInSteps(int id, int authorProfileId, float scale, byte[] data)
    {
        Scale = scale;
        PrototypeId = id;
        AuthorProfileID = authorProfileId;
        int refused = 0;
        for (var next = new CubeRowReader(data).Next; next.Left > 0;)
        {
            refused += ReadRows(data, ref next);
            yield return null;
        }
        if (refused > 0)
            Log.Warning($"{refused} cubes of prototype {id} have corners that no cube can have; they are left out.");
        foreach (var chunk in chunks.Values.ToArray())
        {
            chunk.RebuildChunk(Scale);
            yield return null;
        }
        PrototypeState = PrototypeState.Registered;
    }

    /// <summary>Another chunk size, a power of two up to that of <see cref="CellGrid"/>, for a prototype without cubes.</summary>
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

    /// <summary>Drops all cubes here alone.</summary>
    public void RemoveAllCubesLocal()
    {
        foreach (var chunk in chunks.Values.ToArray())
            RemoveChunk(chunk);
    }

    /// <summary>The same model for itself: unknown to the server, shown by nobody.</summary>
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

    /// <summary>Counts this model's cubes, and those that the other has in the same shape.</summary>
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

    /// <summary>Returns how many cubes can't be.</summary>
    int ReadRows(byte[] data, ref CubeRowReader.Place next)
    {
        const int Most = 1000;
        int refused = 0;
        var rows = new CubeRowReader(data, next);
        for (int i = 0; i < Most && rows.MoveNext(); i++)
        {
            if (rows.Current.Cube.HasValidCorners)
                AddRow(rows.Current);
            else
                refused += rows.Current.Length;
        }
        next = rows.Next;
        return refused;
    }

    void AddRow(CubeRow row)
    {
        for (int done = 0; done < row.Length;)
        {
            var cell = new IntVector(row.Start.X + done, row.Start.Y, row.Start.Z);
            var chunk = ChunkFor(cell);
            // Up to the chunk's border, or to the end of the world.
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

/// <summary>Whether the server knows a prototype yet.</summary>
public enum PrototypeState
{
    Registered,
    Pending,
}
