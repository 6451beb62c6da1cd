using Pavuro.Client.World;

namespace Pavuro.Client.Editor;

/// <summary>
/// A machine that is in one state at a time. Setting an event leaves the present state for the event's one; a state pushed on top
/// of another returns to it when popped. Who changes the state can put values into <see cref="Data"/> for the new state's Enter.
/// </summary>
public abstract class FSMEntity
{
    protected StateTransitionTable transitionTable = new();
    protected IState? currentState;

    /// <summary>The event before the last change, the present one, and, while the old state exits, the one that comes.</summary>
    protected Enum? prevEvent, curEvent, nextEvent;

    readonly Stack<EditorEvent> stateStack = new();
    bool clearStack = true;

    /// <summary>Name of the present event.</summary>
    public string StateName { get; private set; } = "";

    /// <summary>For the next state; empty again as soon as that state was entered.</summary>
    public Dictionary<object, object?> Data { get; } = [];

    /// <summary>Set by a state that waits for something: until then every change is refused.</summary>
    public bool LockState { get; set; }

    /// <summary>Changes the state and forgets those below it; null only leaves the present one.</summary>
    public Enum? Event
    {
        set => Switch(value);
    }

    public virtual void Update() => currentState?.Execute(this);

    public void PushState(EditorEvent next) => PushState(next, EditorEvent.UndefinedState);

    /// <summary>Enters a state from which <see cref="PopState"/> leads to <paramref name="returnTo"/>.</summary>
    public void PushState(EditorEvent next, EditorEvent returnTo)
    {
        if (LockState)
            return;
        stateStack.Push(returnTo != EditorEvent.UndefinedState ? returnTo : curEvent is EditorEvent current ? current : returnTo);
        clearStack = false;
        Switch(next);
    }

    /// <summary>Back to the state below; false when there is none or the machine is locked.</summary>
    public bool PopState()
    {
        if (LockState || stateStack.Count == 0)
            return false;
        var below = stateStack.Pop();
        clearStack = false;
        Switch(below);
        return true;
    }

    /// <summary>Back to the state below, forgetting all others.</summary>
    public void ClearStateStack()
    {
        if (stateStack.Count == 0)
            return;
        var below = stateStack.Pop();
        clearStack = true;
        Switch(below);
    }

    void Switch(Enum? next)
    {
        if (LockState)
        {
            Log.Warning($"State is locked, could not set state to: {next}");
            return;
        }
        nextEvent = next;
        if (next is null)
        {
            currentState?.Exit(this);
            currentState = null;
            return;
        }
        if (transitionTable.GetState(next) is { } state)
        {
            currentState?.Exit(this);
            StateName = next.ToString();
            (prevEvent, curEvent, nextEvent) = (curEvent, next, null);
            currentState = state;
            // The state may change the machine again from here; that change is then complete before this one goes on.
            state.Enter(this);
            Data.Clear();
        }
        if (clearStack)
            stateStack.Clear();
        clearStack = true;
    }
}
