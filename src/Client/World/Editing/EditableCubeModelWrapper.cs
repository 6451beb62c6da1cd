using Pavuro.Cubes;

namespace Pavuro.Client.World;

/// <summary>Lets builders edit the cube model inside a composite object, such as the hull of a vehicle.</summary>
public class EditableCubeModelWrapper
{
    /// <summary>Clicking the model from outside selects the whole object.</summary>
    public EditableCubeModelWrapper(QBCubeModelInstance cubeModel)
    {
        CubeModel = cubeModel;
        cubeModel.InteractionFlags |= InteractionFlags.SelectionRequiresEditGroup;
    }

    /// <inheritdoc cref="EditableCubeModelWrapper(QBCubeModelInstance)"/>
    /// <param name="minCubesCount">Minimum number of cubes that must remain.</param>
    public EditableCubeModelWrapper(QBCubeModelInstance cubeModel, IntVector minCorner, IntVector maxCorner,
        int minCubesCount) : this(cubeModel) =>
        SetConstraints(minCorner, maxCorner, minCubesCount);

    public QBCubeModelInstance CubeModel { get; }

    public void SetConstraints(IntVector minCorner, IntVector maxCorner, int minCubesCount) =>
        CubeModel.ModelingConstraintBuilder = () => new ModelingBoxCountConstraint(CubeModel, minCorner, maxCorner, minCubesCount);

    /// <summary>Starts editing the cubes.</summary>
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
/// The body of an NPC that moves by itself. While it is being edited, it stays at the center of the NPC. Otherwise it is attached to the
/// part that moves it.
/// </summary>
public sealed class AdvancedGhostCubeModelWrapper : EditableCubeModelWrapper
{
    readonly Transform transformParent;

    /// <param name="transformParent">The part that moves the body.</param>
    public AdvancedGhostCubeModelWrapper(QBCubeModelInstance cubeModel, Transform transformParent) : base(cubeModel)
    {
        this.transformParent = transformParent;
        HangOn(transformParent);
        foreach (var (_, chunk) in cubeModel.ChunkInstances)
            chunk.Renderer.Enabled = true;
    }

    public bool CubeModelIsBeingEdited { get; private set; }

    /// <param name="creature">The transform of the NPC itself.</param>
    public bool OnEnterObject(IEditorStateMachine editor, Transform creature)
    {
        CubeModelIsBeingEdited = true;
        HangOn(creature);
        CubeModel.SceneObject.SetActive(true);
        SetBehavior(false);
        return OnEnterObject(editor);
    }

    public override bool OnExitObject(IEditorStateMachine editor)
    {
        ExitEdit();
        return base.OnExitObject(editor);
    }

    /// <summary>Lets the body move again. The NPC calls this itself when the builder starts playing.</summary>
    public void ExitEdit()
    {
        HangOn(transformParent);
        SetBehavior(true);
        CubeModelIsBeingEdited = false;
    }

    void HangOn(Transform parent)
    {
        CubeModel.SceneObject.SetParent(parent.Object);
        (CubeModel.Transform.LocalPosition, CubeModel.Transform.LocalRotation) = (Vector3.Zero, Quaternion.Identity);
    }

    void SetBehavior(bool enabled)
    {
        foreach (var component in CubeModel.SceneObject.Components)
            if (component is not Renderer)
                component.Enabled = enabled;
    }
}
