using Pavuro.Client.Session;

namespace Pavuro.Client.GameModes;

/// <summary>How players can win in this world, for use by screens.</summary>
public static class WinningConditionControl
{
    public const int MaxTime = 32;

    static WinningConditionManager Conditions => QBGameControllerBase.Game.WinningConditionManager;

    /// <summary>The condition that is shown to players. Null if the game can't be won.</summary>
    public static WinningCondition? PrioritizedCondition => All.FirstOrDefault();

    /// <summary>Whether the game consists of time attack runs, which each begin with a countdown.</summary>
    public static bool HasRuns => PrioritizedCondition is TimeAttackFlagReached;

    /// <summary>All ways to win in this world, the most important first. Doesn't include the time limit.</summary>
    public static IEnumerable<WinningCondition> All => ((IEnumerable<WinningCondition?>)
    [
        Conditions.GetSingletonWinnerConditionByType<FlagReached>(), Conditions.GetSingletonWinnerConditionByType<TimeAttackFlagReached>(),
        Conditions.GetSingletonWinnerConditionByType<AllCollectiblesCollected>(), Conditions.GetSingletonWinnerConditionByType<KillLimit>(),
        Conditions.GetSingletonWinnerConditionByType<OculusKillLimit>(),
    ]).OfType<WinningCondition>();

    public static WinningConditionType TypeOf(WinningCondition? condition) => condition switch
    {
        FlagReached => WinningConditionType.Flag,
        TimeAttackFlagReached => WinningConditionType.TimeAttackFlag,
        AllCollectiblesCollected => WinningConditionType.Collectible,
        KillLimit => WinningConditionType.Kill,
        OculusKillLimit => WinningConditionType.Oculus,
        _ => WinningConditionType.None,
    };

    /// <summary>The player's score, or that of the team in games with teams.</summary>
    public static int GetScore(GameStatCounterType type)
    {
        var player = QBGameControllerBase.LocalPlayer;
        return QBGameControllerBase.Game.TeamManager.TeamCount > 1
            ? QBGameControllerBase.Game.GameStatCounterManager.GetTeamCount(type, player.Team)
            : player.GetGameStat(type);
    }

    /// <summary>The time since the start of the player's run, in ms; 0 if there is none.</summary>
    public static int GetRunTime(WinningConditionType type)
    {
        if (type == WinningConditionType.TimeAttackFlag)
            return QBGameControllerBase.FlagDebriefingControl is { IsInFlagDebriefing: false, RunTime: var time } ? time : 0;
        if (!QBGameControllerBase.Game.IsRoundRunning)
            return 0;
        // Players who join later start later.
        int round = QBGameControllerBase.Game.NetworkGameStateListener.StartTime, joined = QBGameControllerBase.LocalPlayer.JoinTime;
        return unchecked(QBNetworkGame.ServerTimeInMilliSeconds - (joined - round > 0 ? joined : round));
    }

    /// <summary>Formats a count as a number, and a time with hundredths of a second: 01:23:45.</summary>
    public static string MakeIntoScoreText(int score, GameStatCounterType type)
    {
        if (type is not (GameStatCounterType.Flag or GameStatCounterType.TimeAttackFlag))
            return $"{score}";
        return score == 0 ? "--:--" : WriteRunTime(stackalloc char[MaxTime], score).ToString();
    }

    /// <summary>Formats a time with hundredths of a second. The text needs <see cref="MaxTime"/> characters.</summary>
    public static ReadOnlySpan<char> WriteRunTime(Span<char> text, int milliseconds)
    {
        int length = QBRoundCube.WriteTime(text, milliseconds).Length;
        return text[..Digits.Write(text, length, milliseconds % 1000 / 10, ":00")];
    }
}
