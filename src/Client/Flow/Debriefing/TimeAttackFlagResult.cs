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
    bool isTold;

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
        this.time = time;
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
        var player = QBGameControllerBase.LocalPlayer;
        if (isTold || player.GetGameStat(Type) != time)
            return;
        isTold = true;
        // Includes players who finished just before, because the server has counted their times, too.
        bool isBest = WinningConditionNotificationManager.IsFlagScoreBestInGame(time, player.ActorNr);
        DescriptionText.Value = isBest ? TM._("Best Time!") : TM._("Your Best Time");
        SunshineObject.SetActive(isBest);
        LocalPlayerScore.Activate();
    }
}
