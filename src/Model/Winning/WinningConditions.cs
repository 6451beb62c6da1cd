using static Pavuro.Model.GameStatCounterType;
using static Pavuro.Model.WinningConditionPresentStyle;

namespace Pavuro.Model;

/// <summary>Reach a number of kills, as a player or team.</summary>
public sealed class KillLimit(ConditionContext place, int killLimit) : WinningCondition(place, Kill, killLimit, MultipleWinners)
{
    protected override bool IsFulfilledBy(OnCounterTypeChangedArgs change) => CountOf(change) >= Limit;
}

/// <summary>Defeat a number of Oculi.</summary>
public sealed class OculusKillLimit(ConditionContext place, int killLimit) : WinningCondition(place, OculusKill, killLimit, MultipleWinners)
{
    protected override bool IsFulfilledBy(OnCounterTypeChangedArgs change) => CountOf(change) >= Limit;
}

/// <summary>Collect all stars of the world.</summary>
public sealed class AllCollectiblesCollected(ConditionContext place, int stars)
    : WinningCondition(place, Collectible, stars, MultipleWinners)
{
    public override HighScores HighScores => Statistics.GetHighScores(Collectible, false, OneWinner);

    /// <summary>The last star is often at a place with a great view.</summary>
    public override int CelebrationDelay => 4000;

    protected override bool IsFulfilledBy(OnCounterTypeChangedArgs change) => CountOf(change) >= Limit;
}

/// <summary>The first player at the flag wins.</summary>
public sealed class FlagReached(ConditionContext place) : WinningCondition(place, Flag, 0, OneWinner)
{
    protected override bool IsFulfilledBy(OnCounterTypeChangedArgs change) => true;
}

/// <summary>Players can run as often as they like. The best time at the end of the round wins.</summary>
public sealed class TimeAttackFlagReached(ConditionContext place) : WinningCondition(place, TimeAttackFlag, 0, OneWinner);

/// <summary>Ends the round after a fixed time. The player or team that leads in another condition's statistic wins.</summary>
public sealed class TimeLimit(ConditionContext place) : WinningCondition(place, Time, 0, MultipleWinners)
{
    /// <summary>The statistic that decides the winner.</summary>
    public GameStatCounterType CounterType { get; set; }

    public override bool IsBriefingNode => CounterType != None;

    public override HighScores HighScores => CounterType is Kill or Flag or Collectible or OculusKill or TimeAttackFlag
        ? Statistics.GetHighScores(CounterType, IsTeamMode, OneWinner) : base.HighScores;

    protected override bool IsFulfilledBy(OnCounterTypeChangedArgs change) => change.Count <= Limit;
}
