namespace Pavuro.Client.Editor;

/// <summary>Which state each event of a machine leads to. Derived tables fill it when they are made.</summary>
public class StateTransitionTable
{
    protected readonly Dictionary<Enum, IState> table = [];

    /// <summary>An event leads to one state only: a second one is an error.</summary>
    public void SetState(Enum key, IState state) => table.Add(key, state);

    public IState? GetState(Enum key)
    {
        if (table.TryGetValue(key, out var state))
            return state;
        Log.Warning($"KeyNotFoundException found {key}");
        return null;
    }
}

/// <summary>One thing that a machine can be doing. The same object is used each time its event comes.</summary>
public interface IState
{
    void Enter(FSMEntity machine);

    /// <summary>Each frame while it lasts.</summary>
    void Execute(FSMEntity machine);

    void Exit(FSMEntity machine);
}
