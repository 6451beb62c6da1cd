namespace Pavuro.Model;

/// <summary>
/// A condition for winning, or a part of one. Server and clients compute the same result, because they process single changes of the
/// statistics in the same order.
/// </summary>
public abstract class WinningCondition(ConditionContext place, GameStatCounterType counts, int limit, WinningConditionPresentStyle style)
{
    OnCounterTypeChangedArgs? instigator;

    /// <summary>Raised when the condition is fulfilled (possibly again) or its limit changes.</summary>
    public event Action? OnWinningConditionChanged;

    public int ID { get; } = place.Id;

    public WinningConditionGroup? Parent { get; } = place.Parent;

    /// <summary>The required score.</summary>
    public int Limit { get; private set; } = limit;

    /// <summary>The statistic that counts.</summary>
    public GameStatCounterType GameStatCounterType { get; } = counts;

    public WinningConditionPresentStyle WinningConditionPresentStyle { get; } = style;

    /// <summary>Delay in ms before the next round starts, so that the winner can look around.</summary>
    public virtual int CelebrationDelay => 0;

    public bool Forfilled { get; private set; }

    /// <summary>The change that fulfilled it.</summary>
    public OnCounterTypeChangedArgs InstigatorCounterTypeChangedEvent =>
        instigator
            ?? throw new InvalidOperationException("WinningCondition not forfilled so InstigatorCounterTypeChangedEvent not yet created");

    /// <summary>Whether players see it in the briefing before the round.</summary>
    public virtual bool IsBriefingNode => true;

    /// <summary>Whether a tree can only contain one.</summary>
    public virtual bool IsSingleton => true;

    /// <summary>Whether teams win instead of players.</summary>
    public bool IsTeamMode => Statistics.ActiveTeams.Count > 1;

    public virtual HighScores HighScores =>
        Statistics.GetHighScores(GameStatCounterType, IsTeamMode, WinningConditionPresentStyle.MultipleWinners);

    protected GameStatCounterManager Statistics { get; } = place.Statistics;

    public void SetLimit(int limit)
    {
        Limit = limit;
        OnWinningConditionChanged?.Invoke();
    }

    /// <summary>Resets the condition for a new round.</summary>
    public void Reset() => (Forfilled, instigator) = (false, null);

    /// <summary>Calls the function for this condition and all below it, until one call returns true.</summary>
    public virtual bool Traverse(Func<WinningCondition, bool> ask) => ask(this);

    public override string ToString() =>
        $"WinningConditionType: {GetType().Name}. Forfilled: {Forfilled}. Limit: {Limit}. \nInstigatorEvent: {instigator}";

    internal virtual void OnCounterChanged(OnCounterTypeChangedArgs change)
    {
        if (change.CounterType == GameStatCounterType && IsFulfilledBy(change))
            SendWinningConditionChangedEvent(change);
    }

    protected virtual bool IsFulfilledBy(OnCounterTypeChangedArgs change) => false;

    /// <param name="by">Null for groups, which are fulfilled by their members.</param>
    protected void SendWinningConditionChangedEvent(OnCounterTypeChangedArgs? by)
    {
        (Forfilled, instigator) = (true, by);
        OnWinningConditionChanged?.Invoke();
    }

    /// <summary>The player's score, or the team's score in team games.</summary>
    protected int CountOf(OnCounterTypeChangedArgs change) =>
        IsTeamMode ? Statistics.GetTeamCount(GameStatCounterType, change.Team) : change.Count;
}

/// <summary>The data that the manager passes to new conditions.</summary>
/// <param name="Parent">Null for the root.</param>
public readonly record struct ConditionContext(WinningConditionGroup? Parent, int Id, GameStatCounterManager Statistics);
