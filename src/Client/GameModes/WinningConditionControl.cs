using Pavuro.Client.Session;

namespace Pavuro.Client.GameModes;

/// <summary>What the world is played for, as screens need to know it.</summary>
public static class WinningConditionControl
{
    public const int LongestTime = 32;

    static WinningConditionManager Conditions => QBGameControllerBase.Game.WinningConditionManager;

    /// <summary>The one that players are told of; null where everybody does as he likes.</summary>
    public static WinningCondition? PrioritizedCondition => All.FirstOrDefault();

    /// <summary>Everybody runs against time, and is counted down to each of his runs.</summary>
    public static bool HasRuns => PrioritizedCondition is TimeAttackFlagReached;

    /// <summary>All that can be won here, what players are told of first. The end of the time isn't among it.</summary>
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

    /// <summary>What the player has of it, or his team where teams play.</summary>
    public static int GetScore(GameStatCounterType type)
    {
        var player = QBGameControllerBase.LocalPlayer;
        return QBGameControllerBase.Game.TeamManager.TeamCount > 1
            ? QBGameControllerBase.Game.GameStatCounterManager.GetTeamCount(type, player.Team)
            : player.GetGameStat(type);
    }

    /// <summary>For how many ms the player has been running; 0 while he isn't.</summary>
    public static int GetRunTime(WinningConditionType type)
    {
        if (type == WinningConditionType.TimeAttackFlag)
            return QBGameControllerBase.FlagDebriefingControl is { IsInFlagDebriefing: false, RunTime: var time } ? time : 0;
        if (QBGameControllerBase.Game.NetworkGameStateListener.CurrentGameState != QBGameStateType.Round)
            return 0;
        // Whoever comes later starts later.
        int round = QBGameControllerBase.Game.NetworkGameStateListener.StartTime, joined = QBGameControllerBase.LocalPlayer.JoinTime;
        return unchecked(QBNetworkGame.ServerTimeInMilliSeconds - (joined - round > 0 ? joined : round));
    }

    /// <summary>A count as it is, a time with hundredths: 01:23:45.</summary>
    public static string MakeIntoScoreText(int score, GameStatCounterType type)
    {
        if (type is not (GameStatCounterType.Flag or GameStatCounterType.TimeAttackFlag))
            return $"{score}";
        return score == 0 ? "--:--" : WriteRunTime(stackalloc char[LongestTime], score).ToString();
    }

    /// <summary>A time with hundredths, into a text of <see cref="LongestTime"/>.</summary>
    public static ReadOnlySpan<char> WriteRunTime(Span<char> text, int milliseconds)
    {
        int length = QBRoundCube.WriteTime(text, milliseconds).Length;
        return text[..Digits.Write(text, length, milliseconds % 1000 / 10, ":00")];
    }
}
