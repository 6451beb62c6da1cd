using Pavuro.Client.Session;

namespace Pavuro.Client.GameModes;

/// <summary>What the world is played for, as screens need to know it.</summary>
public static class WinningConditionControl
{
    static WinningConditionManager Conditions => QBGameControllerBase.Game.WinningConditionManager;

    /// <summary>The one that players are told of; null where everybody does as he likes.</summary>
    public static WinningCondition? PrioritizedCondition => All.FirstOrDefault();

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

    /// <summary>A count as it is, a time with hundredths: 01:23:45.</summary>
    public static string MakeIntoScoreText(int score, GameStatCounterType type)
    {
        if (type is not (GameStatCounterType.Flag or GameStatCounterType.TimeAttackFlag))
            return $"{score}";
        return score == 0 ? "--:--" : $"{QBRoundCube.MakeTimeIntoText(score)}:{score % 1000 / 10:00}";
    }
}
