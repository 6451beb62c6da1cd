/*
 * Runs the cube tools on the selected model. Enter opens the tool window, whose callback sets
 * exiting, then starts the work within the model's limits and moves the camera to it. Execute
 * updates the tools until the builder closes them, the model is gone or it is left empty, then
 * picks the next state and sends the camera back. Exit undoes what Enter set up.
 */
using Pavuro.Client.Avatars;
using Pavuro.Client.Cameras;
using Pavuro.Client.Session;
using Pavuro.Client.World;
using Pavuro.Cubes;

namespace Pavuro.Client.Editor;

/// <summary>
/// Edits the cubes of one model, until the builder closes the tools or the model is empty. Then the camera returns to its previous
/// position.
/// </summary>
public sealed class ESCubeEdit : ESStateBase
{
    const float FocusSeconds = 2, ReturnSeconds = 1;

    EditedCubeModel? work;
    IModelingConstraint? constraint;
    /// <summary>
    /// Set by the callback of the tool window, or by Enter if no model is selected. Execute acts on
    /// it at its next call.
    /// </summary>
    bool exiting;

    /// <summary>The camera before editing.</summary>
    (Vector3 Eyes, Vector3 Direction)? before;

    protected override void Enter(EditorStateMachine machine)
    {
        (exiting, work) = (false, null);
        if (machine.SingleSelectedWO is not QBCubeModelBase model)
        {
            Log.Error("ESCubeEdit must not be entered with no selected WorldObject");
            exiting = true;
            return;
        }
        var tools = machine.CubeModelingStateMachine;
        // The material chosen earlier may not be available now, so the tools fall back to the
        // default before any cube is edited.
        if (!QBMaterialRepository.Current.GetMaterial(tools.CurrentMaterialId).IsAvailable)
            tools.CurrentMaterialId = QBMaterialRepository.DEFAULT_MATERIAL_ID;
        QBGameControllerBase.GameEventManager.AvatarCommandsBuildMode.EnterBuildStateEvent(StateType, new EditCubesSetupData(model.Id));
        DrawPlane.HideDrawPlane();
        machine.SceneObject.FindAbove<IHandleCubeModelEdit>()?.Open(() => exiting = true);
        machine.Selection.DeSelectAll();

        constraint = model.ModelingConstraintBuilder();
        // The box is taken off during the work. Exit adds it again if the model still exists and
        // is still a preview.
        if (model.HasInteractionFlag(InteractionFlags.IsPreview))
            model.RemovePreviewBox();
        work = new(machine, model, constraint);
        // Has to be read before FocusOn starts to move the camera.
        before = (View.Transform.Position, View.Transform.Forward);
        machine.FocusOn(model, FocusSeconds);
    }

    protected override void Execute(EditorStateMachine machine)
    {
        if (exiting || work?.Model is not { } model)
        {
            // Closing the tools is expected. Only a model that vanished during the work is marked
            // for the terrain state.
            if (!exiting)
                machine.Data[ESTerrainEdit.IsUnexpected] = true;
            Leave(machine);
            Return();
            return;
        }
        machine.CubeModelingStateMachine.Update();
        // While the button is held, the change can still be undone.
        if (model.ContainsCubes || QBInputWrapper.GetBooleanControl(PavuroControls.PointerSelect))
            return;
        // Reached only when the model is empty and the button is up. The groups aren't asked here,
        // and terrain editing follows directly.
        Log.Warning("This prototype is empty and should be deleted");
        machine.Data[ESTerrainEdit.IsUnexpected] = true;
        machine.Event = EditorEvent.ESTerrainEdit;
        Return();
    }

    protected override void Exit(EditorStateMachine machine)
    {
        // Enter found no model, so there is nothing to undo.
        if (work is null)
            return;
        work.End();
        machine.SceneObject.FindAbove<IHandleCubeModelEdit>()?.PutAway();
        if (work.Model is { } model && model.HasInteractionFlag(InteractionFlags.IsPreview))
            model.AddPreviewBox();
        View.BlueModeEnabled = false;
        (constraint as ModelingDynamicBoxConstraint)?.DetachFromCubeModel();
        (constraint, work) = (null, null);
        QBGameControllerBase.GameEventManager.AvatarCommandsBuildMode.ExitBuildStateEvent(StateType);
    }

    void Return()
    {
        // Without a stored view, or with another kind of camera, the view stays where it is.
        if (before is not var (place, direction) || View.CurrentCamera.OrNull() is not JetPackCamera eyes)
            return;
        // The direction is added to the place to get a point to look at: from (0, 2, 0) facing (0,
        // 0, 1), that is (0, 2, 1).
        eyes.FocusOnPointFromAvatarPosition(place + direction, place);
        View.StartTransitionCam(ReturnSeconds, soft: true);
    }

    /// <summary>Each group determines the next state. If it doesn't, its parent group does.</summary>
    static void Leave(EditorStateMachine machine)
    {
        if (machine.ParentGroup is not { } group)
        {
            machine.Event = EditorEvent.ESTerrainEdit;
            return;
        }
        // Climbs until a group handles the exit. A parent whose own GroupId is -1 isn't asked:
        // with A in B and B in such a group, A is asked, then B, and then the search ends.
        while (!group.OnExitObject(machine) && Registry.GetWorldObjectClient(group.GroupId) is QBGroup { GroupId: not -1 } outer)
            group = outer;
    }
}
