namespace Pavuro.Content;

sealed class SocialContent : AreaContent
{
    internal override void FillScreens(ModeScreens screens) => PlayerNotices.AddTo(screens.Notices);
}
