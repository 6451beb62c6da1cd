using Pavuro.Client.Ranks;
using Pavuro.Client.UI;

namespace Pavuro.Content;

sealed class RanksContent : AreaContent
{
    internal override void FillScreens(ModeScreens screens) => TierNotices.AddTo(screens.Notices);

    internal override void FillPlay(PlayModeScreens screens)
    {
        // Beside the menu's column, and right of who the player is in the lobby.
        screens.Menu.Add(TierBarScreens.Panel(190), at: 60);
        screens.AddWindow(TierCelebration.Window(), UIPushOption.HideAll | UIPushOption.InvisibleBlocker);
        TierPage.AddTo(screens);
        screens.Lobby?.Add(TierBarScreens.Panel(120), at: 60);
        screens.Add(new GamePassesWelcomeReward { CrystalIcon = Assets.Texture("icons/crystal") });
        screens.Display.Add(TierBarScreens.AfterRound(screens.GameMeters.Holder));
    }
}
