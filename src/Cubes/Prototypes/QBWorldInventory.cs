namespace Pavuro.Cubes;

/// <summary>
/// The prototypes of a world by id. When an object with a shared prototype is edited, it gets its own prototype. Updates meshes late in
/// each frame: local edits immediately, everything else gradually.
/// </summary>
public sealed class QBWorldInventory(ICubeWorld world)
{
    /// <summary>Chunks per frame, except with the highest priority.</summary>
    const int NumberOfLowPriorityMeshGenerations = 1;

    readonly Dictionary<int, RuntimePrototypeCubeModel> runtimePrototypes = [];
    readonly Dictionary<int, PendingPrototypeData> pendingRuntimePrototypes = [];
    readonly List<RuntimePrototypeCubeModel> dirty = [];

    /// <summary>Raised when a prototype is added or removed.</summary>
    public event Action<QBWorldInventory>? OnWorldInventoryChange;

    public ICubeWorld World => world;

    public IReadOnlyDictionary<int, RuntimePrototypeCubeModel> RuntimePrototypes => runtimePrototypes;

    /// <summary>Whether any prototype waits for a new mesh.</summary>
    public bool HasDirtyPrototypes => dirty.Count > 0;

    /// <summary>Adds a prototype of the world, described by <see cref="PrototypeDataParameters"/>.</summary>
    public void AddPrototype(IReadOnlyDictionary<byte, object?> data)
    {
        foreach (var _ in AddPrototypeInSteps(data))
        {
        }
    }

    /// <summary>The same, distributed over several frames.</summary>
    public IEnumerable<object?> AddPrototypeInSteps(IReadOnlyDictionary<byte, object?> data)
    {
        int id = (int)data[(byte)PrototypeDataParameters.Id]!;
        if (runtimePrototypes.ContainsKey(id))
        {
            Log.Warning($"Ignored prototype {id}, which is already registered.");
            yield break;
        }
        var prototype = new RuntimePrototypeCubeModel(this);
        foreach (var step in prototype.CreateInSteps(id, (int)data[(byte)PrototypeDataParameters.AuthorProfileId]!,
            (float)data[(byte)PrototypeDataParameters.Scale]!, (byte[])data[(byte)PrototypeDataParameters.Data]!))
            yield return step;
        runtimePrototypes.Add(id, prototype);
        NotifyWorldInventoryChange();
    }

    public void RemovePrototype(int id)
    {
        if (!runtimePrototypes.Remove(id, out var prototype))
        {
            Log.Error("Failed to remove runtime prototype as id does not exist");
            return;
        }
        prototype.Destroy();
        NotifyWorldInventoryChange();
    }

    /// <summary>Applies cube changes by other players.</summary>
    /// <param name="worldInventoryData">Null means no changes.</param>
    public void OnUpdatePrototypeEvent(int worldInventoryID, byte[]? worldInventoryData)
    {
        worldInventoryData ??= [];
        if (runtimePrototypes.TryGetValue(worldInventoryID, out var prototype))
            prototype.UpdatePrototype(new(worldInventoryData));
        else
            Log.Error($"Received cubes of unknown prototype {worldInventoryID}.");
        // The server's copy will include this change.
        foreach (var pending in pendingRuntimePrototypes.Values)
            if (pending.PrevPrototypeId == worldInventoryID)
                pending.PendingRuntimePrototype.UpdateBehindEdits(new(worldInventoryData));
    }

    /// <summary>Updates the meshes of changed chunks: all with local edits, then at least one other.</summary>
    public void LateUpdate()
    {
        int budget = NumberOfLowPriorityMeshGenerations;
        MeshGenerate(MeshGeneratePriority.HighGenerateAllDirty, ref budget);
        if (MeshGenerate(MeshGeneratePriority.Medium, ref budget))
            MeshGenerate(MeshGeneratePriority.Low, ref budget);
    }

    /// <summary>
    /// Gives a world object its own copy that can be edited immediately, and requests a prototype for it from the server.
    /// </summary>
    public void RequestWoMakeUniquePrototype(int woId)
    {
        if (world.FindCubeModel(woId) is not { } cubeModel)
            return;
        if (pendingRuntimePrototypes.ContainsKey(woId))
        {
            Log.Info("allready pending!");
            return;
        }
        if (!cubeModel.PrototypeCubeModel.IsShared)
        {
            Log.Error("The cubemodel is allready unique");
            return;
        }
        var shared = cubeModel.PrototypeCubeModel;
        int sharedId = shared.PrototypeId;
        var copy = shared.CloneGeometry(withDeltaCubes: true);
        // The copy includes unsent changes. They aren't meant for the other objects.
        shared.UndoUnsent();
        Show(cubeModel, copy);
        pendingRuntimePrototypes.Add(woId, new(sharedId, copy));
        world.RequestWoUniquePrototype(woId);
    }

    /// <summary>Called when the server has given a world object its own prototype, requested by this or another player.</summary>
    public void OnReplaceWoPrototype(int woId, int worldInventoryId)
    {
        var cubeModel = world.FindCubeModel(woId);
        bool wasPending = pendingRuntimePrototypes.Remove(woId, out var pending);
        if (cubeModel is null)
        {
            // Deleted before the response arrived.
            if (wasPending)
                pending.PendingRuntimePrototype.Destroy();
            return;
        }

        if (runtimePrototypes.TryGetValue(worldInventoryId, out var registered))
        {
            // The object already had its own prototype: other players requested one too, or the objects that shared it were removed.
            if (wasPending)
                pending.PendingRuntimePrototype.GiveEditsTo(registered);
            if (!ReferenceEquals(cubeModel.PrototypeCubeModel, registered))
                Show(cubeModel, registered);
        }
        else
        {
            if (!wasPending)
                cubeModel.PrototypeCubeModel.HandleDelta();
            var copy = wasPending ? pending.PendingRuntimePrototype : cubeModel.PrototypeCubeModel.CloneGeometry(withDeltaCubes: false);
            copy.PrototypeId = worldInventoryId;
            runtimePrototypes.Add(worldInventoryId, copy);
            if (!wasPending)
                Show(cubeModel, copy);
            copy.PrototypeState = PrototypeState.Registered;
            NotifyWorldInventoryChange();
        }
        if (cubeModel.Data is { } data)
            data[QBPrototype.IdKey] = worldInventoryId;
    }

    /// <summary>
    /// Called when the server has rejected the request. Restores the object's previous prototype, without the edits made since.
    /// </summary>
    public void UnpendRuntimePrototype(int woId)
    {
        if (!pendingRuntimePrototypes.Remove(woId, out var pending))
        {
            Log.Info("Trying to unpend runtime prototype but it is no longer pending. Probably because an event unpended it allready");
            return;
        }
        if (world.FindCubeModel(woId) is not { } cubeModel)
        {
            Log.Info("Trying to unpend non existing cube model. This is probably because it was deleted");
            pending.PendingRuntimePrototype.Destroy();
        }
        else if (runtimePrototypes.TryGetValue(pending.PrevPrototypeId, out var before))
        {
            Show(cubeModel, before);
        }
        else
        {
            Log.Error("Trying to unpend but prev prototype does not exist anymore");
        }
    }

    public void NotifyWorldInventoryChange() => OnWorldInventoryChange?.Invoke(this);

    /// <summary>Whether an object with this prototype waits for its own.</summary>
    internal bool IsLeaving(int prototypeId)
    {
        foreach (var pending in pendingRuntimePrototypes.Values)
            if (pending.PrevPrototypeId == prototypeId)
                return true;
        return false;
    }

    internal void AddRuntimePrototypeToDirty(RuntimePrototypeCubeModel prototype) => dirty.Add(prototype);

    internal void RemoveRuntimePrototypeFromDirty(RuntimePrototypeCubeModel prototype) => dirty.Remove(prototype);

    static void Show(ICubeModelObject cubeModel, RuntimePrototypeCubeModel prototype)
    {
        var before = cubeModel.PrototypeCubeModel;
        cubeModel.PrototypeCubeModel = prototype;
        prototype.CreateInstance(cubeModel);
        if (!ReferenceEquals(before, prototype))
            before.RemoveInstance(cubeModel.Id);
    }

    /// <summary>Starts with the latest. Returns false if the budget ended first.</summary>
    bool MeshGenerate(MeshGeneratePriority priority, ref int budget)
    {
        for (int i = dirty.Count - 1; i >= 0; i--)
        {
            // Callbacks for new meshes may remove prototypes.
            if (i >= dirty.Count || dirty[i].MeshGeneratePriority != priority)
                continue;
            var prototype = dirty[i];
            bool isDone = priority == MeshGeneratePriority.HighGenerateAllDirty
                ? prototype.MeshGenerateDirtyChunksAll(ref budget)
                : prototype.MeshGenerateDirtyChunks(ref budget);
            if (isDone)
                dirty.Remove(prototype);
            else if (priority != MeshGeneratePriority.HighGenerateAllDirty)
                return false;
        }
        return true;
    }
}

/// <summary>A world object's own copy of a prototype until the server responds, and the id of the previous prototype.</summary>
public readonly record struct PendingPrototypeData(int PrevPrototypeId, RuntimePrototypeCubeModel PendingRuntimePrototype);
