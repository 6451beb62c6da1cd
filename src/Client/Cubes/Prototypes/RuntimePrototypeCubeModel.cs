namespace Pavuro.Client.Cubes;

/// <summary>
/// The cubes of one model, shown by any number of world objects. A change holds at once; the chunks it touched are meshed late in
/// the frame by <see cref="QBWorldInventory"/>, and whoever shows the model hears of it then. Changes made here also wait to be
/// sent; those from the server and from explosions don't.
/// </summary>
public sealed class RuntimePrototypeCubeModel
{
    readonly QBWorldInventory inventory;
    readonly Dictionary<IntVector, CubeModelChunk> chunks = [];
    readonly Dictionary<int, ICubeModelObject> instances = [];
    readonly List<byte> pendingDeltaCubes = [];

    // The second one serves while the first is worked off, which may make chunks dirty again.
    HashSet<IntVector> dirtyChunks = [], generatedChunks = [];
    PrototypeState prototypeState = PrototypeState.Pending;

    public RuntimePrototypeCubeModel(QBWorldInventory inventory) => this.inventory = inventory;

    public RuntimePrototypeCubeModel(QBWorldInventory inventory, int id, int authorProfileId, float scale, byte[] data) : this(inventory) =>
        Create(id, authorProfileId, scale, data);

    public RuntimePrototypeCubeModel(QBWorldInventory inventory, int id, int authorProfileId, float scale, byte[] data, int chunkSize) : this(inventory)
    {
        FineGrainedTerrainOverrideChunkSize(chunkSize);
        Create(id, authorProfileId, scale, data);
    }

    /// <summary>The chunks that were just meshed; the set serves again for the next ones.</summary>
    public event Action<IReadOnlySet<IntVector>>? DirtyChunksRegenerated;

    public event Action<IntVector>? OnChunkRebuilt;

    /// <summary>The server's number for it; -1 while it has none.</summary>
    public int PrototypeId { get; set; } = -1;

    public int AuthorProfileID { get; set; }

    /// <summary>The scale of the objects that show it.</summary>
    public float Scale { get; set; } = 1;

    /// <summary>The highest priority among the chunks that wait for a mesh.</summary>
    public MeshGeneratePriority MeshGeneratePriority { get; private set; }

    /// <summary>Cells along each side of a chunk.</summary>
    public int ChunkSize { get; private set; } = CellGrid.Size;

    public IReadOnlyDictionary<IntVector, CubeModelChunk> Chunks => chunks;

    public int InstancesCount => instances.Count;

    /// <summary>
    /// Whether another object may show it as well. One that waits for its own counts: the server may leave this one to it, if another
    /// player asked first for the rest.
    /// </summary>
    public bool IsShared => instances.Count > 1 || inventory.IsLeaving(PrototypeId);

    /// <summary>The world objects that show it.</summary>
    public IReadOnlyCollection<int> Instances => instances.Keys;

    public DeltaCubes DeltaCubes { get; private init; } = new();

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

    /// <summary>
    /// Once the server knows the prototype, everything that was kept for it leaves in one message. The id must be set before.
    /// </summary>
    public PrototypeState PrototypeState
    {
        get => prototypeState;
        set
        {
            if (value == PrototypeState.Pending)
            {
                PrototypeId = -1;
            }
            else if (PrototypeId == -1)
            {
                Log.Error("prototypeId is -1 which means that is it no yet assigned");
            }
            else if (pendingDeltaCubes.Count > 0)
            {
                inventory.World.UpdatePrototype(PrototypeId, [.. pendingDeltaCubes]);
                pendingDeltaCubes.Clear();
            }
            prototypeState = value;
        }
    }

    /// <summary>The cube of a cell, empty where there is none.</summary>
    public CubeCell this[IntVector cell] => chunks.TryGetValue(ChunkOf(cell), out var chunk) ? chunk[cell] : default;

    /// <summary>A copy of a cell's cube, or null. Where only a look is needed, the indexer does without one.</summary>
    public Cube? GetCube(IntVector cell) => chunks.TryGetValue(ChunkOf(cell), out var chunk) ? chunk.GetCube(cell) : null;

    public IntVector ChunkOf(IntVector cell) => SharedCubeFunctions.CubePosToChunk(cell, ChunkSize);

    /// <summary>Makes a cell's position one within its chunk, counted from the chunk's middle.</summary>
    public void CubePosToChunkPos(ref IntVector cell) => cell -= ChunkOf(cell) * ChunkSize;

    /// <summary>A place somewhere on the model, for effects.</summary>
    public Vector3 GetRandomCubePos(SceneObject model)
    {
        if (chunks.Count == 0)
            return model.Transform.Position;
        var chunk = chunks.Values.ElementAt(Random.Shared.Next(chunks.Count));
        return SharedCubeFunctions.LocalToWorld(model, chunk.GetFirstSolidCubePos());
    }

    /// <summary>Takes over a prototype of the server, with all chunks meshed.</summary>
    public void Create(int id, int authorProfileId, float scale, byte[] data)
    {
        Scale = scale;
        PrototypeId = id;
        AuthorProfileID = authorProfileId;
        int refused = 0;
        foreach (var row in new CubeRowReader(data))
        {
            if (row.Cube.HasValidCorners)
                AddRow(row);
            else
                refused += row.Length;
        }
        if (refused > 0)
            Log.Warning($"{refused} cubes of prototype {id} have corners that no cube can have; they are left out.");
        RebuildPrototypeMesh();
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

    /// <summary>False when the cell has a cube already.</summary>
    public bool AddCube(IntVector cell, Cube cube)
    {
        if (!this[cell].IsEmpty)
            return false;
        Store(cell, cube.ToCell(), CubeAction.Added);
        return true;
    }

    /// <summary>False when the cell is empty.</summary>
    public bool RemoveCube(IntVector cell)
    {
        var before = this[cell];
        if (before.IsEmpty)
            return false;
        RemoveFromChunk(cell, MeshGeneratePriority.HighGenerateAllDirty);
        DeltaCubes.Enqueue(cell, CubeAction.Deleted, before);
        return true;
    }

    public void SetMaterial(IntVector cell, Face face, byte materialId)
    {
        int place = 8 * (int)face;
        Paint(cell, materials => materials & ~(0xFFUL << place) | (ulong)materialId << place);
    }

    /// <summary>Gives all faces of a cube one material.</summary>
    public void ReplaceCube(IntVector cell, byte materialId) => Paint(cell, _ => new CubeCell(materialId).Materials);

    /// <summary>A corner is being dragged: only seen here.</summary>
    public void CornersChanged(IntVector cell, Cube cube) => Store(cell, cube.ToCell(), CubeAction.CornersChanged);

    public void CornersChangedDone(IntVector cell, Cube cube) => Store(cell, cube.ToCell(), CubeAction.CornersChangedDone);

    public void UnIndentCubeFace(IntVector cell, Face face, Cube? cube)
    {
        Log.Info("UnIndentCubeFace");
        if (cube is null)
            return;
        Cube.UnIndentFace(cube, face);
        Store(cell, cube.ToCell(), CubeAction.CornersChangedDone);
    }

    /// <summary>A cube from the server or from an explosion.</summary>
    public void AddCubeNetworkUpdate(IntVector cell, CubeCell cube, MeshGeneratePriority priority)
    {
        AddToChunk(cell, cube, priority);
        DeltaCubes.OnReceived(cell, cube);
    }

    /// <summary>A cube that the server or an explosion took.</summary>
    public void RemoveCubeNetworkUpdate(IntVector cell, MeshGeneratePriority priority)
    {
        RemoveFromChunk(cell, priority);
        DeltaCubes.OnReceived(cell, default);
    }

    /// <summary>Drops all cubes here alone.</summary>
    public void RemoveAllCubesLocal()
    {
        foreach (var chunk in chunks.Values.ToArray())
            RemoveChunk(chunk);
    }

    /// <summary>Sends the changes made since the last call, or keeps them until the server knows the prototype.</summary>
    public void HandleDelta()
    {
        while (DeltaCubes.Count > 0)
        {
            if (DeltaCubes.Dequeue(this) is not { } record)
                continue;
            if (prototypeState == PrototypeState.Pending)
                pendingDeltaCubes.AddRange(record);
            else
                inventory.World.UpdatePrototype(PrototypeId, record);
        }
    }

    /// <summary>Forgets the changes that the server hasn't heard of.</summary>
    public void UndoUnsent()
    {
        foreach (var (cell, cube) in DeltaCubes.Known)
            Restore(cell, cube);
        DeltaCubes.Clear();
    }

    /// <summary>Applies what other players changed. Builders see the objects of others that it touched in blue.</summary>
    public void UpdatePrototype(BytePacker deltas)
    {
        DecodeBytePacker(deltas, this);
        var world = inventory.World;
        if (world.GameMode == QBGameMode.Play)
            return;
        foreach (var model in instances.Values)
            if (model.OwnerActorNr != 0 && model.OwnerActorNr != world.LocalActorNr)
                model.Select(new(0, 0, 1));
    }

    /// <summary>
    /// While the server doesn't know this copy yet: what others changed before it was made there, but not where this player has built
    /// since. His edits follow and hold.
    /// </summary>
    public void UpdateBehindEdits(BytePacker deltas)
    {
        var edited = new HashSet<IntVector>();
        for (var stream = new BytePacker([.. pendingDeltaCubes]); stream.Remaining > 0;)
            edited.Add(CubeDelta.Read(stream).Position);
        while (deltas.Remaining > 0)
        {
            var delta = CubeDelta.Read(deltas);
            if (DeltaCubes.Contains(delta.Position))
                DeltaCubes.OnReceived(delta.Position, delta.Cube);
            else if (!edited.Contains(delta.Position))
                Apply(delta);
        }
    }

    /// <summary>The server has no use for this copy: what was built on it goes on in the model that it was made from.</summary>
    public void GiveEditsTo(RuntimePrototypeCubeModel registered)
    {
        HandleDelta();
        if (pendingDeltaCubes.Count == 0)
            return;
        byte[] edits = [.. pendingDeltaCubes];
        DecodeBytePacker(new(edits), registered);
        inventory.World.UpdatePrototype(registered.PrototypeId, edits);
    }

    public static void DecodeBytePacker(BytePacker deltas, RuntimePrototypeCubeModel prototype)
    {
        while (deltas.Remaining > 0)
            prototype.Apply(CubeDelta.Read(deltas));
    }

    /// <summary>Meshes all chunks that wait. True when none waits afterwards.</summary>
    public bool MeshGenerateDirtyChunksAll(ref int meshUpdates)
    {
        (generatedChunks, dirtyChunks) = (dirtyChunks, generatedChunks);
        dirtyChunks.Clear();
        foreach (var chunkPos in generatedChunks)
            RebuildChunk(chunkPos);
        meshUpdates -= generatedChunks.Count;
        return MeshGenerateStatus();
    }

    /// <summary>Meshes at least one chunk that waits, and more while the budget lasts. True when none waits afterwards.</summary>
    public bool MeshGenerateDirtyChunks(ref int meshUpdates)
    {
        generatedChunks.Clear();
        do
        {
            using var next = dirtyChunks.GetEnumerator();
            if (!next.MoveNext())
                break;
            var chunkPos = next.Current;
            dirtyChunks.Remove(chunkPos);
            generatedChunks.Add(chunkPos);
            RebuildChunk(chunkPos);
        }
        while (--meshUpdates > 0);
        return MeshGenerateStatus();
    }

    /// <summary>Whatever waits for a mesh gets it in this frame.</summary>
    public void MeshAtOnce()
    {
        if (MeshGeneratePriority != MeshGeneratePriority.None)
            MeshGeneratePriority = MeshGeneratePriority.HighGenerateAllDirty;
    }

    public void RebuildPrototypeMesh()
    {
        foreach (var chunk in chunks.Values)
            chunk.RebuildChunk(Scale);
    }

    /// <summary>Shows the prototype in a world object, in place of what it showed before.</summary>
    public void CreateInstance(ICubeModelObject cubeModel)
    {
        bool shown = IsShown(cubeModel);
        foreach (var (_, instance) in cubeModel.ChunkInstances)
            instance.SceneObject.Destroy();
        cubeModel.ChunkInstances.Clear();
        foreach (var chunk in chunks.Values)
        {
            // The meshes went with the last object that showed it.
            if (!chunk.HasMesh)
                chunk.RebuildChunk(Scale);
            chunk.SetInstanceDataRef(cubeModel, shown);
        }
        instances[cubeModel.Id] = cubeModel;
    }

    /// <summary>A world object no longer shows the prototype. With the last one the meshes go.</summary>
    public void RemoveInstance(int id)
    {
        instances.Remove(id);
        if (instances.Count == 0)
            Destroy();
    }

    /// <summary>Frees all meshes and what shows them; the cubes stay.</summary>
    public void Destroy()
    {
        foreach (var chunk in chunks.Values)
            chunk.Destroy();
        dirtyChunks.Clear();
        MeshGeneratePriority = MeshGeneratePriority.None;
        inventory.RemoveRuntimePrototypeFromDirty(this);
    }

    /// <summary>Undoes another look that the object's chunks were given.</summary>
    public void ResetSharedMaterials(ICubeModelObject cubeModel)
    {
        foreach (var (chunkPos, instance) in cubeModel.ChunkInstances)
            if (chunks.TryGetValue(chunkPos, out var chunk))
                instance.Renderer.SharedMaterial = chunk.GetMeshData().Material;
    }

    /// <summary>A scene object that shows the model by itself.</summary>
    public SceneObject GetMesh()
    {
        var model = SceneObject.Create("CubeModel");
        foreach (var chunk in chunks.Values)
        {
            if (!chunk.HasMesh)
                chunk.RebuildChunk(Scale);
            var (mesh, material) = chunk.GetMeshData();
            var child = SceneObject.Create(chunk.Name, model);
            child.Add(new MeshFilter { Mesh = mesh });
            child.Add(new MeshRenderer { SharedMaterial = material });
        }
        return model;
    }

    public void AddRefenceToChunk(IntVector chunkPosition) => chunks[chunkPosition].ActiveInstances++;

    public void RemoveRefenceFromChunk(IntVector chunkPosition) => chunks[chunkPosition].ActiveInstances--;

    public int GetRefenceCountFromChunk(IntVector chunkPosition) => chunks[chunkPosition].ActiveInstances;

    public void AddReferenceToAllChunks()
    {
        foreach (var chunk in chunks.Values)
            chunk.ActiveInstances++;
    }

    public void RemoveReferenceFromAllChunks()
    {
        foreach (var chunk in chunks.Values)
            chunk.ActiveInstances--;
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
    public void CompareGeometryDetailed(RuntimePrototypeCubeModel other, bool visibleCubesOnly, ref int matchingCubeCount, ref int investigatedCubeCount)
    {
        foreach (var (chunkPos, chunk) in chunks)
            chunk.CompareGeometry(other.chunks.GetValueOrDefault(chunkPos), ref matchingCubeCount, ref investigatedCubeCount, visibleCubesOnly);
    }

    void Apply(CubeDelta delta)
    {
        if (delta.Action == CubeAction.Deleted)
            RemoveCubeNetworkUpdate(delta.Position, MeshGeneratePriority.Low);
        else if (delta.HasCube && delta.Cube.HasValidCorners)
            AddCubeNetworkUpdate(delta.Position, delta.Cube, MeshGeneratePriority.Low);
        else if (delta.HasCube)
            Log.Warning($"A cube at {delta.Position} has corners that no cube can have; it is left out.");
    }

    /// <summary>Puts back what the server has in a cell.</summary>
    internal void Restore(IntVector cell, CubeCell cube)
    {
        if (cube.IsEmpty)
            RemoveFromChunk(cell, MeshGeneratePriority.HighGenerateAllDirty);
        else
            AddToChunk(cell, cube, MeshGeneratePriority.HighGenerateAllDirty);
    }

    void Paint(IntVector cell, Func<ulong, ulong> materials)
    {
        var cube = this[cell];
        if (!cube.IsEmpty)
            Store(cell, new(cube.Corners, materials(cube.Materials)), CubeAction.FaceChanged);
    }

    void Store(IntVector cell, CubeCell cube, CubeAction action)
    {
        var before = this[cell];
        AddToChunk(cell, cube, MeshGeneratePriority.HighGenerateAllDirty);
        DeltaCubes.Enqueue(cell, action, before);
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

    void AddToDirtyChunks(IntVector chunkPos, MeshGeneratePriority priority)
    {
        if (priority == MeshGeneratePriority.None)
            return;
        dirtyChunks.Add(chunkPos);
        if (MeshGeneratePriority == MeshGeneratePriority.None)
            inventory.AddRuntimePrototypeToDirty(this);
        if (MeshGeneratePriority < priority)
            MeshGeneratePriority = priority;
    }

    void RebuildChunk(IntVector chunkPos)
    {
        if (!chunks.TryGetValue(chunkPos, out var chunk))
        {
            Log.Info("Chunk not contained!");
            return;
        }
        chunk.RebuildChunk(Scale);
        OnChunkRebuilt?.Invoke(chunkPos);
    }

    /// <summary>Chunks that come later are seen or hidden like those before them.</summary>
    static bool IsShown(ICubeModelObject cubeModel)
    {
        foreach (var (_, instance) in cubeModel.ChunkInstances)
            return instance.Renderer.Enabled;
        return true;
    }

    bool MeshGenerateStatus()
    {
        DirtyChunksRegenerated?.Invoke(generatedChunks);
        if (dirtyChunks.Count > 0)
            return false;
        MeshGeneratePriority = MeshGeneratePriority.None;
        return true;
    }
}
