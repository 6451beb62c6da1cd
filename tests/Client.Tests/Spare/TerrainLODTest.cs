/*
 * Checks that terrain chunks are hidden beyond a view distance, which shrinks when the chunks in
 * range have too many triangles. The world holds ten chunks in a row with one cube each, so the
 * triangle count of one chunk stands for all. Shown lets a TerrainLODComponent work for some
 * frames and counts the chunks still visible.
 */
using Pavuro.Client.Tests.Cubes;
using Pavuro.Content;
using Pavuro.Cubes;
using Pavuro.Engine;
using Pavuro.Model;
using Pavuro.Spare;

namespace Pavuro.Client.Tests.Spare;

public sealed class TerrainLODTest : CubeTest
{
    [Fact]
    public void TerrainLod_ManyTriangles_LimitsViewDistance()
    {
        var world = new OfflineCubeWorld();
        var prototype = new RuntimePrototypeCubeModel(world.Inventory);
        for (int x = 0; x < 10; x++)
            prototype.AddCube(new(x * 32, 0, 0), new(new CubeCell(1)));
        world.Inventory.LateUpdate();
        var terrain = world.Show(prototype, 1);
        var few = new TerrainLODComponent(terrain, new(10, 400, prototype.Chunks[default].TriangleCount));
        var many = new TerrainLODComponent(terrain, new(10, 200, 100 * prototype.Chunks[default].TriangleCount));

        // Ten times too many chunks in range, so the volume shrinks by that factor.
        Assert.Equal((7, 6), (Shown(many, 200), Shown(few, 400 * MathF.Cbrt(0.1f))));

        int Shown(TerrainLODComponent lod, float radius)
        {
            for (int i = 0; i < 30; i++)
            {
                lod.ChangeLODTerrain(default);
                Loop.Frame(0.01f);
            }
            Assert.All(terrain.ChunkInstances, chunk => Assert.Equal(chunk.Key.X * 32 <= radius, chunk.Value.Renderer.Enabled));
            return terrain.ChunkInstances.Count(chunk => chunk.Value.Renderer.Enabled);
        }
    }
}
