using Pavuro.Client.Avatar;
using Pavuro.Client.Cameras;
using Pavuro.Cubes;

namespace Pavuro.Client.Editor;

/// <summary>
/// The tool that shapes. A click puts a cube on a face. A drag moves the face, edge or corner that is lit: beyond its cell it goes on in
/// a new cube, and a face that is pushed through its cube takes it away and goes on with the next. Where the draw plane is seen, a drag
/// over it lays cubes.
/// </summary>
public sealed class EditCubes : CubeModelTool
{
    /// <summary>Seconds after a click in which the hand may tremble without dragging.</summary>
    const float ClickSeconds = 0.3f;

    /// <summary>From farther away, in cells, only whole faces can be held.</summary>
    const float DetailDistance = 30;

    /// <summary>Cells that a hand goes over in one frame at most. Towards the horizon they lie close together.</summary>
    const int StrokeReach = 16;

    const float Step = GridPoints.CubeSegmentSize;

    ModelCursor? cursor;
    BuildState state = BuildState.MainState;

    /// <summary>The button went down over the world, not over a screen.</summary>
    bool isPressed;

    /// <summary>On the draw plane, beside all cubes. Whoever slips off a cube lays none there.</summary>
    bool isPressedOnPlane;

    /// <summary>On the draw plane, where the stroke was in the last frame.</summary>
    IntVector? strokeAt;

    double releasedAt = double.NegativeInfinity;

    /// <summary>Seen in the last frame: a drag begins with it.</summary>
    CubePickingInfo? selectedBefore;

    // The drag: what is held, with a cube of its own, and the pointer's way along its axis.

    CubePickingInfo? held;
    bool hasMoved;
    byte material;
    float steps, applied;

    enum BuildState
    {
        /// <summary>Dragging.</summary>
        MultiChangeCubes,

        /// <summary>A drag has ended before the button was released.</summary>
        Idle,
        MainState,

        /// <summary>Laying cubes on the draw plane.</summary>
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
            // Nobody else has seen the present shape.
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
            // The pointer's way here was no drag yet.
            selectedBefore = null;
        }

        bool hasAdded = false;
        switch (state)
        {
            case BuildState.MainState:
                hasAdded = Point(machine, isReleased);
                break;
            case BuildState.MultiChangeCubes when held is null:
                state = isReleased ? BuildState.MainState : BuildState.Idle;
                Input.CursorVisible = true;
                break;
            case BuildState.MultiChangeCubes when isReleased:
                hasAdded = EndDrag(machine, held);
                break;
            case BuildState.MultiChangeCubes:
                Drag(machine);
                break;
            case BuildState.Idle or BuildState.PaintCubes when isReleased:
                state = BuildState.MainState;
                break;
            case BuildState.PaintCubes:
                LayStroke(machine);
                break;
        }
        if (isReleased)
            (isPressed, releasedAt) = (false, Time.Real);
        // The light goes to where the next click would go.
        if (hasAdded)
            machine.SelectedCube = machine.DoPicking();
        selectedBefore = machine.SelectedCube;
        shown.UpdateCursor(held, machine.SelectedCube, model.SceneObject, state == BuildState.PaintCubes, hasAdded);
    }

    /// <summary>In the middle of a face, and everywhere from afar, the whole face is held.</summary>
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

    /// <summary>Nothing is dragged. True when a click has put down a cube.</summary>
    bool Point(CubeModelingStateMachine machine, bool isReleased)
    {
        if (!isPressed)
            return false;
        if (isReleased)
            return machine.SelectedCube is not null && Click(machine);
        if (isPressedOnPlane && machine.SelectedCube is null && selectedBefore is null)
        {
            (state, strokeAt) = (BuildState.PaintCubes, null);
            LayStroke(machine);
        }
        else if (selectedBefore is { } pick && Time.Real - releasedAt > ClickSeconds && GetMovement() != Vector2.Zero)
        {
            (state, held, hasMoved) = (BuildState.MultiChangeCubes, pick, false);
            (steps, applied, material) = (0, 0, pick.Cube!.FaceMaterials[(int)pick.PickedFace]);
            Input.CursorVisible = false;
            Drag(machine);
        }
        return false;
    }

    /// <summary>A quick hand goes over several cells in one frame, and leaves no holes.</summary>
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
            Refuse(machine, CubeModelingStateMachine.GetCellToFill(pick));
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

    /// <summary>As many steps as the pointer has made: a quick hand goes through several cells in one frame.</summary>
    void Drag(CubeModelingStateMachine machine)
    {
        var model = machine.TargetCubeModel!;
        var movement = GetMovement();
        while (held is { } pick)
        {
            // Somebody else has taken it away.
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
                    Refuse(machine, pick.ILocalPos);
                    held = null;
                    break;
                case CubeOutOfBoundState.WithinBounds:
                    machine.SendCubeEvent(change);
                    machine.HandleAudio(AudioActions.FaceMoved, pick.ILocalPos);
                    model.CornersChanged(pick.ILocalPos, pick.Cube);
                    break;
                case CubeOutOfBoundState.OutOfBoundsRemove:
                    GoThrough(machine, pick);
                    // The step is the next cube's.
                    (steps, applied) = (steps + applied - appliedBefore, appliedBefore);
                    break;
                default:
                    GoOn(machine, pick, result);
                    break;
            }
        }
    }

    /// <summary>The face has been pushed through its cube: the next one is held, if there is one.</summary>
    void GoThrough(CubeModelingStateMachine machine, CubePickingInfo pick)
    {
        var axis = Cube.GetFaceAxis(pick.PickedFace);
        var behind = pick.ILocalPos - new IntVector(axis.X, axis.Y, axis.Z);
        machine.Remove(pick.ILocalPos);
        machine.SendCubeEvent(EditCubeChange.CubeDeleted);
        held = machine.TargetCubeModel!.GetCube(behind) is { } next ? new(pick) { Cube = next, ILocalPos = behind } : null;
    }

    /// <summary>What is pulled leaves its cell: it goes on in a new cube, a step high where it is held.</summary>
    void GoOn(CubeModelingStateMachine machine, CubePickingInfo pick, CubeOutOfBoundState result)
    {
        var model = machine.TargetCubeModel!;
        var cell = Cube.GetCubePosAboveFace(pick.ILocalPos, pick.PickedFace);
        var cube = CubeModelingStateMachine.Extend(pick, material);
        model.CornersChangedDone(pick.ILocalPos, pick.Cube!);
        if (!machine.TryAdd(cell, cube, AudioActions.FaceMoved))
        {
            Refuse(machine, cell);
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

    void Refuse(CubeModelingStateMachine machine, IntVector cell) => cursor!.SetErrorCursor(cell, machine.TargetCubeModel!.SceneObject);

    /// <summary>In pixels.</summary>
    static Vector2 GetMovement() =>
        new Vector2(QBInputWrapper.GetAxisRawWithoutSensitivity("Mouse X"), QBInputWrapper.GetAxisRawWithoutSensitivity("Mouse Y"))
            / Input.UnitsPerPixel;
}
