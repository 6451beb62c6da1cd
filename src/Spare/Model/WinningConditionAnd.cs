/*
 * Checks all members again whenever one changes, and sends the changed event only if every one is
 * fulfilled at that moment; otherwise it stays silent.
 */
namespace Pavuro.Spare;

/// <summary>Fulfilled when all members are.</summary>
public sealed class WinningConditionAnd(ConditionContext place)
    : WinningConditionGroup(place, 0, GameStatCounterType.None, WinningConditionPresentStyle.NoWinner)
{
    public override bool IsBriefingNode => false;

    public override string ToString() => string.Join(" AND ", Members);

    protected override void OnMemberChanged()
    {
        if (Members.All(member => member.Forfilled))
            SendWinningConditionChangedEvent(null);
    }
}
