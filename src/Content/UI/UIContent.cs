namespace Pavuro.Content;

sealed class UIContent : AreaContent
{
    internal override void FillScreens(ModeScreens screens) => GeneralNotices.AddTo(screens.Notices);

    internal override IEnumerable<Sample> Samples => PopupScreens.Samples;
}
