namespace Pavuro.Client.Editor;

/// <summary>Maps each event of a machine to a state. Derived classes fill the table in their constructors.</summary>
public class StateTransitionTable
{
    protected readonly Dictionary<Enum, IState> table = [];

    /// <summary>Throws an exception if the event already has a state.</summary>
    public void SetState(Enum key, IState state) => table.Add(key, state);

    public IState? GetState(Enum key)
    {
        if (table.TryGetValue(key, out var state))
            return state;
        Log.Warning($"KeyNotFoundException found {key}");
        return null;
    }
}

/// <summary>A state of a machine. The same instance is used each time.</summary>
public interface IState
{
    void Enter(FSMEntity machine);

    /// <summary>Called in each frame while the state is active.</summary>
    void Execute(FSMEntity machine);

    void Exit(FSMEntity machine);
}
