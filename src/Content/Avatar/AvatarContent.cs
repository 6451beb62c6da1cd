using Pavuro.Client.World;

namespace Pavuro.Content;

sealed class AvatarContent : AreaContent
{
    internal override void FillPool(TemplatePool pool, bool touch) => AvatarTemplates.Fill(pool, touch);

    internal override IEnumerable<TestScene> Scenes => [new("Avatars", AvatarsScene.Build)];
}
