using static Pavuro.Model.GameStatCounterType;
using static Pavuro.Model.WinningConditionPresentStyle;

namespace Pavuro.Model;

/// <summary>So many kills, of one player or of his team.</summary>
public sealed class KillLimit(ConditionPlace place, int killLimit) : WinningCondition(place, Kill, killLimit, MultipleWinners)
{
    protected override bool IsFulfilledBy(OnCounterTypeChangedArgs change) => CountOf(change) >= Limit;
}

/// <summary>So many creatures beaten.</summary>
public sealed class OculusKillLimit(ConditionPlace place, int killLimit) : WinningCondition(place, OculusKill, killLimit, MultipleWinners)
{
    protected override bool IsFulfilledBy(OnCounterTypeChangedArgs change) => CountOf(change) >= Limit;
}

/// <summary>All stars of the world.</summary>
public sealed class AllCollectiblesCollected(ConditionPlace place, int stars) : WinningCondition(place, Collectible, stars, MultipleWinners)
{
    public override HighScores HighScores => Statistics.GetHighScores(Collectible, false, OneWinner);

    /// <summary>The last is often where one sees farthest.</summary>
    public override int Afterglow => 4000;

    protected override bool IsFulfilledBy(OnCounterTypeChangedArgs change) => CountOf(change) >= Limit;
}

/// <summary>The first at the flag wins.</summary>
public sealed class FlagReached(ConditionPlace place) : WinningCondition(place, Flag, 0, OneWinner)
{
    protected override bool IsFulfilledBy(OnCounterTypeChangedArgs change) => true;
}

/// <summary>Everybody runs as often as he likes. The best time wins when the round is over.</summary>
public sealed class TimeAttackFlagReached(ConditionPlace place) : WinningCondition(place, TimeAttackFlag, 0, OneWinner);

/// <summary>The round is over when its time is. Who then leads in what is played for has won.</summary>
public sealed class TimeLimit(ConditionPlace place) : WinningCondition(place, Time, 0, MultipleWinners)
{
    /// <summary>What is played for.</summary>
    public GameStatCounterType CounterType { get; set; }

    public override bool IsBriefingNode => CounterType != None;

    public override HighScores HighScores => CounterType is Kill or Flag or Collectible or OculusKill or TimeAttackFlag
        ? Statistics.GetHighScores(CounterType, IsTeamMode, OneWinner) : base.HighScores;

    protected override bool IsFulfilledBy(OnCounterTypeChangedArgs change) => change.Count <= Limit;
}
