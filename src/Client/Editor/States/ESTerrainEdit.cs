using Pavuro.Client.Session;
using Pavuro.Client.World;
using Pavuro.Cubes;

namespace Pavuro.Client.Editor;

/// <summary>Where building begins and comes back to: the tools work on the ground, and a click on anything else selects it.</summary>
public sealed class ESTerrainEdit : ESStateBase
{
    static readonly PavuroControls[] flying = [PavuroControls.EditMoveForward, PavuroControls.EditMoveBackwards,
        PavuroControls.EditMoveLeft, PavuroControls.EditMoveRight, PavuroControls.EditMoveUp, PavuroControls.EditMoveDown];

    /// <summary>
    /// The button went down on what another builder holds, or beside the next thing to be selected: it does nothing to the ground behind.
    /// </summary>
    bool isRefused;

    /// <summary>Of the other button, on a thing or the line of a link.</summary>
    ESSelection.Press? otherPress;

    /// <summary>He selects several things. The same key also lets him fly faster.</summary>
    static bool IsSelecting => QBInputWrapper.GetBooleanControl(PavuroControls.AddToSelection)
        && !Array.Exists(flying, QBInputWrapper.GetBooleanControl);

    protected override void Enter(EditorStateMachine machine)
    {
        (isRefused, otherPress) = (false, null);
        QBMaterialRepository.AllowDestructibleMaterialSelection = true;
        machine.Selection.DeSelectAll();
        if (Registry.GetSingletonWorldObject<QBCubeModelPrototypeTerrain>() is { } terrain)
            machine.CubeModelingStateMachine.StartEdit(terrain, null);
    }

    protected override void Execute(EditorStateMachine machine)
    {
        otherPress?.Follow();
        isRefused &= QBInputWrapper.GetBooleanControl(PavuroControls.PointerSelect);
        if (isRefused)
            return;
        bool isOverThing = EditModeObjectPicker.Pick(out var hit) && machine.Selection.FindSelectable(hit) is not null
            && SelectionIsAllowedByLogicEnabled(hit.WoId);
        HoverLight.Show(machine, hit, isOverThing ? machine.Selection.FindSelectable(hit) : null);
        bool isPressed = QBInputWrapper.GetBooleanControlDown(PavuroControls.PointerSelect);
        if (isPressed && isOverThing && machine.Selection.Select(hit, addToSelection: false, showVisuals: true) is not null
            || IsMenuCalled(machine, hit, isOverThing))
        {
            machine.Event = EditorEvent.ObjectSelected;
            return;
        }
        isRefused = isPressed && (isOverThing || IsSelecting);
        if (isRefused)
            return;
        if (ResetsTerrain(hit))
            return;
        machine.CubeModelingStateMachine.Update();
        if (isOverThing || IsSelecting)
            machine.CubeModelingStateMachine.CursorVisible = false;
    }

    protected override void Exit(EditorStateMachine machine)
    {
        QBMaterialRepository.AllowDestructibleMaterialSelection = false;
        machine.CubeModelingStateMachine.EndEdit();
    }

    /// <summary>The other button also turns the view: only a click with it takes something in hand.</summary>
    bool IsMenuCalled(EditorStateMachine machine, in VoxelHit hit, bool isOverThing)
    {
        if (QBInputWrapper.GetBooleanControlDown(PavuroControls.PointerSelectAlt))
        {
            var link = LinkPicker.Pick(hit);
            otherPress = isOverThing || link != null ? new(Input.PointerPosition, hit, link) : null;
        }
        if (otherPress is not { } pressed || QBInputWrapper.GetBooleanControl(PavuroControls.PointerSelectAlt))
            return false;
        otherPress = null;
        if (!pressed.IsClick
            || pressed.Link == null && machine.Selection.Select(pressed.Hit, addToSelection: false, showVisuals: true) is null)
            return false;
        machine.Data[ESSelection.Menu] = pressed;
        return true;
    }

    /// <summary>Ground that lies in ruins is made whole by a click on it, and built on by the next one.</summary>
    static bool ResetsTerrain(in VoxelHit hit)
    {
        if (!QBInputWrapper.GetBooleanControlDown(PavuroControls.PointerSelect)
            && !QBInputWrapper.GetBooleanControlUp(PavuroControls.PointerSelect)
            || Registry.GetWorldObjectClient(hit.WoId) is not QBCubeModelTerrain
            || !Registry.WorldObjects.Values.Any(wo => wo is QBCubeModelTerrain { RequiresResetToEdit: true }))
            return false;
        QBGameControllerBase.Game.World.RuntimeEventManager?.ResetTerrain();
        QBGameControllerBase.OperationRequests.RequestResetTerrain();
        return true;
    }
}
