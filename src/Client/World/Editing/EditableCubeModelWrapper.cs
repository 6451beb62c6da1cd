using Pavuro.Cubes;

namespace Pavuro.Client.World;

/// <summary>
/// Lets builders shape the cube model that a thing of several parts contains: a vehicle's hull, or what is to be carried.
/// </summary>
public class EditableCubeModelWrapper
{
    /// <summary>A click from outside selects the whole thing.</summary>
    public EditableCubeModelWrapper(QBCubeModelInstance cubeModel)
    {
        CubeModel = cubeModel;
        cubeModel.InteractionFlags |= InteractionFlags.SelectionRequiresEditGroup;
    }

    /// <inheritdoc cref="EditableCubeModelWrapper(QBCubeModelInstance)"/>
    /// <param name="minCubesCount">So many are left at least.</param>
    public EditableCubeModelWrapper(QBCubeModelInstance cubeModel, IntVector minCorner, IntVector maxCorner,
        int minCubesCount) : this(cubeModel) =>
        SetConstraints(minCorner, maxCorner, minCubesCount);

    public QBCubeModelInstance CubeModel { get; }

    public void SetConstraints(IntVector minCorner, IntVector maxCorner, int minCubesCount) =>
        CubeModel.ModelingConstraintBuilder = () => new ModelingBoxCountConstraint(CubeModel, minCorner, maxCorner, minCubesCount);

    /// <summary>The builder works on its cubes.</summary>
    public virtual bool OnEnterObject(IEditorStateMachine editor)
    {
        editor.SelectWO(CubeModel.Id, addToSelection: false, showVisuals: true);
        editor.Event = EditorEvent.EditCubes;
        return true;
    }

    public virtual bool OnExitObject(IEditorStateMachine editor)
    {
        editor.ExitGroupToRoot();
        editor.Event = EditorEvent.ESTerrainEdit;
        return true;
    }
}

/// <summary>
/// The body of a creature that moves by itself: while it is built it rests in the middle of the creature. Otherwise it hangs on whatever
/// moves it.
/// </summary>
public sealed class AdvancedGhostCubeModelWrapper : EditableCubeModelWrapper
{
    readonly Transform transformParent;

    /// <param name="transformParent">Moves the body.</param>
    public AdvancedGhostCubeModelWrapper(QBCubeModelInstance cubeModel, Transform transformParent) : base(cubeModel)
    {
        this.transformParent = transformParent;
        HangOn(transformParent);
        foreach (var (_, chunk) in cubeModel.ChunkInstances)
            chunk.Renderer.Enabled = true;
    }

    public bool CubeModelIsBeingEdited { get; private set; }

    /// <param name="creature">Its own place.</param>
    public bool OnEnterObject(IEditorStateMachine editor, Transform creature)
    {
        CubeModelIsBeingEdited = true;
        HangOn(creature);
        CubeModel.SceneObject.SetActive(true);
        SetBehaviour(false);
        return OnEnterObject(editor);
    }

    public override bool OnExitObject(IEditorStateMachine editor)
    {
        ExitEdit();
        return base.OnExitObject(editor);
    }

    /// <summary>It moves again. The creature calls this itself when the builder begins to play.</summary>
    public void ExitEdit()
    {
        HangOn(transformParent);
        SetBehaviour(true);
        CubeModelIsBeingEdited = false;
    }

    void HangOn(Transform parent)
    {
        CubeModel.SceneObject.SetParent(parent.Object);
        (CubeModel.Transform.LocalPosition, CubeModel.Transform.LocalRotation) = (Vector3.Zero, Quaternion.Identity);
    }

    void SetBehaviour(bool enabled)
    {
        foreach (var component in CubeModel.SceneObject.Components)
            if (component is not Renderer)
                component.Enabled = enabled;
    }
}
