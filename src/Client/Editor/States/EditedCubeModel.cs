using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Editor;

/// <summary>A cube model that is being edited. It is highlighted and has a draw plane and a box that shows its maximum size.</summary>
sealed class EditedCubeModel
{
    readonly EditorStateMachine machine;
    readonly int id;
    readonly ConstraintVisualizer? box;

    /// <summary>Starts editing.</summary>
    internal EditedCubeModel(EditorStateMachine machine, QBCubeModelBase model, IModelingConstraint? constraint)
    {
        (this.machine, id) = (machine, model.Id);
        if (machine.ParentGroup is { } group)
            SelectionLayers.SetLayerRecursively(group.Transform, select: false);
        SelectionLayers.SetLayerRecursively(model.Transform, select: true);
        DrawPlane.DrawPlaneToModel(model.SceneObject);
        box = ConstraintVisualizer.Create(model, constraint);
        machine.CubeModelingStateMachine.StartEdit(model, constraint);
    }

    /// <summary>Null if the model was removed.</summary>
    internal QBCubeModelBase? Model => QBGameControllerBase.WOCM.GetWorldObjectClient(id) as QBCubeModelBase;

    internal void End()
    {
        machine.CubeModelingStateMachine.EndEdit();
        DrawPlane.HideDrawPlane();
        DrawPlane.ReturnDrawPlaneToLandscape();
        box.OrNull()?.Object.Destroy();
        if (Model is { } model)
            SelectionLayers.SetLayerRecursively(model.Transform, select: false);
    }
}
