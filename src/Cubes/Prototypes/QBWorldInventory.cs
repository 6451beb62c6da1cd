namespace Pavuro.Cubes;

/// <summary>
/// The prototypes of a world by their number. Gives an object that is edited a prototype of its own while others show the same,
/// and meshes what changed late in every frame: local edits at once, everything else a little at a time.
/// </summary>
public sealed class QBWorldInventory(ICubeWorld world)
{
    /// <summary>Chunks a frame, below the highest priority.</summary>
    const int NumberOfLowPriorityMeshGenerations = 1;

    readonly Dictionary<int, RuntimePrototypeCubeModel> runtimePrototypes = [];
    readonly Dictionary<int, PendingPrototypeData> pendingRuntimePrototypes = [];
    readonly List<RuntimePrototypeCubeModel> dirty = [];

    /// <summary>A prototype came or went.</summary>
    public event Action<QBWorldInventory>? OnWorldInventoryChange;

    public ICubeWorld World => world;

    public IReadOnlyDictionary<int, RuntimePrototypeCubeModel> RuntimePrototypes => runtimePrototypes;

    /// <summary>Whether anything waits for a mesh.</summary>
    public bool HasDirtyPrototypes => dirty.Count > 0;

    /// <summary>Registers a prototype of the world, given by <see cref="PrototypeDataParameters"/>.</summary>
    public void AddPrototype(IReadOnlyDictionary<byte, object?> data)
    {
        foreach (var _ in AddPrototypeInSteps(data))
        {
        }
    }

    /// <summary>The same over as many frames as it takes.</summary>
    public IEnumerable<object?> AddPrototypeInSteps(IReadOnlyDictionary<byte, object?> data)
    {
        int id = (int)data[(byte)PrototypeDataParameters.Id]!;
        if (runtimePrototypes.ContainsKey(id))
        {
            Log.Warning($"Prototype {id} is registered already; it stays as it is.");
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

    /// <summary>Other players changed cubes.</summary>
    /// <param name="worldInventoryData">Null: none.</param>
    public void OnUpdatePrototypeEvent(int worldInventoryID, byte[]? worldInventoryData)
    {
        worldInventoryData ??= [];
        if (runtimePrototypes.TryGetValue(worldInventoryID, out var prototype))
            prototype.UpdatePrototype(new(worldInventoryData));
        else
            Log.Error($"Cubes were changed in prototype {worldInventoryID}, which doesn't exist here.");
        // The server will copy it with this change.
        foreach (var pending in pendingRuntimePrototypes.Values)
            if (pending.PrevPrototypeId == worldInventoryID)
                pending.PendingRuntimePrototype.UpdateBehindEdits(new(worldInventoryData));
    }

    /// <summary>Meshes changed chunks: all of those that were edited here, then at least one of the others.</summary>
    public void LateUpdate()
    {
        int budget = NumberOfLowPriorityMeshGenerations;
        MeshGenerate(MeshGeneratePriority.HighGenerateAllDirty, ref budget);
        if (MeshGenerate(MeshGeneratePriority.Medium, ref budget))
            MeshGenerate(MeshGeneratePriority.Low, ref budget);
    }

    /// <summary>Gives a world object a copy to edit at once, and asks the server to make it a prototype.</summary>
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
        // What was changed but not sent yet travels with the copy, and isn't meant for the others.
        shared.UndoUnsent();
        Show(cubeModel, copy);
        pendingRuntimePrototypes.Add(woId, new(sharedId, copy));
        world.RequestWoUniquePrototype(woId);
    }

    /// <summary>The server gave a world object a prototype of its own, asked by this player or by another.</summary>
    public void OnReplaceWoPrototype(int woId, int worldInventoryId)
    {
        var cubeModel = world.FindCubeModel(woId);
        bool wasPending = pendingRuntimePrototypes.Remove(woId, out var pending);
        if (cubeModel is null)
        {
            // Deleted while the answer was on its way.
            if (wasPending)
                pending.PendingRuntimePrototype.Destroy();
            return;
        }

        if (runtimePrototypes.TryGetValue(worldInventoryId, out var registered))
        {
            // The object had a prototype of its own already: others asked too, or those that shared it are gone.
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

    /// <summary>The server refused: the object shows what it showed before, without the edits made since.</summary>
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

    /// <summary>Whether an object that showed a prototype waits for one of its own.</summary>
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

    /// <summary>The latest first. False when the budget ended before all were done.</summary>
    bool MeshGenerate(MeshGeneratePriority priority, ref int budget)
    {
        for (int i = dirty.Count - 1; i >= 0; i--)
        {
            // Those who hear of new meshes may take prototypes away.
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

/// <summary>A world object's own copy of a prototype while the server hasn't answered, and what the object showed before.</summary>
public readonly record struct PendingPrototypeData(int PrevPrototypeId, RuntimePrototypeCubeModel PendingRuntimePrototype);
