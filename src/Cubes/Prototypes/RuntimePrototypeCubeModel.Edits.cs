namespace Pavuro.Cubes;

/// <summary>
/// Changes to the cubes by the local player, by others, and by explosions. Changes by the local player are sent to the server.
/// </summary>
public sealed partial class RuntimePrototypeCubeModel
{
    /// <summary>
    /// If there are more changes, they are sent in batches. The server disconnects clients that send thousands of messages within seconds,
    /// and fast strokes change more than ten cubes per frame.
    /// </summary>
    const int MaxSingleMessages = 5;

    const int BatchBytes = 10_000;

    readonly List<byte> pendingDeltaCubes = [];
    PrototypeState prototypeState = PrototypeState.Pending;

    /// <summary>Raised when a local or remote builder has changed a cell permanently. Explosions don't count.</summary>
    public event Action<IntVector>? Built;

    public DeltaCubes DeltaCubes { get; private init; } = new();

    /// <summary>
    /// Set to Registered when the server knows the prototype. This sends all pending changes in one message, so the id must be set first.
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

    /// <summary>Returns false if the cell already has a cube.</summary>
    public bool AddCube(IntVector cell, Cube cube)
    {
        if (!this[cell].IsEmpty)
            return false;
        Store(cell, cube.ToCell(), CubeAction.Added);
        return true;
    }

    /// <summary>Returns false if the cell is empty.</summary>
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
        int shift = 8 * (int)face;
        Paint(cell, materials => materials & ~(0xFFUL << shift) | (ulong)materialId << shift);
    }

    /// <summary>Sets the material of all faces of a cube.</summary>
    public void ReplaceCube(IntVector cell, byte materialId) => Paint(cell, _ => new CubeCell(materialId).Materials);

    /// <summary>Called while a corner is being dragged. Only has a local effect.</summary>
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

    /// <summary>Sets a cube after a message from the server or an explosion.</summary>
    public void AddCubeNetworkUpdate(IntVector cell, CubeCell cube, MeshGeneratePriority priority) => AddToChunk(cell, cube, priority);

    /// <summary>Removes a cube after a message from the server or an explosion.</summary>
    public void RemoveCubeNetworkUpdate(IntVector cell, MeshGeneratePriority priority) => RemoveFromChunk(cell, priority);

    /// <summary>Sends the changes made since the last call, or stores them until the server knows the prototype.</summary>
    public void HandleDelta()
    {
        List<byte>? batch = DeltaCubes.Count > MaxSingleMessages ? [] : null;
        while (DeltaCubes.Count > 0)
        {
            if (DeltaCubes.Dequeue(this) is not { } record)
                continue;
            if (prototypeState == PrototypeState.Pending)
                pendingDeltaCubes.AddRange(record);
            else if (batch is null)
                inventory.World.SendCubes(PrototypeId, record);
            else
                batch.AddRange(record);
            if (batch?.Count >= BatchBytes)
                Send(batch);
        }
        if (batch?.Count > 0)
            Send(batch);
    }

    /// <summary>Reverts changes that haven't been sent to the server.</summary>
    public void UndoUnsent()
    {
        foreach (var (cell, cube) in DeltaCubes.Known)
            Restore(cell, cube);
        DeltaCubes.Clear();
    }

    /// <summary>Applies changes by other players. Builders see the changed objects of other players highlighted in blue.</summary>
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
    /// Applies changes that others made before the server copied the prototype. Skips cells that the local player has edited since, because
    /// these edits follow and take precedence.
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

    /// <summary>Moves the edits of this copy to the original model, because the server doesn't need the copy.</summary>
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

    /// <summary>Encodes cubes in the format of a prototype's record, optionally after their count.</summary>
    public static BytePacker GetBytePackerFromCubeDict(IReadOnlyDictionary<IntVector, Cube> cubes, bool addCount)
    {
        var stream = new BytePacker();
        if (addCount)
            stream.Write(cubes.Count);
        foreach (var (cell, cube) in cubes)
            CubeDataPacker.WriteCompressedCube(stream, cell.X, cell.Y, cell.Z, cube.ByteCorners, cube.FaceMaterials);
        return stream;
    }

    /// <summary>Sends one message and clears the list.</summary>
    void Send(List<byte> records)
    {
        inventory.World.SendCubes(PrototypeId, [.. records]);
        records.Clear();
    }

    void Apply(CubeDelta delta)
    {
        if (delta.HasCube && !delta.Cube.HasValidCorners)
        {
            Log.Warning($"Ignored a cube at {delta.Position} with invalid corners.");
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

    /// <summary>Restores the server's content of a cell.</summary>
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
