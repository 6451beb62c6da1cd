/*
 * Checks the rules by which FSMEntity changes state: the order of exit and enter, the stack behind
 * PushState and PopState, the lock, and events that have no state. The nested Machine registers a
 * recording state for five events, and its Calls list shows which state methods ran and what they
 * saw. Setting Event or pushing changes state at once, while Update only executes the current
 * state.
 */
using Pavuro.Client.Editor;
using Pavuro.Client.World;
using Pavuro.Engine;

namespace Pavuro.Client.Tests.Editor;

public class FSMEntityTest
{
    readonly Machine machine = new();

    [Fact]
    public void Event_Changed_PassesPreviousAndNextEventToStates()
    {
        machine.Event = EditorEvent.ESTerrainEdit;
        // Set after the first Enter, so only the next state sees the key. The data is gone by the
        // end of the test.
        machine.Data["cube"] = 7;
        machine.Event = EditorEvent.ObjectSelected;
        machine.Update();
        machine.Event = null;
        machine.Update();

        Assert.Equal(
            ["enter ESTerrainEdit from  with ", "exit ESTerrainEdit to ObjectSelected", "enter ObjectSelected from ESTerrainEdit with cube",
                "execute ObjectSelected", "exit ObjectSelected to "],
            machine.Calls);
        Assert.Empty(machine.Data);
    }

    [Fact]
    public void PopState_AfterPushOrEvent_ReturnsOnlyToPushedStates()
    {
        machine.Event = EditorEvent.ESTerrainEdit;
        machine.PushState(EditorEvent.ESTranslate);
        // The second argument replaces the state to return to: the pop leads to ObjectSelected,
        // not to ESTranslate, which was current.
        machine.PushState(EditorEvent.Rotating, EditorEvent.ObjectSelected);
        Assert.True(machine.PopState());
        Assert.Equal("ObjectSelected", machine.StateName);
        Assert.True(machine.PopState());
        Assert.Equal("ESTerrainEdit", machine.StateName);
        Assert.False(machine.PopState());

        machine.PushState(EditorEvent.ESTranslate);
        machine.PushState(EditorEvent.Rotating);
        // Clearing also leaves Rotating for the state pushed beneath it, ESTranslate, and drops
        // the older ESTerrainEdit entry.
        machine.ClearStateStack();
        Assert.Equal("ESTranslate", machine.StateName);
        Assert.False(machine.PopState());

        machine.PushState(EditorEvent.Rotating);
        machine.Event = EditorEvent.ObjectSelected;
        // Setting Event has emptied the stack, so ESTranslate can't be returned to.
        Assert.False(machine.PopState());
    }

    [Fact]
    public void PopState_DuringEnter_ReturnsToPreviousState()
    {
        machine.Event = EditorEvent.ESTerrainEdit;
        // Pops from inside PushState, which works only if the previous state is stacked before
        // Enter runs. The key test keeps other states from popping as they are entered.
        machine.OnEnter = (entered, _) => entered == EditorEvent.ESWaitForClone && machine.PopState();
        machine.PushState(EditorEvent.ESWaitForClone);

        Assert.Equal("ESTerrainEdit", machine.StateName);
        Assert.False(machine.PopState());
    }

    [Fact]
    public void StateChange_MachineLocked_IsIgnored()
    {
        machine.Event = EditorEvent.ESTerrainEdit;
        machine.PushState(EditorEvent.ESTranslate);
        machine.PushState(EditorEvent.Rotating);
        machine.LockState = true;
        machine.Data["kept"] = true;

        machine.Event = EditorEvent.ObjectSelected;
        machine.PushState(EditorEvent.ObjectSelected);
        Assert.False(machine.PopState());
        machine.ClearStateStack();
        Assert.Equal("Rotating", machine.StateName);
        Assert.NotEmpty(machine.Data);

        machine.LockState = false;
        // The lock holds the state and Data, but not the whole stack: ESTranslate lay on top of
        // ESTerrainEdit, yet this pop lands on ESTerrainEdit, so the locked calls used up the
        // upper entry.
        Assert.True(machine.PopState());
        Assert.Equal("ESTerrainEdit", machine.StateName);
    }

    [Fact]
    public void Event_WithoutState_OnlyClearsStack()
    {
        var warnings = new List<string>();
        void Collect(LogType type, string message, string stack) => warnings.Add(message);
        Log.Received += Collect;
        machine.Event = EditorEvent.ESTerrainEdit;
        machine.PushState(EditorEvent.ESTranslate);
        // CERoam is not registered in Machine, so the lookup fails with a logged message and the
        // state stays, though the stack is emptied.
        machine.Event = EditorEvent.CERoam;
        Log.Received -= Collect;

        Assert.Equal("ESTranslate", machine.StateName);
        Assert.Equal(["KeyNotFoundException found CERoam"], warnings);
        Assert.False(machine.PopState());
    }

    sealed class Machine : FSMEntity
    {
        internal readonly List<string> Calls = [];
        internal Func<EditorEvent, Machine, bool>? OnEnter;

        internal Machine()
        {
            foreach (var key in (EditorEvent[])[EditorEvent.ESTerrainEdit, EditorEvent.ObjectSelected, EditorEvent.ESTranslate,
                EditorEvent.Rotating, EditorEvent.ESWaitForClone])
                transitionTable.SetState(key, new State(key));
        }

        sealed class State(EditorEvent key) : IState
        {
            public void Enter(FSMEntity entity)
            {
                var machine = (Machine)entity;
                // A null event prints as nothing, which gives the double space in "from  with ".
                // Recorded before OnEnter, so calls from a nested change come after this entry.
                machine.Calls.Add($"enter {key} from {machine.prevEvent} with {string.Join(' ', machine.Data.Keys)}");
                machine.OnEnter?.Invoke(key, machine);
            }

            public void Execute(FSMEntity entity) => ((Machine)entity).Calls.Add($"execute {key}");

            public void Exit(FSMEntity entity) => ((Machine)entity).Calls.Add($"exit {key} to {((Machine)entity).nextEvent}");
        }
    }
}
