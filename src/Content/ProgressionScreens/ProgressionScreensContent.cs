/*
 * Registers the notices, windows, lobby parts and samples of progression with the screens they
 * belong to. Shared screens, play mode and building mode each have their own method, and each
 * builder class adds its own elements.
 */
using Pavuro.Client.UI;

namespace Pavuro.Content;

sealed class ProgressionScreensContent : ModuleContent
{
    /// <summary>
    /// The touch setting matters only to the level notices, which move aside for it.
    /// </summary>
    internal override void FillScreens(ModeScreens screens)
    {
        TierNotices.AddTo(screens.Notices);
        LevelNotices.AddTo(screens.Notices, screens.IsTouch);
        RewardScreens.AddTo(screens.Notices);
        screens.AddWindow(HighScoreScreens.List(), UIPushOption.HideAll | UIPushOption.Blocking);
        TierPage.AddPage(screens);
    }

    internal override void FillPlay(PlayModeScreens screens)
    {
        LevelScreens.AddTo(screens);
        RewardScreens.AddTo(screens);
        TierBarScreens.AddTo(screens);
        TierCelebration.AddTo(screens);
        TierPage.AddTo(screens);
        BoostScreens.AddTo(screens);
    }

    /// <summary>
    /// Boosts are added in both modes, through an overload for each.
    /// </summary>
    internal override void FillBuilding(EditModeScreens screens)
    {
        BoostScreens.AddTo(screens);
        OwnerScreens.AddTo(screens);
    }

    internal override IEnumerable<Sample> Samples =>
    [
        .. LevelScreens.Samples, .. RewardScreens.Samples, .. HighScoreScreens.Samples, .. BoostScreens.Samples, .. OwnerScreens.Samples,
        .. TierPage.Samples,
    ];
}
