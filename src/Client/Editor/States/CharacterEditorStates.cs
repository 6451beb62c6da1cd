/*
 * Contains the states of the character editor and what they need from the objects above it.
 * CERoamUUI waits for a click on the body: a cube model leads to CEEditBodyUUI, and a group is
 * entered while roaming goes on. CEEditBodyUUI runs the cube tools on the selected part and
 * returns to CERoamUUI when there is no model to work on. The states report the screen to show
 * through IAvatarEditUIState, and CERoamUUI also sets the animation; both calls are skipped if
 * nothing above implements the interface.
 */
using Pavuro.Client.Avatars;
using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Editor;

/// <summary>Shows the body from all sides. Clicking a part starts editing its cubes.</summary>
public sealed class CERoamUUI(Vector3 center) : ESStateBase
{
    /// <summary>
    /// The id of the object on which the button went down, or -1.
    /// </summary>
    int pressed = -1;

    protected override void Enter(EditorStateMachine machine)
    {
        pressed = -1;
        machine.SceneObject.FindAbove<IAvatarEditUIState>()?.Set(ActiveEditStateUI.AvatarManagement);
        machine.SceneObject.FindAbove<IAvatarEditAnimationState>()?.Set("Idle");
        // The screen and the animation are set even without a body, but nothing is made selectable
        // then.
        if (machine.ParentGroup is not { } body)
            return;
        SelectionLayers.SetLayerRecursively(body.Transform, select: true);
        QBGameControllerBase.GameEventManager.AvatarCommandsBuildMode.EnterBuildStateEvent(StateType,
            new CERoamUUISetupData(center, body.WorldPosition + Vector3.UnitY));
    }

    protected override void Execute(EditorStateMachine machine)
    {
        if (!EditModeObjectPicker.Pick(out var hit))
            return;
        if (QBInputWrapper.GetBooleanControlDown(PavuroControls.PointerSelect))
            pressed = hit.WoId;
        // A click needs press and release on the same object: pressing on 12 and releasing on 15
        // does nothing.
        if (!QBInputWrapper.GetBooleanControlUp(PavuroControls.PointerSelect) || pressed != hit.WoId)
            return;
        // The test for descendants comes first, so a click outside the current group never reaches
        // Select and leaves the selection alone.
        pressed = -1;
        // Clicks on the scenery do nothing. There is no selection box, because it would hide the colors.
        if (!QBGroup.IsDescendant(machine.Selection.ParentGroupID, hit.WoId)
            || machine.Selection.Select(hit, addToSelection: false, showVisuals: false) is null)
            return;
        switch (machine.SingleSelectedWO)
        {
            // Only a model directly in the current group is edited at once. One inside a nested
            // group needs that group to be entered first.
            case QBCubeModelInstance part when part.GroupId == machine.Selection.ParentGroupID:
                machine.SceneObject.FindAbove<IAvatarEditAnimationState>()?.Set("TPose");
                machine.Event = EditorEvent.CEEditBodyUUI;
                break;
            case QBGroup group:
                machine.EnterGroup(group);
                View.BlueModeEnabled = true;
                // This state's own event: the player goes on roaming, now inside the group.
                machine.Event = EditorEvent.CERoamUUI;
                break;
        }
    }

    protected override void Exit(EditorStateMachine machine) =>
        QBGameControllerBase.GameEventManager.AvatarCommandsBuildMode.ExitBuildStateEvent(StateType);
}

/// <summary>Edits the cubes of one body part, within its limits, until the player closes the tools.</summary>
public sealed class CEEditBodyUUI : ESStateBase
{
    /// <summary>
    /// Null if Enter refused the selection, and again after Exit.
    /// </summary>
    EditedCubeModel? work;

    protected override void Enter(EditorStateMachine machine)
    {
        work = null;
        // The group has to supply the limits for the part. Without them work stays null, and the
        // next Execute goes back to roaming.
        if (machine.SingleSelectedWO is not QBCubeModelInstance part || part.Group is not IWorldObjectWithModelingConstraint body)
        {
            Log.Error("Only parts of a body can be edited here.");
            return;
        }
        machine.SceneObject.FindAbove<IAvatarEditUIState>()?.Set(ActiveEditStateUI.CubeModelTools);
        work = new(machine, part, body.GetModelConstaint(part));
        QBGameControllerBase.GameEventManager.AvatarCommandsBuildMode.EnterBuildStateEvent(StateType, new CEEditBodyUUIData(part.Id));
    }

    protected override void Execute(EditorStateMachine machine)
    {
        // The model is looked up through work on each call, so this also ends the state when the
        // part has disappeared meanwhile.
        if (work?.Model is not null)
            machine.CubeModelingStateMachine.Update();
        else
            machine.Event = EditorEvent.CERoamUUI;
    }

    protected override void Exit(EditorStateMachine machine)
    {
        // Enter raised no event in this case, so none is raised for leaving either.
        if (work is null)
            return;
        work.End();
        if (machine.ParentGroup is { } body)
            SelectionLayers.SetLayerRecursively(body.Transform, select: true);
        // Roaming starts again without the edited part being selected.
        machine.Selection.DeSelectAll();
        work = null;
        QBGameControllerBase.GameEventManager.AvatarCommandsBuildMode.ExitBuildStateEvent(StateType);
    }
}

/// <summary>Active while another window shows the accessories. Does nothing else.</summary>
public sealed class CEAvatarAccessoryUUI : ESStateBase
{
    protected override void Enter(EditorStateMachine machine)
    {
    }
}

/// <summary>The open screens of the character editor.</summary>
[Flags]
public enum ActiveEditStateUI
{
    None = 0,
    /// <summary>
    /// Each screen has its own bit, so values can be combined. The states here set one at a time.
    /// </summary>
    CubeModelTools = 1,
    AvatarManagement = 2,
}

/// <summary>Implemented above the character editor: shows its screens.</summary>
public interface IAvatarEditUIState
{
    void Set(ActiveEditStateUI state);
}

/// <summary>Implemented above the character editor: animates the visible body.</summary>
public interface IAvatarEditAnimationState
{
    void Set(string animation);
}
