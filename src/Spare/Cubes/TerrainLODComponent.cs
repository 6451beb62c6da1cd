/*
 * The constructor lists the terrain's chunks with their world positions, and ChangeLODTerrain,
 * meant for one call per frame, walks that list a few at a time. It shows or hides chunks by their
 * distance to the eye and adds up triangles. After a complete round, DynamicLODDistance turns the
 * sum into the radius for the next one.
 */
using Pavuro.Cubes;
namespace Pavuro.Spare;

/// <summary>
/// Shows the chunks of a terrain up to a distance that depends on their number of triangles. Updates a few chunks in each frame,
/// round-robin.
/// </summary>
public sealed class TerrainLODComponent
{
    const float ChunksPerSecond = 100;

    readonly ICubeModelObject terrain;
    readonly DynamicLODDistance dynamicLodDistance;
    readonly List<QBTerrainLOD> chunks = [];
    int next, triangleCount;

    public TerrainLODComponent(ICubeModelObject terrain, DynamicLODDistance dynamicLodDistance)
    {
        (this.terrain, this.dynamicLodDistance) = (terrain, dynamicLodDistance);
        foreach (var (chunkPos, _) in terrain.ChunkInstances)
            chunks.Add(new(chunkPos, terrain.SceneObject.Transform.ToWorld(chunkPos.ToVector3() * terrain.PrototypeCubeModel.ChunkSize)));
    }

    public void ChangeLODTerrain(Vector3 eye)
    {
        var prototype = terrain.PrototypeCubeModel;
        // At 60 frames per second, 100 / 60 rounds to 2 chunks; at very high frame rates it is
        // still 1.
        for (int left = Math.Max(1, (int)MathF.Round(Time.Delta * ChunksPerSecond)); left > 0 && chunks.Count > 0; left--)
        {
            if (next >= chunks.Count)
            {
                dynamicLodDistance.Update(triangleCount);
                (next, triangleCount) = (0, 0);
            }
            var (chunkPos, position) = chunks[next];
            if (!terrain.ChunkInstances.TryGetValue(chunkPos, out var chunk))
            {
                // The following chunk moves into this place, so the index stays.
                chunks.RemoveAt(next);
                continue;
            }
            next++;
            float distance = Vector3.Distance(eye, position);
            // Hidden chunks count too, so the sum doesn't depend on the current radius.
            if (distance < dynamicLodDistance.MaxRadius)
                triangleCount += prototype.Chunks[chunkPos].TriangleCount;
            bool shown = distance <= dynamicLodDistance.CurrentRadius;
            // References change only when the renderer switches, so a chunk that stays shown
            // doesn't add another in each round.
            if (chunk.Renderer.Enabled == shown)
                continue;
            chunk.Renderer.Enabled = shown;
            if (shown)
                prototype.AddRefenceToChunk(chunkPos);
            else
                prototype.RemoveRefenceFromChunk(chunkPos);
        }
    }

    readonly record struct QBTerrainLOD(IntVector ChunkPos, Vector3 Position);
}
