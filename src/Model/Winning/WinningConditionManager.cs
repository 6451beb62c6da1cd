namespace Pavuro.Model;

/// <summary>
/// What a world is played for: a tree of conditions, of which any one wins the round. The things that stand in the world make it.
/// </summary>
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

    /// <summary>A builder has changed how much it takes.</summary>
    public event Action? OnWinningConditionStateChangedEditMode;

    /// <summary>The tree has changed in this round: fulfilled, or with another limit.</summary>
    public bool WinningConditionFound { get; private set; }

    /// <summary>Adds a condition. What there can be only once is handed back when it is there already.</summary>
    public T CreateWinnerCondition<T>(Func<ConditionPlace, T> create) where T : WinningCondition =>
        CreateWinnerConditionWithParent(root, create);

    /// <inheritdoc cref="CreateWinnerCondition{T}(Func{ConditionPlace, T})"/>
    public T CreateWinnerConditionWithParent<T>(WinningConditionGroup parent, Func<ConditionPlace, T> create) where T : WinningCondition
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

    /// <summary>All of a kind: no more than one of those that there can be only once.</summary>
    public List<T> GetWinnerConditionsByType<T>() where T : WinningCondition =>
        [.. All().OfType<T>().Where(condition => condition.GetType() == typeof(T))];

    /// <summary>Null when there is none.</summary>
    public WinningCondition? GetWinnerConditionByID(int id) => All().Find(condition => condition.ID == id);

    /// <summary>Another limit for what there can be only once. Nothing happens when it isn't there.</summary>
    public void SetLimitForSingletonWinningConditionWithRoundReset<T>(int limit) where T : WinningCondition
    {
        if (GetSingletonWinnerConditionByType<T>() is not { } condition)
            return;
        condition.SetLimit(limit);
        PublishWinningConditionLimitChanged();
    }

    public void PublishWinningConditionLimitChanged() => OnWinningConditionStateChangedEditMode?.Invoke();

    /// <summary>Null when there is none.</summary>
    public T? GetSingletonWinnerConditionByType<T>() where T : WinningCondition
    {
        var found = GetWinnerConditionsByType<T>().FirstOrDefault();
        return found is null or { IsSingleton: true }
            ? found
            : throw new InvalidOperationException($"Type is not singleton:{typeof(T).Name}");
    }

    /// <summary>A new round begins, or nobody asks any more how the last one ended.</summary>
    public void Reset()
    {
        WinningConditionFound = false;
        All().ForEach(condition => condition.Reset());
        statistics.Clear();
        OnWinningConditionReset?.Invoke();
    }

    /// <summary>How the round was won.</summary>
    public List<WinningCondition> GetForfilledWinningConditions() =>
        All().FindAll(condition => condition is { Forfilled: true } and not WinningConditionGroup);

    public override string ToString() => $"WinningCondition found: {WinningConditionFound}.\nTo win: {root}";

    ConditionPlace NextPlace(WinningConditionGroup? parent) => new(parent, winnerConditionIDCounter++, statistics);

    /// <summary>Asks the whole tree, from the root down; ends with the first that says yes.</summary>
    public void Traverse(Func<WinningCondition, bool> ask) => root.Traverse(ask);

    List<WinningCondition> All()
    {
        var all = new List<WinningCondition>();
        Traverse(condition =>
        {
            all.Add(condition);
            return false;
        });
        return all;
    }
}
