using Pavuro.Client.GameModes;
using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.Flow;

/// <summary>Shows the player's best time and the fastest players during the countdown of a time attack run.</summary>
public sealed class RunStandings : Component
{
    public required Text OwnTime { get; set; }

    public required ScoreBoardController Boards { get; set; }

    /// <summary>Lasts as long as the countdown.</summary>
    public required NotificationFade Fader { get; set; }

    protected override void Start()
    {
        OwnTime.Value = WinningConditionControl.MakeIntoScoreText(QBGameControllerBase.LocalPlayer.GetGameStat(
            GameStatCounterType.TimeAttackFlag), GameStatCounterType.TimeAttackFlag);
        Boards.GetInstantiatedScoreboard().Initialize(GameStatCounterType.TimeAttackFlag);
        Fader.OnFinished += Object.Destroy;
    }
}
