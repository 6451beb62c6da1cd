using Pavuro.Client.GameModes;
using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.Flow;

/// <summary>What there is to beat, while a run against time is counted down: one's own best time, and who was quickest.</summary>
public sealed class RunStandings : Component
{
    public required Text OwnTime { get; set; }

    public required ScoreBoardController Boards { get; set; }

    /// <summary>As long as the countdown.</summary>
    public required NotificationFade Fader { get; set; }

    protected override void Start()
    {
        OwnTime.Value = WinningConditionControl.MakeIntoScoreText(QBGameControllerBase.LocalPlayer.GetGameStat(
            GameStatCounterType.TimeAttackFlag), GameStatCounterType.TimeAttackFlag);
        Boards.GetInstantiatedScoreboard().Initialize(GameStatCounterType.TimeAttackFlag);
        Fader.OnFinished += Object.Destroy;
    }
}
