namespace Pavuro.Content;

sealed class RanksContent : AreaContent
{
    internal override void FillScreens(ModeScreens screens) => TierNotices.AddTo(screens.Notices);

    internal override void FillPlay(PlayModeScreens screens)
    {
        // Beside the menu's column, and right of who the player is in the lobby.
        screens.Menu.Add(TierBarScreens.Panel(190), at: 60);
        screens.Lobby?.Add(TierBarScreens.Panel(120), at: 60);
        screens.DeathNews.Add(TierBarScreens.OnDeath());
        BoostScreens.AddTo(screens);
    }

    internal override void FillBuilding(EditModeScreens screens)
    {
        BoostScreens.AddTo(screens);
        OwnerScreens.AddTo(screens);
    }

    internal override IEnumerable<Sample> Samples => [.. BoostScreens.Samples, .. OwnerScreens.Samples];
}
