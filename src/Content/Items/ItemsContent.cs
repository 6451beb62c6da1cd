/*
 * Hooks the items, hit effects and item screens into the game; touch changes nothing here.
 */
using Pavuro.Client.World;

namespace Pavuro.Content;

sealed class ItemsContent : ModuleContent
{
    internal override void FillPool(TemplatePool pool, bool touch)
    {
        ItemTemplates.Fill(pool);
        HitEffects.Fill(pool);
    }

    internal override void FillPlay(PlayModeScreens screens) => ItemScreens.AddTo(screens);
}
