/*
 * Connects the game modes to the client: signs and spawn points go to the pool, round notices and
 * meters to their screens.
 */
using Pavuro.Client.World;

namespace Pavuro.Content;

sealed class GameModesContent : ModuleContent
{
    internal override void FillPool(TemplatePool pool, bool touch) => GameModeTemplates.Fill(pool);

    internal override void FillScreens(ModeScreens screens) => RoundNotices.AddTo(screens.Notices);

    internal override void FillPlay(PlayModeScreens screens) => MeterScreens.AddTo(screens);
}
