/*
 * Maps each chunk position to the subscriber that owns its culling sphere. The constructor adds
 * the chunks that already exist, and from then on the Changed event of the chunk collection adds,
 * removes or clears entries. OnChunksChanged refits spheres to new meshes. Destroy unhooks the
 * event before clearing, so that no later change adds a sphere again.
 */
namespace Pavuro.Cubes;

/// <summary>Creates a culling sphere for each chunk of a terrain, and keeps them up to date.</summary>
public sealed class CullingTerrainManager
{
    readonly ChunkInstances chunkInstances;
    readonly Dictionary<IntVector, CullingSubscriberTerrainChunk> terrainCullingSubscriberBases = [];

    public CullingTerrainManager(ChunkInstances chunkInstances)
    {
        this.chunkInstances = chunkInstances;
        chunkInstances.Changed += OnChunkInstancesChanged;
        foreach (var (chunkPos, _) in chunkInstances)
            Add(chunkPos);
    }

    /// <summary>Removes all spheres. New chunks add theirs automatically.</summary>
    public void Clear()
    {
        foreach (var subscriber in terrainCullingSubscriberBases.Values)
            subscriber.Destroy();
        terrainCullingSubscriberBases.Clear();
    }

    /// <summary>Updates the spheres of chunks with new meshes.</summary>
    public void OnChunksChanged(IReadOnlySet<IntVector> chunks)
    {
        foreach (var chunkPos in chunks)
        {
            if (!terrainCullingSubscriberBases.TryGetValue(chunkPos, out var subscriber))
            {
                // The chunk may already be empty again.
                if (chunkInstances.Contains(chunkPos))
                    Log.Warning("Changed chunk does not yet exist");
                continue;
            }
            subscriber.Setup(chunkInstances.GetChunk(chunkPos).Renderer.Bounds);
            subscriber.HandleChange();
        }
    }

    public void Destroy()
    {
        chunkInstances.Changed -= OnChunkInstancesChanged;
        Clear();
    }

    /// <summary>
    /// A position may be added only once, as Dictionary.Add throws on a duplicate key. The first
    /// sphere uses the collider's bounds; OnChunksChanged later replaces them with the renderer's.
    /// </summary>
    void Add(IntVector chunkPos) =>
        terrainCullingSubscriberBases.Add(chunkPos, new(chunkInstances, chunkPos, chunkInstances.GetChunk(chunkPos).Collider.Bounds));

    void OnChunkInstancesChanged(object? sender, ChunkInstancesChanged change)
    {
        switch (change.Type)
        {
            case ChunkInstancesChanged.ChangeType.Added:
                Add(change.ChunkPos);
                break;
            // Remove hands back the subscriber in the same step; a position without one fails the
            // guard, and nothing happens.
            case ChunkInstancesChanged.ChangeType.Removed when terrainCullingSubscriberBases.Remove(change.ChunkPos, out var subscriber):
                subscriber.Destroy();
                break;
            case ChunkInstancesChanged.ChangeType.Clear:
                Clear();
                break;
        }
    }
}
