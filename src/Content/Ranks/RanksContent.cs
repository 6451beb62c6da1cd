namespace Pavuro.Content;

sealed class RanksContent : AreaContent
{
    internal override void FillScreens(ModeScreens screens) => TierNotices.AddTo(screens.Notices);
}
