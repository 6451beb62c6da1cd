/*
 * Passes changes of the statistics down the tree of conditions and the members' events back up.
 * Adding a member subscribes to its event, so a fulfilled leaf reaches the root through each
 * group's OnMemberChanged.
 */
namespace Pavuro.Model;

/// <summary>A condition that its members fulfill.</summary>
public abstract class WinningConditionGroup(ConditionContext place, int limit, GameStatCounterType counts,
    WinningConditionPresentStyle style)
    : WinningCondition(place, counts, limit, style)
{
    readonly OrderedDictionary<int, WinningCondition> members = [];

    public int Length => members.Count;

    public override bool IsSingleton => false;

    protected IEnumerable<WinningCondition> Members => members.Values;

    public void AddWinnerCondition(WinningCondition member)
    {
        members.Add(member.ID, member);
        member.OnWinningConditionChanged += OnMemberChanged;
    }

    public void RemoveWinnerCondition(int id)
    {
        // Must come before the removal, while the member can still be looked up. An unknown id
        // throws.
        members[id].OnWinningConditionChanged -= OnMemberChanged;
        members.Remove(id);
    }

    public override bool Traverse(Func<WinningCondition, bool> ask) => ask(this) || members.Values.Any(member => member.Traverse(ask));

    internal override void OnCounterChanged(OnCounterTypeChangedArgs change)
    {
        base.OnCounterChanged(change);
        // By index, since a foreach would throw if an event handler added or removed members
        // meanwhile.
        for (int i = 0; i < members.Count; i++)
            members.GetAt(i).Value.OnCounterChanged(change);
    }

    protected abstract void OnMemberChanged();
}

/// <summary>Fulfilled by any one of its members.</summary>
public class WinningConditionOr(ConditionContext place, bool isBriefingNode, GameStatCounterType counts, WinningConditionPresentStyle style)
    : WinningConditionGroup(place, 1, counts, style)
{
    public override bool IsBriefingNode => isBriefingNode;

    /// <summary>
    /// A member's limit change arrives here too. Null leaves the group without an instigator, so
    /// reading that property throws.
    /// </summary>
    protected override void OnMemberChanged() => SendWinningConditionChangedEvent(null);
}
