namespace Pavuro.Cubes;

/// <summary>Who changes the cubes: this player, others, and explosions. What this player does, the server has to hear.</summary>
public sealed partial class RuntimePrototypeCubeModel
{
    /// <summary>More changes at once leave in bundles: the server sends away whoever has thousands of messages for it.</summary>
    const int MostOneByOne = 100;

    const int BundleBytes = 10_000;

    readonly List<byte> pendingDeltaCubes = [];
    PrototypeState prototypeState = PrototypeState.Pending;

    /// <summary>A builder, this one or another, has changed a cell for everybody. Explosions don't count.</summary>
    public event Action<IntVector>? Built;

    public DeltaCubes DeltaCubes { get; private init; } = new();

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
                Logger.Log($"pendingDeltaCubes.Count {pendingDeltaCubes.Count}");
                Send(pendingDeltaCubes);
            }
            prototypeState = value;
        }
    }

    static ILogger Logger => LoggerManager.Instance.GetLogger(typeof(RuntimePrototypeCubeModel));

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
        Logger.Log("UnIndentCubeFace");
        if (cube is null)
            return;
        Cube.UnIndentFace(cube, face);
        Store(cell, cube.ToCell(), CubeAction.CornersChangedDone);
    }

    /// <summary>A cube from the server or from an explosion.</summary>
    public void AddCubeNetworkUpdate(IntVector cell, CubeCell cube, MeshGeneratePriority priority) => AddToChunk(cell, cube, priority);

    /// <summary>A cube that the server or an explosion took.</summary>
    public void RemoveCubeNetworkUpdate(IntVector cell, MeshGeneratePriority priority) => RemoveFromChunk(cell, priority);

    /// <summary>Sends the changes made since the last call, or keeps them until the server knows the prototype.</summary>
    public void HandleDelta()
    {
        List<byte>? bundle = DeltaCubes.Count > MostOneByOne ? [] : null;
        while (DeltaCubes.Count > 0)
        {
            if (DeltaCubes.Dequeue(this) is not { } record)
                continue;
            if (prototypeState == PrototypeState.Pending)
                pendingDeltaCubes.AddRange(record);
            else if (bundle is null)
                inventory.World.SendCubes(PrototypeId, record);
            else
                bundle.AddRange(record);
            if (bundle?.Count >= BundleBytes)
                Send(bundle);
        }
        if (bundle?.Count > 0)
            Send(bundle);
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
        inventory.World.SendCubes(registered.PrototypeId, edits);
    }

    public static void DecodeBytePacker(BytePacker deltas, RuntimePrototypeCubeModel prototype)
    {
        while (deltas.Remaining > 0)
            prototype.Apply(CubeDelta.Read(deltas));
    }

    /// <summary>Cubes as a prototype's record holds them, after their number if that is wanted.</summary>
    public static BytePacker GetBytePackerFromCubeDict(IReadOnlyDictionary<IntVector, Cube> cubes, bool addCount)
    {
        var stream = new BytePacker();
        if (addCount)
            stream.Write(cubes.Count);
        foreach (var (cell, cube) in cubes)
            CubeDataPacker.WriteCompressedCube(stream, cell.X, cell.Y, cell.Z, cube.ByteCorners, cube.FaceMaterials);
        return stream;
    }

    /// <summary>In one message; the list is empty afterwards.</summary>
    void Send(List<byte> records)
    {
        inventory.World.SendCubes(PrototypeId, [.. records]);
        records.Clear();
    }

    void Apply(CubeDelta delta)
    {
        if (delta.HasCube && !delta.Cube.HasValidCorners)
        {
            Log.Warning($"A cube at {delta.Position} has corners that no cube can have; it is left out.");
            return;
        }
        if (delta.HasCube)
            AddCubeNetworkUpdate(delta.Position, delta.Cube, MeshGeneratePriority.Low);
        else if (delta.Action == CubeAction.Deleted)
            RemoveCubeNetworkUpdate(delta.Position, MeshGeneratePriority.Low);
        else
            return;
        DeltaCubes.OnReceived(delta.Position, delta.Cube);
        OnBuilt(delta.Position);
    }

    internal void OnBuilt(IntVector cell) => Built?.Invoke(cell);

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
}
