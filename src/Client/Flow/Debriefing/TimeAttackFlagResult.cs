using Pavuro.Client.GameModes;
using Pavuro.Client.Session;

namespace Pavuro.Client.Flow;

/// <summary>How long a run has taken, and who was quicker.</summary>
public sealed class TimeAttackFlagResult : Component
{
    const GameStatCounterType Type = GameStatCounterType.TimeAttackFlag;

    // The template names these.

    public Text? TimeText { get; set; }

    public Text? DescriptionText { get; set; }

    /// <summary>For the best time of all.</summary>
    public SceneObject? SunshineObject { get; set; }

    public ScoreBoardController? ScoreBoardController { get; set; }

    public LocalPlayerScore? LocalPlayerScore { get; set; }

    public PlayButton? PlayButton { get; set; }

    /// <param name="time">In ms. The scores don't know of it yet.</param>
    public void Initialize(int time, Action runAgain)
    {
        int best = QBGameControllerBase.Game.QBPlayerContainer.Values.Select(player => player.GetGameStat(Type)).Where(other => other > 0)
            .DefaultIfEmpty().Min();
        bool isBest = GameStatCounterManager.IsNewScoreBetter(time, best, Type);
        TimeText!.Value = WinningConditionControl.MakeIntoScoreText(time, Type);
        DescriptionText!.Value = isBest ? TM._("Best Time!")
            : GameStatCounterManager.IsNewScoreBetter(time, QBGameControllerBase.LocalPlayer.GetGameStat(Type), Type)
                ? TM._("Your Best Time")
            : "";
        SunshineObject!.SetActive(isBest);
        ScoreBoardController!.GetInstantiatedScoreboard().Initialize(Type);
        LocalPlayerScore!.Activate();
        PlayButton!.OnPlayButtonPressed += runAgain;
    }
}
