using System.Buffers;

namespace Pavuro.Cubes;

/// <summary>Rendering: the meshes of the chunks, and the world objects that show them.</summary>
public sealed partial class RuntimePrototypeCubeModel
{
    readonly Dictionary<int, ICubeModelObject> instances = [];

    /// <summary>Not an event, because thousands of objects can show the same model and subscribe or unsubscribe often.</summary>
    readonly HashSet<ICubeModelObject> watchers = [];

    // Swapped during updates, because these can make chunks dirty again.
    HashSet<IntVector> dirtyChunks = [], generatedChunks = [];

    public event Action<IntVector>? OnChunkRebuilt;

    /// <summary>The highest priority of the chunks that wait for a mesh.</summary>
    public MeshGeneratePriority MeshGeneratePriority { get; private set; }

    public int InstancesCount => instances.Count;

    /// <summary>
    /// Whether other objects may use this prototype. Objects that wait for their own prototype count: the server may leave this one to
    /// them, if another player's request for the other objects came first.
    /// </summary>
    public bool IsShared => instances.Count > 1 || inventory.IsLeaving(PrototypeId);

    /// <summary>The ids of the world objects with this prototype.</summary>
    public IReadOnlyCollection<int> Instances => instances.Keys;

    /// <summary>Updates the meshes of all waiting chunks. Returns whether none is waiting afterwards.</summary>
    public bool MeshGenerateDirtyChunksAll(ref int meshUpdates)
    {
        (generatedChunks, dirtyChunks) = (dirtyChunks, generatedChunks);
        dirtyChunks.Clear();
        foreach (var chunkPos in generatedChunks)
            RebuildChunk(chunkPos);
        meshUpdates -= generatedChunks.Count;
        return MeshGenerateStatus();
    }

    /// <summary>
    /// Updates the mesh of at least one waiting chunk, and more within the budget. Returns whether none is waiting afterwards.
    /// </summary>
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

    /// <summary>Updates all waiting chunks in this frame.</summary>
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

    /// <summary>Notifies the object of new chunk meshes from now on.</summary>
    public void AddWatcher(ICubeModelObject cubeModel) => watchers.Add(cubeModel);

    public void RemoveWatcher(ICubeModelObject cubeModel) => watchers.Remove(cubeModel);

    /// <summary>Shows the prototype in a world object, in place of its previous one.</summary>
    public void CreateInstance(ICubeModelObject cubeModel)
    {
        bool shown = IsShown(cubeModel);
        foreach (var (_, instance) in cubeModel.ChunkInstances)
            instance.SceneObject.Destroy();
        cubeModel.ChunkInstances.Clear();
        foreach (var chunk in chunks.Values)
        {
            // The meshes were freed with the last object that showed them.
            if (!chunk.HasMesh)
                chunk.RebuildChunk(Scale);
            chunk.SetInstanceDataRef(cubeModel, shown);
        }
        instances[cubeModel.Id] = cubeModel;
    }

    /// <summary>Removes the prototype from a world object. The meshes are freed with the last object.</summary>
    public void RemoveInstance(int id)
    {
        instances.Remove(id);
        if (instances.Count == 0)
            Destroy();
    }

    /// <summary>Frees all meshes and their scene objects, but keeps the cubes.</summary>
    public void Destroy()
    {
        foreach (var chunk in chunks.Values)
            chunk.Destroy();
        dirtyChunks.Clear();
        MeshGeneratePriority = MeshGeneratePriority.None;
        inventory.RemoveRuntimePrototypeFromDirty(this);
    }

    /// <summary>Restores the original materials of the object's chunks.</summary>
    public void ResetSharedMaterials(ICubeModelObject cubeModel)
    {
        foreach (var (chunkPos, instance) in cubeModel.ChunkInstances)
            if (chunks.TryGetValue(chunkPos, out var chunk))
                instance.Renderer.SharedMaterial = chunk.GetMeshData().Material;
    }

    /// <summary>Creates a separate scene object with the model.</summary>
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

    /// <summary>
    /// Creates a separate scene object with the shape of the model, which queries on its layer can hit like the given world object. The
    /// model needs its meshes.
    /// </summary>
    public SceneObject GetColliders(ICubeModelCollider cubeModel, int layer)
    {
        var model = SceneObject.Create("CubeModelColliders");
        foreach (var chunk in chunks.Values)
        {
            var child = SceneObject.Create(chunk.Name, model);
            child.Layer = layer;
            chunk.MakeSolid(child.Add(new BoxCollider()), cubeModel);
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

    /// <summary>New chunks are as visible as the existing ones.</summary>
    static bool IsShown(ICubeModelObject cubeModel)
    {
        foreach (var (_, instance) in cubeModel.ChunkInstances)
            return instance.Renderer.Enabled;
        return cubeModel.ShowsFirstChunk;
    }

    /// <summary>Uses a copy, because watchers may be removed during the calls.</summary>
    void NotifyWatchers()
    {
        int count = watchers.Count;
        var notified = ArrayPool<ICubeModelObject>.Shared.Rent(count);
        watchers.CopyTo(notified);
        foreach (var cubeModel in notified.AsSpan(0, count))
            cubeModel.DirtyChunksRegeneratedHandler(generatedChunks);
        ArrayPool<ICubeModelObject>.Shared.Return(notified, clearArray: true);
    }

    bool MeshGenerateStatus()
    {
        NotifyWatchers();
        if (dirtyChunks.Count > 0)
            return false;
        MeshGeneratePriority = MeshGeneratePriority.None;
        return true;
    }
}
