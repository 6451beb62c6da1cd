using Pavuro.Client.World;

namespace Pavuro.Client.Editor;

/// <summary>
/// The server has been asked for something new, or for a copy. Once it has come and is selected, it hangs on the pointer. Escape gives up
/// waiting.
/// </summary>
public sealed class ESWaitForNew : ESStateBase
{
    /// <summary>Entry of the machine's data: a copy isn't dragged from where it was made, but put down anywhere.</summary>
    public const string GoToInsert = "goToInsert";

    bool isNewPrototype, isMoved;

    protected override void Enter(EditorStateMachine machine)
    {
        isNewPrototype = machine.Data.ContainsKey(ESInsert.IsNewPrototype);
        isMoved = machine.CurEvent == EditorEvent.ESWaitForClone && !machine.Data.ContainsKey(GoToInsert);
        machine.Selection.DeSelectAll();
    }

    protected override void Execute(EditorStateMachine machine)
    {
        if (QBInputWrapper.GetBooleanControlDown(PavuroControls.LeaveObject))
        {
            machine.Event = EditorEvent.ESTerrainEdit;
            return;
        }
        if (machine.SingleSelectedWO is null)
            return;
        if (isNewPrototype)
            machine.Data[ESInsert.IsNewPrototype] = true;
        machine.PushState(isMoved ? EditorEvent.ESTranslate : EditorEvent.ESInsert, EditorEvent.ObjectSelected);
    }
}
