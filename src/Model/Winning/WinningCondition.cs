namespace Pavuro.Model;

/// <summary>
/// What it takes to win, or a part of it. Server and clients decide it alike: from one change of the statistics at a time.
/// </summary>
public abstract class WinningCondition(ConditionPlace place, GameStatCounterType counts, int limit, WinningConditionPresentStyle style)
{
    OnCounterTypeChangedArgs? instigator;

    /// <summary>It is fulfilled, once more perhaps, or has another limit.</summary>
    public event Action? OnWinningConditionChanged;

    public int ID { get; } = place.Id;

    public WinningConditionGroup? Parent { get; } = place.Parent;

    /// <summary>How much it takes.</summary>
    public int Limit { get; private set; } = limit;

    /// <summary>What is counted for it.</summary>
    public GameStatCounterType GameStatCounterType { get; } = counts;

    public WinningConditionPresentStyle WinningConditionPresentStyle { get; } = style;

    /// <summary>For so many ms whoever has fulfilled it looks round where he is, before he is fetched for the next round.</summary>
    public virtual int Afterglow => 0;

    public bool Forfilled { get; private set; }

    /// <summary>The change that fulfilled it.</summary>
    public OnCounterTypeChangedArgs InstigatorCounterTypeChangedEvent =>
        instigator
            ?? throw new InvalidOperationException("WinningCondition not forfilled so InstigatorCounterTypeChangedEvent not yet created");

    /// <summary>Players are told of it before they start.</summary>
    public virtual bool IsBriefingNode => true;

    /// <summary>There is no more than one in a tree.</summary>
    public virtual bool IsSingleton => true;

    /// <summary>It is won by teams, not by players.</summary>
    public bool IsTeamMode => Statistics.ActiveTeams.Count > 1;

    public virtual HighScores HighScores =>
        Statistics.GetHighScores(GameStatCounterType, IsTeamMode, WinningConditionPresentStyle.MultipleWinners);

    protected GameStatCounterManager Statistics { get; } = place.Statistics;

    public void SetLimit(int limit)
    {
        Limit = limit;
        OnWinningConditionChanged?.Invoke();
    }

    /// <summary>A new round begins.</summary>
    public void Reset() => (Forfilled, instigator) = (false, null);

    /// <summary>Asks this and then all below it; ends with the first that says yes.</summary>
    public virtual bool Traverse(Func<WinningCondition, bool> ask) => ask(this);

    public override string ToString() =>
        $"WinningConditionType: {GetType().Name}. Forfilled: {Forfilled}. Limit: {Limit}. \nInstigatorEvent: {instigator}";

    internal virtual void Hear(OnCounterTypeChangedArgs change)
    {
        if (change.CounterType == GameStatCounterType && IsFulfilledBy(change))
            SendWinningConditionChangedEvent(change);
    }

    protected virtual bool IsFulfilledBy(OnCounterTypeChangedArgs change) => false;

    /// <param name="by">None for a group, which its members fulfil.</param>
    protected void SendWinningConditionChangedEvent(OnCounterTypeChangedArgs? by)
    {
        (Forfilled, instigator) = (true, by);
        OnWinningConditionChanged?.Invoke();
    }

    /// <summary>The player's count, or that of his team where teams play.</summary>
    protected int CountOf(OnCounterTypeChangedArgs change) =>
        IsTeamMode ? Statistics.GetTeamCount(GameStatCounterType, change.Team) : change.Count;
}

/// <summary>What a new condition has to know; the manager tells it.</summary>
/// <param name="Parent">None for the root.</param>
public readonly record struct ConditionPlace(WinningConditionGroup? Parent, int Id, GameStatCounterManager Statistics);
