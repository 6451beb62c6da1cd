using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.GameModes;

/// <summary>The time that is left of a round. When little is left, everybody is told.</summary>
public sealed class GameMeterRoundTime : GameMeterBase
{
    readonly HashSet<int> timeNotifications = [];
    QBRoundCube? roundCube;
    int shownSeconds = -1;

    /// <summary>The template names it.</summary>
    public Text? RoundTime { get; set; }

    protected override bool IsWanted => roundCube is not null;

    protected internal override void OnRulesChanged(WinningCondition[] played) =>
        roundCube = QBGameControllerBase.WOCM?.GetSingletonWorldObject<QBRoundCube>();

    protected override void UpdateValue()
    {
        bool isOver = QBGameControllerBase.Game.NetworkGameStateListener.CurrentGameState == QBGameStateType.RoundEnded;
        int left = isOver ? 0 : roundCube!.GetTimeLeft(), seconds = isOver ? 0 : left / 1000 + 1;
        if (seconds == shownSeconds)
            return;
        // Another round has begun.
        if (seconds > shownSeconds)
            timeNotifications.UnionWith(WinningConditionNotificationManager.HurryUpAt.Where(
                at => at * 1000 < roundCube!.DurationInMilliseconds));
        shownSeconds = seconds;
        RoundTime!.Write(QBRoundCube.WriteTime(stackalloc char[WinningConditionControl.LongestTime], seconds * 1000));
        if (!isOver && timeNotifications.Remove(seconds))
            WinningConditionNotificationManager.HurryUp(left);
    }
}

/// <summary>How long the player has been running: to the flag that ends the round, or against the best time.</summary>
public sealed class GameMeterRunTime : GameMeterBase
{
    bool isPlayedForIt;

    // The template fills these in.

    /// <summary>In such games it is to be seen.</summary>
    public WinningConditionType Type { get; set; }

    public Text? Time { get; set; }

    protected override bool IsWanted => isPlayedForIt;

    protected internal override void OnRulesChanged(WinningCondition[] played) =>
        isPlayedForIt = Array.Exists(played, condition => WinningConditionControl.TypeOf(condition) == Type);

    protected override void UpdateValue() =>
        Time!.Write(WinningConditionControl.WriteRunTime(stackalloc char[WinningConditionControl.LongestTime], Math.Max(0,
            WinningConditionControl.GetRunTime(Type))));
}
