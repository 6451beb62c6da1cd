using Pavuro.Client.World;

namespace Pavuro.Client.Editor;

/// <summary>
/// The server has been asked for something new. Once it has come and is selected, it hangs on the pointer. Escape gives up waiting.
/// </summary>
public class ESWaitForSelected : ESStateBase
{
    bool isNewPrototype;

    /// <summary>What is done with it.</summary>
    protected virtual EditorEvent Next => EditorEvent.ESInsert;

    protected override void Enter(EditorStateMachine machine)
    {
        isNewPrototype = machine.Data.ContainsKey(ESInsert.IsNewPrototype);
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
        if (Next == EditorEvent.ESTranslate)
            machine.Data[ESTranslate.IsCopy] = true;
        machine.PushState(Next, EditorEvent.ObjectSelected);
    }
}

/// <summary>The same for a copy, which is dragged from the original's place.</summary>
public sealed class ESWaitForClone : ESWaitForSelected
{
    /// <summary>Entry of the machine's data: the copy can be put down anywhere instead.</summary>
    public const string GoToInsert = "goToInsert";

    bool goToInsert;

    protected override EditorEvent Next => goToInsert ? base.Next : EditorEvent.ESTranslate;

    protected override void Enter(EditorStateMachine machine)
    {
        goToInsert = machine.Data.ContainsKey(GoToInsert);
        base.Enter(machine);
    }
}
