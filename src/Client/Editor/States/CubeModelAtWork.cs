using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Editor;

/// <summary>
/// A cube model that the builder works on: it stands out, with the draw plane along it and a box around the room that it has.
/// </summary>
sealed class CubeModelAtWork
{
    readonly EditorStateMachine machine;
    readonly int id;
    readonly ConstraintVisualizer? box;

    /// <summary>The work begins.</summary>
    internal CubeModelAtWork(EditorStateMachine machine, QBCubeModelBase model, IModelingConstraint? constraint)
    {
        (this.machine, id) = (machine, model.Id);
        if (machine.ParentGroup is { } group)
            SelectionLayers.SetLayerRecursively(group.Transform, select: false);
        SelectionLayers.SetLayerRecursively(model.Transform, select: true);
        DrawPlane.DrawPlaneToModel(model.SceneObject);
        box = ConstraintVisualizer.Create(model, constraint);
        machine.CubeModelingStateMachine.StartEdit(model, constraint);
    }

    /// <summary>Null when it is gone.</summary>
    internal QBCubeModelBase? Model => QBGameControllerBase.WOCM.GetWorldObjectClient(id) as QBCubeModelBase;

    internal void End()
    {
        machine.CubeModelingStateMachine.EndEdit();
        DrawPlane.HideDrawPlane();
        DrawPlane.ReturnDrawPlaneToLandscape();
        box.OrNone()?.Object.Destroy();
        if (Model is { } model)
            SelectionLayers.SetLayerRecursively(model.Transform, select: false);
    }
}
