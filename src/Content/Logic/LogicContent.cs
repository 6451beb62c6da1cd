/*
 * Connects the logic content to the game: three template classes fill the pool, and the use
 * notices join the screens.
 */
using Pavuro.Client.World;

namespace Pavuro.Content;

sealed class LogicContent : ModuleContent
{
    internal override void FillPool(TemplatePool pool, bool touch)
    {
        LogicTemplates.Fill(pool);
        MechanismTemplates.Fill(pool);
        WiringTemplates.Fill(pool);
    }

    internal override void FillScreens(ModeScreens screens) => UseNotices.AddTo(screens.Notices);
}
