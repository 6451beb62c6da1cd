using Pavuro.Client.GameModes;
using Pavuro.Client.Session;

namespace Pavuro.Client.Flow;

/// <summary>
/// Shows the time of a run and the fastest players. Says whether it was a best time as soon as the server has counted it.
/// </summary>
public sealed class TimeAttackFlagResult : Component
{
    const GameStatCounterType Type = GameStatCounterType.TimeAttackFlag;

    int time;
    bool isBest, isTold;

    public required Text TimeText { get; set; }

    public required Text DescriptionText { get; set; }

    /// <summary>Shown for the best time of all players.</summary>
    public required SceneObject SunshineObject { get; set; }

    public required ScoreBoardController ScoreBoardController { get; set; }

    public required LocalPlayerScore LocalPlayerScore { get; set; }

    public required PlayButton PlayButton { get; set; }

    /// <param name="time">In ms. The scores don't include it yet.</param>
    public void Initialize(int time, Action runAgain)
    {
        int best = QBGameControllerBase.Game.Players.Select(player => player.GetGameStat(Type)).Where(other => other > 0)
            .DefaultIfEmpty().Min();
        (this.time, isBest) = (time, GameStatCounterManager.IsNewScoreBetter(time, best, Type));
        TimeText.Value = WinningConditionControl.MakeIntoScoreText(time, Type);
        DescriptionText.Value = "";
        SunshineObject.SetActive(false);
        ScoreBoardController.GetInstantiatedScoreboard().Initialize(Type);
        LocalPlayerScore.Activate();
        PlayButton.OnPlayButtonPressed += runAgain;
    }

    protected override void Update()
    {
        LeavePlayModeButton.HandleKey(this);
        if (isTold || QBGameControllerBase.LocalPlayer.GetGameStat(Type) != time)
            return;
        isTold = true;
        DescriptionText.Value = isBest ? TM._("Best Time!") : TM._("Your Best Time");
        SunshineObject.SetActive(isBest);
        LocalPlayerScore.Activate();
    }
}
