/*
 * Plugs the tier, boost and owner screens into the game: the overrides pass a collection of
 * screens to static builders that add to it, the boost screens for both play and building.
 */
namespace Pavuro.Content;

sealed class RanksContent : AreaContent
{
    internal override void FillScreens(ModeScreens screens) => TierNotices.AddTo(screens.Notices);

    internal override void FillPlay(PlayModeScreens screens)
    {
        TierBarScreens.AddTo(screens);
        TierCelebration.AddTo(screens);
        TierPage.AddTo(screens);
        BoostScreens.AddTo(screens);
    }

    internal override void FillBuilding(EditModeScreens screens)
    {
        BoostScreens.AddTo(screens);
        OwnerScreens.AddTo(screens);
    }

    internal override IEnumerable<Sample> Samples => [.. BoostScreens.Samples, .. OwnerScreens.Samples];
}
