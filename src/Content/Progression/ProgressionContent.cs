/*
 * Adds the level templates to the pool and a tracker for purchased gold to the screens.
 */
using Pavuro.Client.Progression;
using Pavuro.Client.World;

namespace Pavuro.Content;

sealed class ProgressionContent : ModuleContent
{
    internal override void FillPool(TemplatePool pool, bool touch) => LevelTemplates.Fill(pool);

    internal override void FillScreens(ModeScreens screens) => screens.Add(new GoldPurchasedTracker());
}
