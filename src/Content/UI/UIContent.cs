/*
 * Adds the general notices to a mode's notice places and offers the popup samples.
 */
namespace Pavuro.Content;

sealed class UIContent : ModuleContent
{
    internal override void FillScreens(ModeScreens screens) => GeneralNotices.AddTo(screens.Notices);

    internal override IEnumerable<Sample> Samples => PopupScreens.Samples;
}
