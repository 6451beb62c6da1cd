/*
 * Keeps a culling sphere in CullingApiWrapper around one terrain chunk and switches the chunk's
 * renderer with it. The constructor subscribes first, then Setup places the sphere, and
 * OnStateChanged follows later visibility changes. After a mesh change, Setup must run before
 * HandleChange, which compares against the new distance band.
 */
namespace Pavuro.Cubes;

/// <summary>Shows one chunk of a terrain while it is visible.</summary>
public sealed class CullingSubscriberTerrainChunk : ICullingSubscriber
{
    readonly ChunkInstances chunkInstances;
    readonly IntVector chunkPosition;
    int distanceBand;

    public CullingSubscriberTerrainChunk(ChunkInstances chunkInstances, IntVector chunkPosition, Bounds bounds)
    {
        (this.chunkInstances, this.chunkPosition) = (chunkInstances, chunkPosition);
        CullingApiWrapper.Subscribe(this);
        Setup(bounds);
    }

    public int CullingIndex { get; set; } = -1;

    public void Setup(Bounds bounds)
    {
        float radius = bounds.Extents.Length();
        CullingApiWrapper.SphereOf(this) = new(bounds.Center, radius);
        // Derived from the radius, so it has to be renewed together with the bounds.
        distanceBand = CullingApiWrapper.GetDistanceBand(radius);
    }

    public void OnStateChanged(SphereChange change) => Renderer.Enabled = CullingApiWrapper.Visible(change, distanceBand);

    /// <summary>Shows the chunk if it has grown enough to be visible from the current position.</summary>
    public void HandleChange()
    {
        // Only turns the renderer on; turning it off is left to OnStateChanged.
        if (CullingApiWrapper.IsVisible(CullingIndex) && CullingApiWrapper.GetDistance(CullingIndex) <= distanceBand)
            Renderer.Enabled = true;
    }

    public void Destroy() => CullingApiWrapper.UnSubscribe(this);

    MeshRenderer Renderer => chunkInstances.GetChunk(chunkPosition).Renderer;
}
