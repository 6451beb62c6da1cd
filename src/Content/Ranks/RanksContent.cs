using Pavuro.Client.Ranks;
using Pavuro.Client.UI;

namespace Pavuro.Content;

sealed class RanksContent : AreaContent
{
    internal override void FillScreens(ModeScreens screens)
    {
        TierNotices.AddTo(screens.Notices);
        LevelNotices.AddTo(screens.Notices);
        RewardScreens.AddTo(screens.Notices);
        screens.AddWindow(HighScoreScreens.List());
        TierPage.AddTo(screens);
    }

    internal override void FillPlay(PlayModeScreens screens)
    {
        LevelScreens.AddTo(screens);
        RewardScreens.AddTo(screens);
        // Beside the menu's column, and right of who the player is in the lobby.
        screens.Menu.Add(TierBarScreens.Panel(200, HighScoreScreens.Opener(hasRoom: false)), at: 60);
        screens.AddWindow(TierCelebration.Window(), UIPushOption.HideAll | UIPushOption.InvisibleBlocker);
        screens.Lobby?.Add(TierBarScreens.Panel(130, HighScoreScreens.Opener(hasRoom: true)), at: 60);
        screens.Lobby?.Add(TierBarScreens.Welcome());
        screens.Display.Add(TierBarScreens.AfterRound(screens.GameMeters.Holder));
        screens.DeathNews.Add(TierBarScreens.OnDeath());
        screens.DeathSteps.Add(new Box("TierReached") { Components = { new TierReachedStep() } });
        BoostScreens.AddTo(screens);
    }

    internal override void FillBuilding(EditModeScreens screens)
    {
        BoostScreens.AddTo(screens);
        OwnerScreens.AddTo(screens);
    }

    internal override IEnumerable<Sample> Samples =>
    [
        .. LevelScreens.Samples, .. RewardScreens.Samples, .. HighScoreScreens.Samples, .. BoostScreens.Samples, .. OwnerScreens.Samples,
    ];
}
