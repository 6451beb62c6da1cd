/*
 * Puts the accessories' move icon into the template pool and offers a test scene, whose builder is
 * passed on uncalled.
 */
using Pavuro.Client.Accessories;
using Pavuro.Client.World;

namespace Pavuro.Content;

sealed class AccessoriesContent : ModuleContent
{
    internal override void FillPool(TemplatePool pool, bool touch) => pool.AvatarAccessoryMoveIcon = Assets.Texture("icons/move");

    internal override IEnumerable<TestScene> Scenes => [new("Accessories", AccessoriesScene.Build)];
}
