/*
 * Keeps one subscriber per chunk position, led by two events. ChunkInstances tells of chunks that
 * come, go or are cleared, which adds or destroys subscribers; the model's ChunksChanged names
 * changed chunks, whose subscribers get new bounds. The constructor also takes in the chunks that
 * are there already, and Destroy() ends both subscriptions.
 */
namespace Pavuro.Client.Cubes;

/// <summary>Gives every chunk of a terrain its own sphere, and keeps them in step with the chunks.</summary>
public sealed class CullingTerrainManager
{
    readonly ChunkInstances chunkInstances;
    readonly QBCubeModelBase cubeModelBase;
    readonly Dictionary<IntVector, CullingSubscriberTerrainChunk> terrainCullingSubscriberBases = [];

    public CullingTerrainManager(ChunkInstances chunkInstances, QBCubeModelBase cubeModelBase)
    {
        (this.chunkInstances, this.cubeModelBase) = (chunkInstances, cubeModelBase);
        chunkInstances.Changed += OnChunkInstancesChanged;
        cubeModelBase.ChunksChanged += OnChunksChanged;
        foreach (var (chunkPos, _) in chunkInstances)
            Add(chunkPos);
    }

    /// <summary>Drops all spheres; those of new chunks come by themselves.</summary>
    public void Clear()
    {
        foreach (var subscriber in terrainCullingSubscriberBases.Values)
            subscriber.Destroy();
        terrainCullingSubscriberBases.Clear();
    }

    /// <summary>The terrain goes.</summary>
    public void Destroy()
    {
        // Without this the two events would keep the manager reachable, and chunks added later
        // would fill the dictionary again after Clear().
        chunkInstances.Changed -= OnChunkInstancesChanged;
        cubeModelBase.ChunksChanged -= OnChunksChanged;
        Clear();
    }

    /// <summary>
    /// Throws if the position has a subscriber already, so a chunk must be removed or cleared
    /// before it is added again.
    /// </summary>
    void Add(IntVector chunkPos) =>
        terrainCullingSubscriberBases.Add(chunkPos, new(cubeModelBase, chunkPos, chunkInstances.GetChunk(chunkPos).Collider.Bounds));

    void OnChunkInstancesChanged(object? sender, ChunkInstancesChanged change)
    {
        switch (change.Type)
        {
            case ChunkInstancesChanged.ChangeType.Added:
                Add(change.ChunkPos);
                break;
            // The guard itself takes the entry out; for a chunk that has none it fails, no other
            // case matches, and nothing happens.
            case ChunkInstancesChanged.ChangeType.Removed when terrainCullingSubscriberBases.Remove(change.ChunkPos, out var subscriber):
                subscriber.Destroy();
                break;
            case ChunkInstancesChanged.ChangeType.Clear:
                Clear();
                break;
        }
    }

    void OnChunksChanged(IReadOnlySet<IntVector> chunks)
    {
        foreach (var chunkPos in chunks)
        {
            if (!terrainCullingSubscriberBases.TryGetValue(chunkPos, out var subscriber))
            {
                // Emptied since it was meshed, or before.
                if (chunkInstances.Contains(chunkPos))
                    Log.Warning("Changed chunk does not yet exist");
                continue;
            }
            // The bounds come first, so that HandleChange() already finds the new ones.
            subscriber.Setup(chunkInstances.GetChunk(chunkPos).Renderer.Bounds);
            subscriber.HandleChange();
        }
    }
}
