using Pavuro.Client.World;

namespace Pavuro.Client.Editor;

/// <summary>
/// A state machine. Setting an event switches to the state for that event. A state pushed on top of another returns to it when popped.
/// Callers can put values into <see cref="Data"/> for the Enter method of the new state.
/// </summary>
public abstract class FSMEntity
{
    protected StateTransitionTable transitionTable = new();
    protected IState? currentState;

    /// <summary>The previous event, the current one, and, while the old state exits, the next one.</summary>
    protected Enum? prevEvent, curEvent, nextEvent;

    readonly Stack<EditorEvent> stateStack = new();
    bool clearStack = true;

    /// <summary>The name of the current event.</summary>
    public string StateName { get; private set; } = "";

    /// <summary>Data for the next state. Cleared after that state was entered.</summary>
    public Dictionary<object, object?> Data { get; } = [];

    /// <summary>Set by a state that waits for a response. All changes are rejected until then.</summary>
    public bool LockState { get; set; }

    /// <summary>Switches the state and clears the stack; null only leaves the current state.</summary>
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

    /// <summary>Returns to the previous state. Returns false if there is none or the machine is locked.</summary>
    public bool PopState()
    {
        if (LockState || stateStack.Count == 0)
            return false;
        var below = stateStack.Pop();
        clearStack = false;
        Switch(below);
        return true;
    }

    /// <summary>Returns to the previous state and clears the rest of the stack.</summary>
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
            // The state may switch the machine again from here. That change is completed before this one continues.
            state.Enter(this);
            Data.Clear();
        }
        if (clearStack)
            stateStack.Clear();
        clearStack = true;
    }
}
