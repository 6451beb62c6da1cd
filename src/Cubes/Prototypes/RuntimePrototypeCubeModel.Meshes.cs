using System.Buffers;

namespace Pavuro.Cubes;

/// <summary>How the cubes are seen: the meshes of the chunks, and the world objects that show them.</summary>
public sealed partial class RuntimePrototypeCubeModel
{
    readonly Dictionary<int, ICubeModelObject> instances = [];

    /// <summary>Thousands may show the same model and come and go, which events are slow at.</summary>
    readonly HashSet<ICubeModelObject> watchers = [];

    // The second one serves while the first is worked off, which may make chunks dirty again.
    HashSet<IntVector> dirtyChunks = [], generatedChunks = [];

    public event Action<IntVector>? OnChunkRebuilt;

    /// <summary>The highest priority among the chunks that wait for a mesh.</summary>
    public MeshGeneratePriority MeshGeneratePriority { get; private set; }

    public int InstancesCount => instances.Count;

    /// <summary>
    /// Whether another object may show it as well. One that waits for its own counts: the server may leave this one to it, if another
    /// player asked first for the rest.
    /// </summary>
    public bool IsShared => instances.Count > 1 || inventory.IsLeaving(PrototypeId);

    /// <summary>The world objects that show it.</summary>
    public IReadOnlyCollection<int> Instances => instances.Keys;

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

    /// <summary>The object hears from now on which chunks were just meshed.</summary>
    public void AddWatcher(ICubeModelObject cubeModel) => watchers.Add(cubeModel);

    public void RemoveWatcher(ICubeModelObject cubeModel) => watchers.Remove(cubeModel);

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
        return cubeModel.ShowsFirstChunk;
    }

    /// <summary>Some may leave meanwhile.</summary>
    void TellWatchers()
    {
        int count = watchers.Count;
        var told = ArrayPool<ICubeModelObject>.Shared.Rent(count);
        watchers.CopyTo(told);
        foreach (var cubeModel in told.AsSpan(0, count))
            cubeModel.DirtyChunksRegeneratedHandler(generatedChunks);
        ArrayPool<ICubeModelObject>.Shared.Return(told, clearArray: true);
    }

    bool MeshGenerateStatus()
    {
        TellWatchers();
        if (dirtyChunks.Count > 0)
            return false;
        MeshGeneratePriority = MeshGeneratePriority.None;
        return true;
    }
}
