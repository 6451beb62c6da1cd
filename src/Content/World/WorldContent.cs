/*
 * Supplies the template pool with effects and cube model templates, and names the module's test
 * scenes. FillPool builds its templates at once, whereas Scenes only passes on build methods, so
 * listing the scenes doesn't build them.
 */
using Pavuro.Client.World;
using Pavuro.Cubes;

namespace Pavuro.Content;

sealed class WorldContent : ModuleContent
{
    internal override void FillPool(TemplatePool pool, bool touch)
    {
        pool.ParticleExplosion = TerrainEffects.Explosion();
        pool.ParticleCubeDust = TerrainEffects.CubeDust();
        pool.ParticleCubeDustDestroyed = TerrainEffects.CubeDustDestroyed();
        pool.CubeModelChunkTemplate = CubeModelTemplates.Chunk().Get<CubeModelChunkTemplate>()!;
        pool.MaterialButtonTextureGenerator = CubeModelTemplates.ButtonPictures().Get<MaterialButtonTextureGenerator>()!;
    }

    internal override IEnumerable<TestScene> Scenes =>
    [
        new("Cubes", CubesScene.Build), new("Culling", CullingScene.Build), new("World", SampleWorldScene.Build),
        new("Objects", ObjectsScene.Build),
    ];
}
