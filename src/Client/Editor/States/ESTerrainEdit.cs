using Pavuro.Client.Session;
using Pavuro.Client.World;
using Pavuro.Cubes;

namespace Pavuro.Client.Editor;

/// <summary>The initial state of the editor. The tools edit the terrain, and clicking an object selects it.</summary>
public sealed class ESTerrainEdit : ESStateBase
{
    /// <summary>Key in the machine's data: set if the builder was editing a model that is gone or empty now.</summary>
    internal const string IsUnexpected = "IsUnexpected";

    static readonly PavuroControls[] flying = [PavuroControls.EditMoveForward, PavuroControls.EditMoveBackwards,
        PavuroControls.EditMoveLeft, PavuroControls.EditMoveRight, PavuroControls.EditMoveUp, PavuroControls.EditMoveDown];

    /// <summary>
    /// The button was pressed on an object of another player, next to an object while adding to the selection, or on damaged terrain. This
    /// click must not change the terrain.
    /// </summary>
    bool isRefused;

    /// <summary>The camera is returning from a model that is gone or empty. Builders may still be clicking on it.</summary>
    bool isReturning;

    /// <summary>The right click on an object or link.</summary>
    ESSelection.Press? otherPress;

    /// <summary>Whether the builder is selecting several objects. While flying, the same key increases the speed.</summary>
    static bool IsSelecting => IsAddingToSelection && !Array.Exists(flying, QBInputWrapper.GetBooleanControl);

    protected override void Enter(EditorStateMachine machine)
    {
        (isRefused, otherPress) = (false, null);
        QBMaterialRepository.AllowDestructibleMaterialSelection = true;
        // Builders can also get here from within a group, for example by deleting the last cube of a model.
        LeaveGroups(machine);
        isReturning = machine.Data.ContainsKey(IsUnexpected);
        if (isReturning)
            machine.CubeModelingStateMachine.Event = CubeModelingEvent.EditCubes;
        if (Registry.GetSingletonWorldObject<QBCubeModelPrototypeTerrain>() is { } terrain)
            machine.CubeModelingStateMachine.StartEdit(terrain, null);
    }

    protected override void Execute(EditorStateMachine machine)
    {
        otherPress?.Follow(PavuroControls.PointerSelectAlt);
        isRefused &= QBInputWrapper.GetBooleanControl(PavuroControls.PointerSelect);
        if (isRefused)
            return;
        bool isOverThing = EditModeObjectPicker.Pick(out var hit) && machine.Selection.FindSelectable(hit) is not null
            && SelectionIsAllowedByLogicEnabled(hit.WoId);
        HoverHighlight.Show(machine, hit, isOverThing ? machine.Selection.FindSelectable(hit) : null);
        bool isPressed = QBInputWrapper.GetBooleanControlDown(PavuroControls.PointerSelect);
        if (isPressed && isOverThing && machine.Selection.Select(hit, addToSelection: false, showVisuals: true) is not null
            || IsMenuCalled(machine, hit, isOverThing))
        {
            machine.Event = EditorEvent.ObjectSelected;
            return;
        }
        isReturning &= View.IsInTransition;
        bool isForTerrain = !isOverThing && !IsSelecting && !isReturning;
        isRefused = isPressed && !isForTerrain;
        if (isRefused)
            return;
        // A drag that began before the damage still has to end.
        if (ResetsTerrain(hit) && isPressed)
        {
            isRefused = true;
            return;
        }
        machine.CubeModelingStateMachine.Update();
        if (!isForTerrain)
            machine.CubeModelingStateMachine.CursorVisible = false;
    }

    protected override void Exit(EditorStateMachine machine)
    {
        QBMaterialRepository.AllowDestructibleMaterialSelection = false;
        machine.CubeModelingStateMachine.EndEdit();
    }

    /// <summary>The right button also turns the camera, so only a click selects something.</summary>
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

    /// <summary>If the terrain is damaged, the first click restores it. The next one can edit it.</summary>
    static bool ResetsTerrain(in VoxelHit hit) =>
        (QBInputWrapper.GetBooleanControlDown(PavuroControls.PointerSelect)
            || QBInputWrapper.GetBooleanControlUp(PavuroControls.PointerSelect))
        && Registry.GetWorldObjectClient(hit.WoId) is QBCubeModelTerrain
        && RestoreTerrain();

    /// <summary>Repairs the damage of playtests, for everybody. Returns false if there is none.</summary>
    internal static bool RestoreTerrain()
    {
        if (!Registry.WorldObjects.Values.Any(wo => wo is QBCubeModelTerrain { RequiresResetToEdit: true }))
            return false;
        QBGameControllerBase.Game.World.RuntimeEventManager?.ResetTerrain();
        QBGameControllerBase.OperationRequests.RequestResetTerrain();
        return true;
    }
}
