using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Editor;

/// <summary>
/// Keys that move and turn what is selected, as the builder sees it. A press is one step of the grid, a held key goes on.
/// </summary>
sealed class ObjectKeys(EditorStateMachine machine)
{
    /// <summary>Until a held key goes on; between two of its steps, shorter on a fine grid; until others may take the things.</summary>
    const float FirstPause = 0.35f, Pause = 0.1f, ShortestPause = 0.03f, RestSeconds = 1;

    static readonly (PavuroControls Control, Vector3 Way)[] moves =
    [
        (PavuroControls.MoveObjectForward, Vector3.UnitZ), (PavuroControls.MoveObjectBackwards, -Vector3.UnitZ),
        (PavuroControls.MoveObjectLeft, -Vector3.UnitX), (PavuroControls.MoveObjectRight, Vector3.UnitX),
        (PavuroControls.MoveObjectUp, Vector3.UnitY), (PavuroControls.MoveObjectDown, -Vector3.UnitY),
    ];

    static readonly (PavuroControls Control, int Direction)[] turns =
        [(PavuroControls.TurnObjectLeft, -1), (PavuroControls.TurnObjectRight, 1)];

    /// <summary>Where the things belong, should the server not let go of them.</summary>
    readonly Dictionary<int, (Vector3 Position, Quaternion Rotation)> starts = [];

    /// <summary>About which they turn, until they are moved.</summary>
    Vector3? pivot;
    float untilNext, pause, rested;

    /// <summary>A key has gone down since something was selected: before that, it flew.</summary>
    bool isPressed;

    static float TurnStep => ESRotating.DefaultStep;

    /// <summary>Once a frame while something may be selected.</summary>
    public void Update()
    {
        if (starts.Count > 0 && !machine.Selection.SelectedIDs.SetEquals(starts.Keys))
            LetGo();
        // In its menu, too: the builder doesn't fly away from it.
        if (machine.Selection.SelectedIDs.Count > 0)
            QBInputWrapper.TakeKeysFor(PavuroControls.MoveObjectForward, PavuroControls.TurnObjectRight);
        if (machine.Selection.SelectedIDs.Count == 0 || QBInputWrapper.IsInGameInputSuppressed || QBInputWrapper.IsShortcutKeysSuppressed)
        {
            LetGo();
            return;
        }
        untilNext -= Time.RealDelta;
        rested += Time.RealDelta;
        pause = 0;
        foreach (var (control, way) in moves)
            if (IsDue(control, MathF.Max(ShortestPause, Pause * ESTranslate.GridSize))
                && Take(way.Y == 0 ? InteractionFlags.NotTranslatbleXZ : InteractionFlags.NotTranslatbleY))
                Move(way);
        foreach (var (control, direction) in turns)
            if (IsDue(control, Pause) && machine.Selection.SelectedWOs.All(CanTurn) && Take(InteractionFlags.None))
                ESRotating.Turn([.. machine.Selection.SelectedWOs], pivot ??= ESRotating.PivotOf(machine), TurnStep, direction);
        if (pause > 0)
            untilNext = pause;
        if (rested > 0)
            isPressed = false;
        if (rested > RestSeconds)
            LetGo();
    }

    /// <summary>The things stay where they are, and others may take them.</summary>
    public void LetGo()
    {
        if (starts.Count == 0)
            return;
        foreach (var (id, start) in starts)
        {
            if (QBGameControllerBase.WOCM.GetWorldObjectClient(id) is not { } wo)
                continue;
            if (!machine.NetworkSelector.Holds(id))
                (wo.SyncPos, wo.SyncRot) = start;
            else if (pivot is not null)
                wo.SyncPos = wo.GetClosestGridPoint(ESTranslate.GridSize, wo.WorldPosition);
        }
        starts.Clear();
        pivot = null;
        machine.NetworkSelector.RequestReleaseOwnership();
    }

    static bool CanTurn(QBWorldObjectClient wo) =>
        (wo.InteractionFlags & (InteractionFlags.CanRotateX | InteractionFlags.CanRotateY | InteractionFlags.CanRotateZ)) != 0;

    /// <param name="nextPause">Until it goes on.</param>
    bool IsDue(PavuroControls control, float nextPause)
    {
        if (!QBInputWrapper.GetBooleanControl(control))
            return false;
        rested = 0;
        if (QBInputWrapper.GetBooleanControlDown(control))
            (isPressed, pause) = (true, FirstPause);
        else if (isPressed && untilNext <= 0)
            pause = MathF.Max(pause, nextPause);
        else
            return false;
        return true;
    }

    /// <summary>False when one of them can't be moved so, or somebody else has it.</summary>
    bool Take(InteractionFlags hindrance)
    {
        QBWorldObjectClient[] things = [.. machine.Selection.SelectedWOs];
        if (Array.Exists(things,
            wo => wo.HasInteractionFlag(InteractionFlags.NotUserTransformable)
                || hindrance != InteractionFlags.None && wo.HasInteractionFlag(hindrance)))
            return false;
        if (starts.Count > 0)
            return true;
        if (!machine.NetworkSelector.RequestOwnership(machine.Selection.SelectedIDs))
            return false;
        foreach (var wo in things)
            starts.Add(wo.Id, (wo.WorldPosition, wo.WorldRotation));
        return true;
    }

    /// <summary>All go the way of the first: to the next point of the grid, which is turned as the thing is.</summary>
    void Move(Vector3 direction)
    {
        pivot = null;
        var first = machine.Selection.SelectedWOs.First();
        float gridSize = ESTranslate.GridSize;
        var ahead = FindAxis(first, Vector3.Transform(Vector3.UnitZ,
            Rotations.AngleAxis(Cameras.MainCameraManager.Instance.Transform.Angles.Y, Vector3.UnitY)));
        var way = direction.Z * ahead + direction.X * Vector3.Cross(Vector3.UnitY, ahead) + direction.Y * Vector3.UnitY;
        var step = first.GetClosestGridPoint(gridSize, first.WorldPosition + way * gridSize) - first.WorldPosition;
        foreach (var wo in machine.Selection.SelectedWOs)
            wo.SyncPos = wo.WorldPosition + step;
        AudioEventHandler.AddTranslateSoundData(0, true, first.WorldPosition);
    }

    /// <summary>The thing's level axis that points most nearly there.</summary>
    static Vector3 FindAxis(QBWorldObjectClient wo, Vector3 direction)
    {
        const float Slope = 0.01f;
        Vector3[] axes = [Vector3.UnitX, -Vector3.UnitX, Vector3.UnitY, -Vector3.UnitY, Vector3.UnitZ, -Vector3.UnitZ];
        return axes.Select(axis => Vector3.Transform(axis, wo.WorldRotation)).Where(axis => MathF.Abs(axis.Y) < Slope)
            .OrderByDescending(axis => Vector3.Dot(axis, direction)).FirstOrDefault(direction);
    }
}
