using Pavuro.Client.Cameras;
using Pavuro.Client.World;
using Pavuro.Cubes;

namespace Pavuro.Client.Editor;

/// <summary>
/// Changes the cubes of one model with one tool at a time. The editor's state that works on the model says which, and calls
/// <see cref="Update"/> in each frame.
/// </summary>
public sealed class CubeModelingStateMachine : FSMEntity
{
    /// <summary>The draw plane wins over cubes that lie in it.</summary>
    const float PlaneMargin = 0.01f;

    readonly SceneObject screens;

    /// <summary>What was in the cells that have changed since the button went down.</summary>
    readonly Dictionary<IntVector, CubeCell> before = [];

    IModelingConstraint? constraint;
    EditCubeChange change;

    /// <param name="screens">From here upwards they hear of another material.</param>
    public CubeModelingStateMachine(SceneObject screens)
    {
        this.screens = screens;
        transitionTable.SetState(CubeModelingEvent.EditCubes, new EditCubes());
        transitionTable.SetState(CubeModelingEvent.DeleteCubes, new DeleteCubes());
        transitionTable.SetState(CubeModelingEvent.PaintCubes, new PaintCubes());
        transitionTable.SetState(CubeModelingEvent.SprayCubes, new SprayCubes());
        Event = CubeModelingEvent.EditCubes;
    }

    /// <summary>What was done last, with the model's number of cubes then. Told at most once a frame, in the next one.</summary>
    public event Action<int, EditCubeChange>? OnEditCubeChange;

    /// <summary>What is under the pointer.</summary>
    public CubePickingInfo? SelectedCube { get; internal set; }

    /// <summary>None while nothing is built.</summary>
    public QBCubeModelBase? TargetCubeModel { get; private set; }

    public CubeModelingEvent CurrentTool => (CubeModelingEvent)curEvent!;

    /// <summary>Of new and painted cubes.</summary>
    public byte CurrentMaterialId
    {
        get;
        set
        {
            field = value;
            screens.FindAbove<IHandleMaterial>()?.OnMaterialChanged(value);
        }
    }

    /// <summary>Of the model that is built, the part that a drag would move.</summary>
    public HoverType CurrentlyHovered => PartOf(SelectedCube);

    /// <summary>The part that a drag moves just now.</summary>
    public HoverType CurrentlyHeld => PartOf((Tool as EditCubes)?.Held);

    CubeModelTool Tool => (CubeModelTool)currentState!;

    /// <param name="constraint">None: anything may be built.</param>
    public void StartEdit(QBCubeModelBase target, IModelingConstraint? constraint)
    {
        EndEdit();
        (TargetCubeModel, this.constraint) = (target, constraint);
        target.BeingEdited = true;
        Tool.Take(this);
    }

    /// <summary>The tool's marks go, and with them whatever was dragged.</summary>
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

    /// <summary>The same model has other limits from now on.</summary>
    public void SetConstraint(IModelingConstraint? limits) => constraint = limits;

    /// <summary>Off in a frame in which the pointer is over something else than the model.</summary>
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
        if (change != EditCubeChange.None)
            OnEditCubeChange?.Invoke(target.CubeCount, change);
        change = EditCubeChange.None;
        bool isHeld = QBInputWrapper.GetBooleanControl(PavuroControls.PointerSelect);
        if (!isHeld)
            before.Clear();
        else if (QBInputWrapper.GetBooleanControlDown(PavuroControls.LeaveObject))
            TakeBack(target);
        SelectedCube = DoPicking();
        base.Update();
        if (isHeld)
        {
            // Meanwhile the key leads nowhere.
            QBInputWrapper.TakeKeysFor(PavuroControls.LeaveObject);
            foreach (var (cell, cube) in target.PrototypeCubeModel.DeltaCubes.Known)
                before.TryAdd(cell, cube);
        }
        target.HandleDelta();
    }

    /// <summary>The cube under the pointer, unless the draw plane lies before it.</summary>
    internal CubePickingInfo? DoPicking()
    {
        if (EditModeObjectPicker.GetPickingInfo(TargetCubeModel!) is not { } info)
            return null;
        var eye = MainCameraManager.Instance.Transform.Position;
        return DrawPlane.Pick(out var onPlane) && Vector3.Distance(eye, onPlane) - PlaneMargin < Vector3.Distance(eye, info.Point)
            ? null
            : info;
    }

    internal void SendCubeEvent(EditCubeChange done) => change = done;

    internal bool CanAddCubeAt(IntVector cell) => IsFree || constraint!.CanAddCubeAt(cell);

    internal bool CanRemoveCubeAt(IntVector cell) => IsFree || constraint!.CanRemoveCubeAt(cell);

    /// <summary>All that the held button has done. It does nothing more until it is pressed again.</summary>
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
        // Escape once more doesn't bring it again.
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
    /// Where a click on the picked face puts a cube; the cell itself when it only pushes the face back to the cell's side.
    /// </summary>
    internal static IntVector GetCellToFill(CubePickingInfo pick) =>
        Cube.IsFaceBoxSideAligened(pick.Cube!, pick.PickedFace)
            ? Cube.GetCubePosAboveFace(pick.ILocalPos, pick.PickedFace)
            : pick.ILocalPos;

    /// <summary>Carries the picked face on through the next cell, or pushes it back to its own cell's side.</summary>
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

    /// <summary>False where no cube may be, or one is.</summary>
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

    /// <summary>A cube that carries the picked face on through the next cell.</summary>
    internal static Cube Extend(CubePickingInfo pick, byte material) => new(
        CubeDataPacker.CornersToByteArray(Cube.GetCorners(pick.Cube!, pick.PickedFace)), Cube.CreateMaterialArray(material));

    internal void HandleAudio(AudioActions action, IntVector cell) =>
        AudioEventHandler.PlaySound(action, cell, TargetCubeModel!.SceneObject);
}

/// <summary>The tools.</summary>
public enum CubeModelingEvent
{
    EditCubes = 0,
    DeleteCubes = 1,
    PaintCubes = 2,
    SprayCubes = 3,
}

/// <summary>What of a cube is under the pointer.</summary>
public enum HoverType
{
    Corner = 0,
    Edge = 1,
    Face = 2,
    None = 3,
}
