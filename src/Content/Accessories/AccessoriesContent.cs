using Pavuro.Client.Cosmetics;
using Pavuro.Client.World;

namespace Pavuro.Content;

sealed class CosmeticsContent : ModuleContent
{
    internal override void FillPool(TemplatePool pool, bool touch) => pool.AvatarAccessoryMoveIcon = Assets.Texture("icons/move");

    internal override IEnumerable<TestScene> Scenes => [new("Wear", AccessoryScene.Build)];
}
