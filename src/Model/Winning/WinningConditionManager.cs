namespace Pavuro.Model;

/// <summary>
/// The winning conditions of a world: a tree in which any single condition wins the round. Depends on the objects in the world.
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
        statistics.OnCounterTypeChanged += (_, change) => root.OnCounterChanged(change);
    }

    /// <summary>Raised when a condition is fulfilled or its limit changes.</summary>
    public event Action? OnWinningConditionChanged;

    public event Action? OnWinningConditionReset;

    public event Action? OnWinningConditionAddedOrRemoved;

    /// <summary>Raised when a builder has changed a limit.</summary>
    public event Action? OnWinningConditionStateChangedEditMode;

    /// <summary>Whether a condition was fulfilled or its limit was changed in this round.</summary>
    public bool WinningConditionFound { get; private set; }

    /// <summary>Adds a condition. For conditions that can only exist once, returns the existing one.</summary>
    public T CreateWinnerCondition<T>(Func<ConditionContext, T> create) where T : WinningCondition =>
        CreateWinnerConditionWithParent(root, create);

    /// <inheritdoc cref="CreateWinnerCondition{T}(Func{ConditionContext, T})"/>
    public T CreateWinnerConditionWithParent<T>(WinningConditionGroup parent, Func<ConditionContext, T> create) where T : WinningCondition
    {
        if (GetSingletonWinnerConditionByType<T>() is { } present)
            return present;
        var condition = create(NextPlace(parent));
        parent.AddWinnerCondition(condition);
        OnWinningConditionAddedOrRemoved?.Invoke();
        return condition;
    }

    /// <summary>Removes a condition directly below the root.</summary>
    public void RemoveWinnerCondition(int id)
    {
        root.RemoveWinnerCondition(id);
        OnWinningConditionAddedOrRemoved?.Invoke();
    }

    /// <summary>All conditions of a type.</summary>
    public List<T> GetWinnerConditionsByType<T>() where T : WinningCondition =>
        [.. All().OfType<T>().Where(condition => condition.GetType() == typeof(T))];

    /// <summary>Null if there is none.</summary>
    public WinningCondition? GetWinnerConditionByID(int id) => All().Find(condition => condition.ID == id);

    /// <summary>Sets the limit of a condition that can only exist once. Does nothing if it doesn't exist.</summary>
    public void SetLimitForSingletonWinningConditionWithRoundReset<T>(int limit) where T : WinningCondition
    {
        if (GetSingletonWinnerConditionByType<T>() is not { } condition)
            return;
        condition.SetLimit(limit);
        PublishWinningConditionLimitChanged();
    }

    public void PublishWinningConditionLimitChanged() => OnWinningConditionStateChangedEditMode?.Invoke();

    /// <summary>Null if there is none.</summary>
    public T? GetSingletonWinnerConditionByType<T>() where T : WinningCondition
    {
        var found = GetWinnerConditionsByType<T>().FirstOrDefault();
        return found is null or { IsSingleton: true }
            ? found
            : throw new InvalidOperationException($"Type is not singleton:{typeof(T).Name}");
    }

    /// <summary>Resets all conditions for a new round, or when the last result is no longer needed.</summary>
    public void Reset()
    {
        WinningConditionFound = false;
        All().ForEach(condition => condition.Reset());
        statistics.Clear();
        OnWinningConditionReset?.Invoke();
    }

    /// <summary>The conditions that won the round.</summary>
    public List<WinningCondition> GetForfilledWinningConditions() =>
        All().FindAll(condition => condition is { Forfilled: true } and not WinningConditionGroup);

    public override string ToString() => $"WinningCondition found: {WinningConditionFound}.\nTo win: {root}";

    ConditionContext NextPlace(WinningConditionGroup? parent) => new(parent, winnerConditionIDCounter++, statistics);

    /// <summary>Calls the function for the whole tree, starting at the root, until one call returns true.</summary>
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
