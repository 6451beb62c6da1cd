/*
 * Hooks the player notices into the screens' notification slots.
 */
namespace Pavuro.Content;

sealed class SocialContent : ModuleContent
{
    internal override void FillScreens(ModeScreens screens) => PlayerNotices.AddTo(screens.Notices);
}
