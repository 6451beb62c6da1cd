namespace Pavuro.Content;

sealed class RanksContent : AreaContent
{
    internal override void FillScreens(ModeScreens screens)
    {
        TierNotices.AddTo(screens.Notices);
        LevelNotices.AddTo(screens.Notices);
        RewardScreens.AddTo(screens.Notices);
        screens.AddWindow(HighScoreScreens.List());
    }

    internal override void FillPlay(PlayModeScreens screens)
    {
        LevelScreens.AddTo(screens);
        RewardScreens.AddTo(screens);
    }

    internal override IEnumerable<Sample> Samples => [.. LevelScreens.Samples, .. RewardScreens.Samples, .. HighScoreScreens.Samples];
}
