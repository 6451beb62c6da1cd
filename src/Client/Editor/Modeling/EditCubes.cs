using Pavuro.Client.Avatars;
using Pavuro.Client.Cameras;
using Pavuro.Cubes;

namespace Pavuro.Client.Editor;

/// <summary>
/// The modeling tool. A click adds a cube to a face. A drag moves the highlighted face, edge or corner. Beyond its cell, it continues in a
/// new cube. A face that is pushed through its cube deletes it and continues with the next one. Dragging over the draw plane adds cubes to
/// it.
/// </summary>
public sealed class EditCubes : CubeModelTool
{
    /// <summary>Seconds after a click in which small movements don't start a drag.</summary>
    const float ClickSeconds = 0.3f;

    /// <summary>Distance in cells beyond which only whole faces can be picked.</summary>
    const float DetailDistance = 30;

    /// <summary>Maximum number of cells that a stroke covers in one frame. Near the horizon, cells are very close together.</summary>
    const int StrokeReach = 16;

    const float Step = GridPoints.CubeSegmentSize;

    ModelCursor? cursor;
    BuildState state = BuildState.MainState;

    /// <summary>The button was pressed over the world, not over the UI.</summary>
    bool isPressed;

    /// <summary>
    /// The button was pressed on the draw plane, not over a cube. Strokes that start on a cube don't add cubes to the plane.
    /// </summary>
    bool isPressedOnPlane;

    /// <summary>The last cell of the stroke on the draw plane.</summary>
    IntVector? strokeAt;

    double releasedAt = double.NegativeInfinity;

    /// <summary>The pick from the last frame, in which a drag starts.</summary>
    CubePickingInfo? selectedBefore;

    // The current drag: the picked part, with its own copy of the cube, and the distance along its axis.

    CubePickingInfo? held;
    bool hasMoved;
    byte material;
    float steps, applied;

    enum BuildState
    {
        /// <summary>Dragging a part.</summary>
        MultiChangeCubes,

        /// <summary>The drag has ended, but the button is still held.</summary>
        Idle,
        MainState,

        /// <summary>Adding cubes to the draw plane.</summary>
        PaintCubes,
    }

    internal CubePickingInfo? Held => held;

    public override bool CursorVisible
    {
        set => cursor?.CursorVisible = value;
    }

    protected override LaserPointerState Laser => LaserPointerState.EditingCube;

    protected override void Enter(CubeModelingStateMachine machine)
    {
        cursor = new();
        (state, isPressed, selectedBefore) = (BuildState.MainState, false, null);
    }

    protected override void Exit(CubeModelingStateMachine machine)
    {
        if (held is not null)
        {
            // Undoes the latest shape, which hasn't been sent.
            machine.TargetCubeModel!.HandleDelta();
            machine.TargetCubeModel.PrototypeCubeModel.UndoUnsent();
        }
        held = null;
        cursor?.Remove();
        cursor = null;
        Input.CursorVisible = true;
    }

    protected override void Execute(CubeModelingStateMachine machine)
    {
        var (model, shown) = (machine.TargetCubeModel!, cursor!);
        bool isReleased = QBInputWrapper.GetBooleanControlUp(PavuroControls.PointerSelect);
        ChooseDetail(machine.SelectedCube, model.SceneObject);
        if (QBInputWrapper.GetBooleanControlDown(PavuroControls.PointerSelect))
        {
            isPressedOnPlane = machine.SelectedCube is null && DrawPlane.Pick(out _);
            isPressed = machine.SelectedCube is not null || isPressedOnPlane;
            // Movements before the button was pressed aren't part of a drag.
            selectedBefore = null;
        }

        bool hasAdded = false;
        switch (state)
        {
            case BuildState.MainState:
                hasAdded = Point(machine, isReleased);
                break;
            case BuildState.MultiChangeCubes:
                hasAdded = ContinueDrag(machine, isReleased);
                break;
            case BuildState.PaintCubes:
                ContinueStroke(machine, isReleased);
                break;
            case BuildState.Idle when isReleased:
                state = BuildState.MainState;
                break;
        }
        if (isReleased)
            (isPressed, releasedAt) = (false, Time.Real);
        // Highlights the part that the next click would affect.
        if (hasAdded)
            machine.SelectedCube = machine.DoPicking();
        selectedBefore = machine.SelectedCube;
        shown.UpdateCursor(held, machine.SelectedCube, model.SceneObject, state == BuildState.PaintCubes, hasAdded);
    }

    /// <summary>Picks the whole face if the pointer is at its center or the model is far away.</summary>
    void ChooseDetail(CubePickingInfo? pick, SceneObject model)
    {
        if (held is not null)
            return;
        var area = cursor!.IndentArea;
        bool isWhole = false;
        if (pick is not null)
        {
            var place = GridPoints.LocalToWorld(model, pick.ILocalPos);
            bool isFar = Vector3.Distance(place, MainCameraManager.Instance.Transform.Position) > DetailDistance * model.Transform.Scale.Y;
            area.Size = isFar ? 1 : 0.5f;
            area.UpdateIndentArea(pick, model);
            isWhole = isFar || area.IsColliding;
        }
        area.IsVisible = isWhole;
        if (isWhole)
            (pick!.PickedEdge, pick.PickedEdgeIndex0, pick.PickedEdgeIndex1) = (Edge.None, false, false);
    }

    /// <summary>Handles the pointer while nothing is dragged. Returns true if a click has added a cube.</summary>
    bool Point(CubeModelingStateMachine machine, bool isReleased)
    {
        if (!isPressed)
            return false;
        if (isPressedOnPlane && machine.SelectedCube is null && selectedBefore is null)
        {
            (state, strokeAt) = (BuildState.PaintCubes, null);
            ContinueStroke(machine, isReleased);
            return false;
        }
        if (selectedBefore is { } pick && Time.Real - releasedAt > ClickSeconds && GetMovement() != Vector2.Zero)
        {
            (state, held, hasMoved) = (BuildState.MultiChangeCubes, pick, false);
            (steps, applied, material) = (0, 0, pick.Cube!.FaceMaterials[(int)pick.PickedFace]);
            Input.CursorVisible = false;
            return ContinueDrag(machine, isReleased);
        }
        return isReleased && machine.SelectedCube is not null && Click(machine);
    }

    // The movement before the release still counts. At low frame rates, it is a large part of the drag.

    void ContinueStroke(CubeModelingStateMachine machine, bool isReleased)
    {
        LayStroke(machine);
        if (isReleased)
            state = BuildState.MainState;
    }

    /// <summary>Returns true if it was a click that has added a cube.</summary>
    bool ContinueDrag(CubeModelingStateMachine machine, bool isReleased)
    {
        Drag(machine);
        if (held is { } pick)
            return isReleased && EndDrag(machine, pick);
        state = isReleased ? BuildState.MainState : BuildState.Idle;
        Input.CursorVisible = true;
        return false;
    }

    /// <summary>Fast movements can cross several cells in one frame. This fills the gaps.</summary>
    void LayStroke(CubeModelingStateMachine machine)
    {
        if (!DrawPlane.GetCubePosOnDrawplane(out var cell))
        {
            strokeAt = null;
            return;
        }
        var way = (cell - (strokeAt ?? cell)).ToVector3();
        int count = (int)MathF.Max(MathF.Abs(way.X), MathF.Max(MathF.Abs(way.Y), MathF.Abs(way.Z)));
        for (int left = count <= StrokeReach ? Math.Max(0, count - 1) : 0; left >= 0; left--)
        {
            var back = way * ((float)left / Math.Max(1, count));
            machine.TryAdd(cell - new IntVector(MathF.Round(back.X), MathF.Round(back.Y), MathF.Round(back.Z)),
                new(new CubeCell(machine.CurrentMaterialId)));
        }
        strokeAt = cell;
    }

    bool Click(CubeModelingStateMachine machine)
    {
        var pick = machine.SelectedCube!;
        var change = machine.AddCube();
        machine.SendCubeEvent(change);
        if (change == EditCubeChange.None)
            ShowError(machine, CubeModelingStateMachine.GetCellToFill(pick));
        return change != EditCubeChange.None;
    }

    bool EndDrag(CubeModelingStateMachine machine, CubePickingInfo pick)
    {
        (state, held) = (BuildState.MainState, null);
        Input.CursorVisible = true;
        if (!hasMoved)
        {
            machine.SelectedCube = pick;
            return Click(machine);
        }
        if (Cube.IsCollapsed(pick.Cube!.Corners))
            machine.Remove(pick.ILocalPos);
        else
            machine.TargetCubeModel!.CornersChangedDone(pick.ILocalPos, pick.Cube);
        return false;
    }

    /// <summary>Applies all steps since the last frame. Fast movements can cross several cells.</summary>
    void Drag(CubeModelingStateMachine machine)
    {
        var model = machine.TargetCubeModel!;
        var movement = GetMovement();
        while (held is { } pick)
        {
            // Another player has deleted the cube.
            if (!model.ContainsCube(pick.ILocalPos))
            {
                held = null;
                return;
            }
            var before = pick.Cube!.Clone();
            float appliedBefore = applied;
            var result = CubeDragging.MoveEdge(MainCameraManager.Instance.MainCamera, model, pick, movement, ref steps, ref applied,
                out bool moved, pick.PickedEdgeIndex0, pick.PickedEdgeIndex1, out var change);
            movement = default;
            if (!moved)
                return;
            hasMoved = true;
            switch (result)
            {
                case CubeOutOfBoundState.WithinBounds or CubeOutOfBoundState.OutOfBoundsRemove
                    when Cube.IsCollapsed(pick.Cube.Corners) && !machine.CanRemoveCubeAt(pick.ILocalPos):
                    model.CornersChangedDone(pick.ILocalPos, before);
                    ShowError(machine, pick.ILocalPos);
                    held = null;
                    break;
                case CubeOutOfBoundState.WithinBounds:
                    machine.SendCubeEvent(change);
                    machine.HandleAudio(AudioActions.FaceMoved, pick.ILocalPos);
                    model.CornersChanged(pick.ILocalPos, pick.Cube);
                    break;
                case CubeOutOfBoundState.OutOfBoundsRemove:
                    GoThrough(machine, pick);
                    // The step applies to the next cube.
                    (steps, applied) = (steps + applied - appliedBefore, appliedBefore);
                    break;
                default:
                    GoOn(machine, pick, result);
                    break;
            }
        }
    }

    /// <summary>The face was pushed through its cube. Continues with the next cube, if there is one.</summary>
    void GoThrough(CubeModelingStateMachine machine, CubePickingInfo pick)
    {
        var axis = Cube.GetFaceAxis(pick.PickedFace);
        var behind = pick.ILocalPos - new IntVector(axis.X, axis.Y, axis.Z);
        machine.Remove(pick.ILocalPos);
        machine.SendCubeEvent(EditCubeChange.CubeDeleted);
        held = machine.TargetCubeModel!.GetCube(behind) is { } next ? new(pick) { Cube = next, ILocalPos = behind } : null;
    }

    /// <summary>The part was pulled out of its cell. Continues with a new cube that is one step high at that part.</summary>
    void GoOn(CubeModelingStateMachine machine, CubePickingInfo pick, CubeOutOfBoundState result)
    {
        var model = machine.TargetCubeModel!;
        var cell = Cube.GetCubePosAboveFace(pick.ILocalPos, pick.PickedFace);
        var cube = CubeModelingStateMachine.Extend(pick, material);
        model.CornersChangedDone(pick.ILocalPos, pick.Cube!);
        if (!machine.TryAdd(cell, cube, AudioActions.FaceMoved))
        {
            ShowError(machine, cell);
            held = null;
            return;
        }
        machine.SendCubeEvent(EditCubeChange.CubeAdded);
        var next = new CubePickingInfo(pick) { Cube = cube, ILocalPos = cell };
        var axis = Cube.GetFaceAxis(pick.PickedFace);
        var ignored = CubeOutOfBoundState.NoChange;
        Cube.MoveFace(next, result == CubeOutOfBoundState.OutOfBoundsAdd ? Step - 1 : -1, axis, ref ignored);
        if (result == CubeOutOfBoundState.OutOfBoundsAddEdge)
            Cube.MoveEdge(next, Step, axis, ref ignored);
        else if (result == CubeOutOfBoundState.OutOfBoundsAddVertex)
            Cube.MoveVertex(next, Step, axis, next.PickedEdgeIndex0, next.PickedEdgeIndex1, ref ignored);
        model.CornersChanged(cell, cube);
        held = next;
    }

    void ShowError(CubeModelingStateMachine machine, IntVector cell) => cursor!.SetErrorCursor(cell, machine.TargetCubeModel!.SceneObject);

    /// <summary>In pixels.</summary>
    static Vector2 GetMovement() =>
        new Vector2(QBInputWrapper.GetAxisRawWithoutSensitivity("Mouse X"), QBInputWrapper.GetAxisRawWithoutSensitivity("Mouse Y"))
            / Input.UnitsPerPixel;
}
