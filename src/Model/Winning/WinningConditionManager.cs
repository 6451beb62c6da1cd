namespace Pavuro.Model;

/// <summary>What a world is played for: a tree of conditions, of which any one wins the round. The things that stand in the world make it.</summary>
public sealed class WinningConditionManager
{
    readonly GameStatCounterManager statistics;
    readonly WinningConditionOr root;
    int winnerConditionIDCounter;

    public WinningConditionManager(GameStatCounterManager statistics)
    {
        this.statistics = statistics;
        root = new(NextPlace(null), isBriefingNode: false, GameStatCounterType.None, WinningConditionPresentStyle.NoWinner);
        root.OnWinningConditionChanged += () =>
        {
            OnWinningConditionChanged?.Invoke();
            WinningConditionFound = true;
        };
        statistics.OnCounterTypeChanged += (_, change) => root.Hear(change);
    }

    /// <summary>Something has been fulfilled, or has another limit.</summary>
    public event Action? OnWinningConditionChanged;

    public event Action? OnWinningConditionReset;

    public event Action? OnWinningConditionAddedOrRemoved;

    /// <summary>The tree has changed in this round: fulfilled, or with another limit.</summary>
    public bool WinningConditionFound { get; private set; }

    /// <summary>Adds a condition. What there can be only once is handed back when it is there already.</summary>
    public T CreateWinnerCondition<T>(Func<ConditionPlace, T> create) where T : WinningCondition => CreateWinnerCondition(root, create);

    /// <inheritdoc cref="CreateWinnerCondition{T}(Func{ConditionPlace, T})"/>
    public T CreateWinnerCondition<T>(WinningConditionGroup parent, Func<ConditionPlace, T> create) where T : WinningCondition
    {
        if (GetSingletonWinnerConditionByType<T>() is { } present)
            return present;
        var condition = create(NextPlace(parent));
        parent.AddWinnerCondition(condition);
        OnWinningConditionAddedOrRemoved?.Invoke();
        return condition;
    }

    /// <summary>Removes one that stands directly under the root.</summary>
    public void RemoveWinnerCondition(int id)
    {
        root.RemoveWinnerCondition(id);
        OnWinningConditionAddedOrRemoved?.Invoke();
    }

    /// <summary>Null when there is none.</summary>
    public T? GetSingletonWinnerConditionByType<T>() where T : WinningCondition
    {
        var found = All().OfType<T>().Where(condition => condition.GetType() == typeof(T)).FirstOrDefault();
        return found is null or { IsSingleton: true } ? found : throw new InvalidOperationException($"Type is not singleton:{typeof(T).Name}");
    }

    /// <summary>A world is played for one thing, besides the end of its time.</summary>
    public bool CanPlaceWinningCondition<T>() where T : WinningCondition => root.Length == 0 || GetSingletonWinnerConditionByType<T>() is not null
        || root.Length == 1 && GetSingletonWinnerConditionByType<TimeLimit>() is not null;

    /// <summary>A new round begins, or nobody asks any more how the last one ended.</summary>
    public void Reset()
    {
        WinningConditionFound = false;
        All().ForEach(condition => condition.Reset());
        statistics.Clear();
        OnWinningConditionReset?.Invoke();
    }

    /// <summary>How the round was won.</summary>
    public List<WinningCondition> GetForfilledWinningConditions() => All().FindAll(condition => condition is { Forfilled: true } and not WinningConditionGroup);

    public override string ToString() => $"WinningCondition found: {WinningConditionFound}.\nTo win: {root}";

    ConditionPlace NextPlace(WinningConditionGroup? parent) => new(parent, winnerConditionIDCounter++, statistics);

    List<WinningCondition> All()
    {
        var all = new List<WinningCondition>();
        root.Traverse(condition =>
        {
            all.Add(condition);
            return false;
        });
        return all;
    }
}
