using static Pavuro.Model.GameStatCounterType;
using static Pavuro.Model.WinningConditionPresentStyle;

namespace Pavuro.Spare;

/// <summary>The other team's flag, brought home.</summary>
public sealed class CaptureTheFlag(ConditionPlace place) : WinningCondition(place, FlagCaptured, 1, OneWinner)
{
    protected override bool IsFulfilledBy(OnCounterTypeChangedArgs change) => change.Count == Limit;
}

/// <summary>One player kills another.</summary>
public sealed class TargetAssasinated(ConditionPlace place, int assassinatorActorNumber, int assassineeActorNumber)
    : WinningCondition(place, Kill, 1, OneWinner)
{
    public override bool IsBriefingNode => false;

    public override bool IsSingleton => false;

    protected override bool IsFulfilledBy(OnCounterTypeChangedArgs change) =>
        change.ActorNumber == assassinatorActorNumber && change.OtherID == assassineeActorNumber;
}

/// <summary>Any of several such kills.</summary>
public sealed class TargetAssasinatedGroup(ConditionPlace place) : WinningConditionOr(place, true, Kill, OneWinner)
{
    public override bool IsSingleton => true;
}
