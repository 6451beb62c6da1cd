using static Pavuro.Model.GameStatCounterType;
using static Pavuro.Model.WinningConditionPresentStyle;

namespace Pavuro.Spare;

/// <summary>Fulfilled when a player has captured the flag of the other team.</summary>
public sealed class CaptureTheFlag(ConditionContext place) : WinningCondition(place, FlagCaptured, 1, OneWinner)
{
    protected override bool IsFulfilledBy(OnCounterTypeChangedArgs change) => change.Count == Limit;
}

/// <summary>Fulfilled when one given player has killed another.</summary>
public sealed class TargetAssasinated(ConditionContext place, int assassinatorActorNumber, int assassineeActorNumber)
    : WinningCondition(place, Kill, 1, OneWinner)
{
    public override bool IsBriefingNode => false;

    public override bool IsSingleton => false;

    protected override bool IsFulfilledBy(OnCounterTypeChangedArgs change) =>
        change.ActorNumber == assassinatorActorNumber && change.OtherID == assassineeActorNumber;
}

/// <summary>Fulfilled by any of several such kills.</summary>
public sealed class TargetAssasinatedGroup(ConditionContext place) : WinningConditionOr(place, true, Kill, OneWinner)
{
    public override bool IsSingleton => true;
}
