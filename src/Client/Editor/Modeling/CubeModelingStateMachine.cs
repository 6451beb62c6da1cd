using Pavuro.Client.Cameras;
using Pavuro.Client.World;
using Pavuro.Cubes;

namespace Pavuro.Client.Editor;

/// <summary>
/// Edits the cubes of one model, with one tool at a time. The editor state for the model selects the tool and calls <see cref="Update"/> in
/// each frame.
/// </summary>
public sealed class CubeModelingStateMachine : FSMEntity
{
    /// <summary>The draw plane has priority over cubes at the same distance.</summary>
    const float PlaneMargin = 0.01f;

    readonly SceneObject screens;

    /// <summary>The original content of all cells that have changed since the button was pressed.</summary>
    readonly Dictionary<IntVector, CubeCell> before = [];

    IModelingConstraint? constraint;

    /// <summary>The last change, and how many equal ones there were in a row.</summary>
    (EditCubeChange Kind, int Count) change;

    /// <param name="screens">Components from here upward are notified of material changes.</param>
    public CubeModelingStateMachine(SceneObject screens)
    {
        this.screens = screens;
        transitionTable.SetState(CubeModelingEvent.EditCubes, new EditCubes());
        transitionTable.SetState(CubeModelingEvent.DeleteCubes, new DeleteCubes());
        transitionTable.SetState(CubeModelingEvent.PaintCubes, new PaintCubes());
        transitionTable.SetState(CubeModelingEvent.SprayCubes, new SprayCubes());
        Event = CubeModelingEvent.EditCubes;
    }

    /// <summary>
    /// The last kind of change and the model's current number of cubes. Raised in the following frame, as often as there were such changes.
    /// </summary>
    public event Action<int, EditCubeChange>? OnEditCubeChange;

    /// <summary>The cube under the pointer.</summary>
    public CubePickingInfo? SelectedCube { get; internal set; }

    /// <summary>Null while no model is being edited.</summary>
    public QBCubeModelBase? TargetCubeModel { get; private set; }

    public CubeModelingEvent CurrentTool => (CubeModelingEvent)curEvent!;

    /// <summary>The material for new and painted cubes.</summary>
    public byte CurrentMaterialId
    {
        get;
        set
        {
            field = value;
            screens.FindAbove<IHandleMaterial>()?.OnMaterialChanged(value);
        }
    }

    /// <summary>The part under the pointer that a drag would move.</summary>
    public HoverType CurrentlyHovered => PartOf(SelectedCube);

    /// <summary>The part that is being dragged.</summary>
    public HoverType CurrentlyHeld => PartOf((Tool as EditCubes)?.Held);

    CubeModelTool Tool => (CubeModelTool)currentState!;

    /// <param name="constraint">Null for no limits.</param>
    public void StartEdit(QBCubeModelBase target, IModelingConstraint? constraint)
    {
        EndEdit();
        (TargetCubeModel, this.constraint) = (target, constraint);
        target.BeingEdited = true;
        Tool.Take(this);
    }

    /// <summary>Removes the tool's visuals, and cancels a drag.</summary>
    public void EndEdit()
    {
        if (TargetCubeModel is not { } target)
            return;
        Tool.Leave(this);
        target.HandleDelta();
        target.BeingEdited = false;
        (TargetCubeModel, SelectedCube) = (null, null);
        before.Clear();
    }

    /// <summary>Replaces the limits of the current model.</summary>
    public void SetConstraint(IModelingConstraint? limits) => constraint = limits;

    /// <summary>Set to false in frames in which the pointer isn't over the model.</summary>
    public bool CursorVisible
    {
        set
        {
            Tool.CursorVisible = value;
            if (!value)
                SelectedCube = null;
        }
    }

    public override void Update()
    {
        if (TargetCubeModel is not { } target)
            return;
        var (kind, count) = change;
        change = default;
        for (; kind != EditCubeChange.None && count > 0; count--)
            OnEditCubeChange?.Invoke(target.CubeCount, kind);
        bool isHeld = QBInputWrapper.GetBooleanControl(PavuroControls.PointerSelect);
        if (!isHeld)
            before.Clear();
        else if (QBInputWrapper.GetBooleanControlDown(PavuroControls.LeaveObject))
            TakeBack(target);
        SelectedCube = DoPicking();
        base.Update();
        if (isHeld)
        {
            // The key must not trigger anything else meanwhile.
            QBInputWrapper.TakeKeysFor(PavuroControls.LeaveObject);
            foreach (var (cell, cube) in target.PrototypeCubeModel.DeltaCubes.Known)
                before.TryAdd(cell, cube);
        }
        target.HandleDelta();
    }

    /// <summary>The cube under the pointer, unless the draw plane is in front of it.</summary>
    internal CubePickingInfo? DoPicking() => DoPicking(Input.PointerPosition);

    /// <param name="pointer">The pointer's position, or one that it has passed in this frame.</param>
    internal CubePickingInfo? DoPicking(Vector2 pointer)
    {
        var ray = EditModeObjectPicker.RayThrough(pointer);
        if (EditModeObjectPicker.GetPickingInfo(TargetCubeModel!, ray) is not { } info)
            return null;
        var eye = MainCameraManager.Instance.Transform.Position;
        return DrawPlane.Pick(ray, out var onPlane) && Vector3.Distance(eye, onPlane) - PlaneMargin < Vector3.Distance(eye, info.Point)
            ? null
            : info;
    }

    internal void SendCubeEvent(EditCubeChange done) => change = (done, done == change.Kind ? change.Count + 1 : 1);

    internal bool CanAddCubeAt(IntVector cell) => IsFree || constraint!.CanAddCubeAt(cell);

    internal bool CanRemoveCubeAt(IntVector cell) => IsFree || constraint!.CanRemoveCubeAt(cell);

    /// <summary>Undoes all changes since the button was pressed, and disables the tool until it is pressed again.</summary>
    void TakeBack(QBCubeModelBase target)
    {
        Tool.Leave(this);
        foreach (var (cell, cube) in before.Where(entry => target[entry.Key] != entry.Value))
        {
            if (cube.IsEmpty)
                target.RemoveCube(cell);
            else if (target.ContainsCube(cell))
                target.CornersChangedDone(cell, new(cube));
            else
                target.AddCube(cell, new(cube));
        }
        // Sends the result, so that pressing Escape again can't restore the changes.
        target.HandleDelta();
        before.Clear();
        Tool.Take(this);
    }

    static HoverType PartOf(CubePickingInfo? pick) => pick switch
    {
        null => HoverType.None,
        { PickedEdgeIndex0: true } or { PickedEdgeIndex1: true } => HoverType.Corner,
        { PickedEdge: not Edge.None } => HoverType.Edge,
        _ => HoverType.Face,
    };

    bool IsFree => constraint is null || TargetCubeModel!.HasInteractionFlag(InteractionFlags.IsTerrain);

    /// <summary>
    /// The cell that a click on the picked face fills. It is the cube's own cell if the click only moves the face back to the cell's
    /// border.
    /// </summary>
    internal static IntVector GetCellToFill(CubePickingInfo pick) =>
        Cube.IsFaceBoxSideAligened(pick.Cube!, pick.PickedFace)
            ? Cube.GetCubePosAboveFace(pick.ILocalPos, pick.PickedFace)
            : pick.ILocalPos;

    /// <summary>Extends the picked face by one cube, or moves it back to the border of its own cell.</summary>
    internal EditCubeChange AddCube()
    {
        var (pick, target) = (SelectedCube!, TargetCubeModel!);
        var cell = GetCellToFill(pick);
        if (cell == pick.ILocalPos)
        {
            HandleAudio(AudioActions.FaceMoved, cell);
            target.UnIndentCubeFace(cell, pick.PickedFace, pick.Cube);
            return EditCubeChange.CubeUnindented;
        }
        return TryAdd(cell, Extend(pick, CurrentMaterialId)) ? EditCubeChange.CubeAdded : EditCubeChange.None;
    }

    /// <summary>Returns false if the cell is outside the limits or already has a cube.</summary>
    internal bool TryAdd(IntVector cell, Cube cube, AudioActions sound = AudioActions.CubeAdded)
    {
        var target = TargetCubeModel!;
        if (!CanAddCubeAt(cell) || target.ContainsCube(cell))
            return false;
        HandleAudio(sound, cell);
        target.AddCube(cell, cube);
        return true;
    }

    internal void Remove(IntVector cell)
    {
        HandleAudio(AudioActions.CubeRemoved, cell);
        TargetCubeModel!.RemoveCube(cell);
    }

    /// <summary>A cube that extends the picked face into the next cell.</summary>
    internal static Cube Extend(CubePickingInfo pick, byte material) => new(
        CubeDataPacker.CornersToByteArray(Cube.GetCorners(pick.Cube!, pick.PickedFace)), Cube.CreateMaterialArray(material));

    internal void HandleAudio(AudioActions action, IntVector cell) =>
        AudioEventHandler.PlaySound(action, cell, TargetCubeModel!.SceneObject);
}

/// <summary>The modeling tools.</summary>
public enum CubeModelingEvent
{
    EditCubes = 0,
    DeleteCubes = 1,
    PaintCubes = 2,
    SprayCubes = 3,
}

/// <summary>The part of a cube under the pointer.</summary>
public enum HoverType
{
    Corner = 0,
    Edge = 1,
    Face = 2,
    None = 3,
}
