using Pavuro.Client.Cameras;
using Pavuro.Client.World;

namespace Pavuro.Client.Editor;

/// <summary>A tool that edits whole cells while the button is held, and marks the current one.</summary>
public abstract class CellTool : CubeModelTool
{
    /// <summary>Pixels by which the image may shift between two uses. After larger shifts, the pointer's path is ignored.</summary>
    const float MaxShift = 16;

    /// <summary>
    /// Minimum seconds between two uses in a stroke, just below the frame time of usual screens. Each deletion uncovers more cubes, and the
    /// next use can delete those, so strokes would dig deeper on faster screens.
    /// </summary>
    const float UseInterval = 1 / 75f;

    /// <summary>Typical distance in meters between the camera and the edited cubes.</summary>
    const float Reach = 10;

    CellCursor? cursor;

    /// <summary>
    /// The pointer's position at the last use in the current stroke, and a point in the world that was there. Null before the stroke, and
    /// while the pointer is over the UI.
    /// </summary>
    (Vector2 Pointer, Vector3 Point)? strokeAt;

    double usedAt;

    public sealed override bool CursorVisible
    {
        set => cursor?.Active = value;
    }

    /// <summary>Distance in pixels between the points where a stroke uses the tool. Fast movements would leave gaps otherwise.</summary>
    protected virtual float StrokeStep => 16;

    protected virtual Material CursorMaterial => TemplatePool.Instance.CellCursorMaterial;

    protected sealed override void Enter(CubeModelingStateMachine machine)
    {
        cursor = new(CursorMaterial);
        strokeAt = null;
        EndStroke();
    }

    protected sealed override void Execute(CubeModelingStateMachine machine)
    {
        bool isHeld = QBInputWrapper.GetBooleanControl(PavuroControls.PointerSelect);
        if (QBInputWrapper.GetBooleanControlDown(PavuroControls.PointerSelect))
        {
            strokeAt = null;
            EndStroke();
        }
        if (!isHeld || strokeAt is null || Time.NowExact - usedAt >= UseInterval)
            ContinueStroke(machine, isHeld);
        if (!isHeld)
            EndStroke();
        ShowCell(machine, FindCell(machine));
    }

    protected override void Exit(CubeModelingStateMachine machine)
    {
        cursor?.Remove();
        cursor = null;
    }

    /// <summary>Edits the selected cube. Called repeatedly while the button is held.</summary>
    /// <param name="pointer">The position of the selected cube on the screen.</param>
    protected abstract void Use(CubeModelingStateMachine machine, Vector2 pointer);

    protected virtual void EndStroke()
    {
    }

    /// <summary>The cell to mark, or null.</summary>
    protected virtual IntVector? FindCell(CubeModelingStateMachine machine) => machine.SelectedCube?.ILocalPos;

    void ContinueStroke(CubeModelingStateMachine machine, bool isHeld)
    {
        // The movement before the release still counts. At low frame rates, it is a large part of the stroke.
        if (isHeld || strokeAt is not null && QBInputWrapper.GetBooleanControlUp(PavuroControls.PointerSelect))
        {
            // If the builder is flying, the cubes under this path are others than those that the pointer has passed.
            if (strokeAt is var (before, point) && IsSeenAt(before, point))
                FollowPointer(machine, before);
            UseAt(machine, Input.PointerPosition);
        }
        usedAt = Time.NowExact;
        strokeAt = isHeld && !Interface.IsPointerOver ? (Input.PointerPosition, EditModeObjectPicker.PointerRay.At(Reach)) : null;
    }

    static bool IsSeenAt(Vector2 pixel, Vector3 point)
    {
        var seen = MainCameraManager.Instance.MainCamera.WorldToScreen(point);
        return seen.Z > 0 && Vector2.Distance(new(seen.X, seen.Y), pixel) < MaxShift;
    }

    void FollowPointer(CubeModelingStateMachine machine, Vector2 at)
    {
        foreach (var next in Input.PointerPath)
            GoTo(next);
        // The pointer may have moved in an earlier frame, since the last use.
        GoTo(Input.PointerPosition);

        void GoTo(Vector2 next)
        {
            for (float way = Vector2.Distance(at, next); way >= StrokeStep; way -= StrokeStep)
            {
                at += (next - at) * (StrokeStep / way);
                UseAt(machine, at);
            }
        }
    }

    void UseAt(CubeModelingStateMachine machine, Vector2 pointer)
    {
        machine.SelectedCube = machine.DoPicking(pointer);
        Use(machine, pointer);
    }

    void ShowCell(CubeModelingStateMachine machine, IntVector? cell)
    {
        cursor!.Active = cell is not null;
        if (cell is not { } place)
            return;
        var pick = machine.SelectedCube!;
        cursor.SetCursor(place, machine.TargetCubeModel!.SceneObject, pick.Cube);
        LaserCommands.UpdatePosition(pick.Point);
    }
}
