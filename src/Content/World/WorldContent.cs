using Pavuro.Client.World;

namespace Pavuro.Content;

sealed class WorldContent : AreaContent
{
    internal override void FillPool(TemplatePool pool, bool touch) => EffectTemplates.Fill(pool);

    internal override IEnumerable<TestScene> Scenes => [new("Cubes", CubesScene.Build), new("World", SampleWorldScene.Build), new("Objects", ObjectsScene.Build)];
}
