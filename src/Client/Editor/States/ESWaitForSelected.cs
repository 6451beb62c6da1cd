using Pavuro.Client.UI;
using Pavuro.Client.World;

namespace Pavuro.Client.Editor;

/// <summary>
/// Waits for a new object that was requested from the server. When it arrives and is selected, it follows the pointer. Escape cancels
/// waiting.
/// </summary>
public class ESWaitForSelected : ESStateBase
{
    bool isNewPrototype;

    /// <summary>The pointer position when the object was requested.</summary>
    Vector2 pointer;

    /// <summary>The state for the new object.</summary>
    protected virtual EditorEvent Next => EditorEvent.ESInsert;

    protected override void Enter(EditorStateMachine machine)
    {
        isNewPrototype = machine.Data.ContainsKey(ESInsert.IsNewPrototype);
        pointer = Input.PointerPosition;
        machine.Selection.DeSelectAll();
        machine.SceneObject.FindAbove<IUIStack>()?.PopGroups(UIGroupFlags.SceneObjectUI | UIGroupFlags.SceneObjectUISubMenu);
    }

    protected override void Execute(EditorStateMachine machine)
    {
        if (QBInputWrapper.GetShortcutDown(PavuroControls.LeaveObject))
        {
            machine.Event = EditorEvent.ESTerrainEdit;
            return;
        }
        if (machine.SingleSelectedWO is not { } wo)
            return;
        if (isNewPrototype)
            machine.Data[ESInsert.IsNewPrototype] = true;
        if (Next == EditorEvent.ESTranslate)
        {
            machine.Data[ESTranslate.IsCopy] = true;
            // The builder may already point at the new place. Otherwise, the next click would leave the copy inside its original.
            machine.Data[ESTranslate.Hold] = (pointer, wo.WorldPivot);
        }
        machine.PushState(Next, EditorEvent.ObjectSelected);
    }
}

/// <summary>Waits for a copy, which is then dragged from the original's position.</summary>
public sealed class ESWaitForClone : ESWaitForSelected
{
    /// <summary>Key in the machine's data: whether the copy can be placed anywhere instead.</summary>
    public const string GoToInsert = "goToInsert";

    bool goToInsert;

    protected override EditorEvent Next => goToInsert ? base.Next : EditorEvent.ESTranslate;

    protected override void Enter(EditorStateMachine machine)
    {
        goToInsert = machine.Data.ContainsKey(GoToInsert);
        base.Enter(machine);
    }
}
