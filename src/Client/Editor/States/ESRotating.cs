/*
 * Turns sideways pointer motion into whole rotation steps about a pivot chosen when the state
 * begins. Enter takes ownership of the selection and stores the pivot for each object. Execute
 * collects motion and calls Turn once per full step, until the button is released or an object is
 * gone, then pops the state. Exit snaps the objects to the grid and releases ownership; if
 * ownership was refused, the target list is empty and nothing is snapped.
 */
using Pavuro.Client.Avatars;
using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Editor;

/// <summary>Rotates the selected objects in steps while the button is held and the pointer moves sideways.</summary>
public sealed class ESRotating : ESStateBase
{
    /// <summary>Key in the machine's data: the step in degrees.</summary>
    public const string Step = "rotationDegreesStep";

    const float DefaultStep = 15;

    /// <summary>The selected objects. The pivot is in the object's own space, because other builders may move its group.</summary>
    readonly List<(int Id, Vector3 Pivot)> targets = [];
    float step, pixels;

    static LaserCommandsManager Laser => QBGameControllerBase.GameEventManager.AvatarCommandsBuildMode.LaserCommands;

    protected override void Enter(EditorStateMachine machine)
    {
        targets.Clear();
        (step, pixels) = (machine.Data.GetValueOrDefault(Step) as float? ?? DefaultStep, 0);
        if (!machine.NetworkSelector.RequestOwnership(machine.Selection.SelectedIDs))
        {
            machine.PopState();
            return;
        }
        var pivot = machine.SingleSelectedWO?.WorldPivot
            ?? machine.Selection.SelectedWOs.Select(wo => wo.Transform).GetVisibleCenter();
        targets.AddRange(machine.Selection.SelectedWOs.Select(wo => (wo.Id, wo.Transform.ToLocal(pivot))));
        Laser.ChangeState(LaserPointerState.Transforming);
        Laser.SetLaserActiveState(true);
    }

    protected override void Execute(EditorStateMachine machine)
    {
        // The count check is needed because TrueForAll is true for an empty list, and the first
        // target is read below. One missing object ends the rotation for all.
        bool areThere = targets.Count > 0 && targets.TrueForAll(static target => Registry.Contains(target.Id));
        if (areThere && QBInputWrapper.IsDragging(PavuroControls.PointerSelect))
        {
            // One pixel is one degree.
            pixels += QBInputWrapper.GetAxisRawWithoutSensitivity("Mouse X") / Input.UnitsPerPixel;
            // With a step of 15, 37 pixels to the right give two turns with direction -1, and the
            // remaining 7 count towards the next turn.
            for (; MathF.Abs(pixels) >= step; pixels -= MathF.CopySign(step, pixels))
                Turn(-MathF.Sign(pixels));
        }
        if (areThere)
            Laser.UpdatePosition(Registry.GetWorldObjectClient(targets[0].Id)!.Transform.ToWorld(targets[0].Pivot));
        if (areThere && QBInputWrapper.GetBooleanControl(PavuroControls.PointerSelect))
            return;
        // Shows the gizmo again, for another rotation or movement.
        machine.Data[ESSelection.ShowHandles] = true;
        machine.PopState();
    }

    protected override void Exit(EditorStateMachine machine)
    {
        // Positions are snapped only at the end: the pivot is stored relative to the object, so
        // snapping between turns would shift it. This must precede the release, as only held
        // objects are moved.
        foreach (var (id, _) in targets)
            if (machine.NetworkSelector.Holds(id) && Registry.GetWorldObjectClient(id) is { } wo)
                wo.SyncPos = wo.GetClosestGridPoint(ESTranslate.GridSize, wo.WorldPosition);
        targets.Clear();
        machine.NetworkSelector.RequestReleaseOwnership();
        Laser.ChangeState(LaserPointerState.Idle);
        Laser.SetLaserActiveState(false);
    }

    /// <param name="direction">1 or -1.</param>
    void Turn(int direction)
    {
        foreach (var (id, center) in targets)
        {
            var wo = Registry.GetWorldObjectClient(id)!;
            var pivot = wo.Transform.ToWorld(center);
            if (targets.Count == 1)
                TurnAlone(wo, pivot, direction);
            else
                wo.RotateAround(pivot, Vector3.UnitY, direction * step);
            wo.SyncRot = wo.WorldRotation;
        }
    }

    /// <summary>Rotates a single object to a multiple of the step.</summary>
    void TurnAlone(QBWorldObjectClient wo, Vector3 pivot, int direction)
    {
        var angles = wo.WorldEulerAngles;
        wo.WorldEulerAngles = new(MathF.Round(angles.X), MathF.Round(angles.Y), MathF.Round(angles.Z));
        // X wins if allowed, Z is used only without Y, and Y is also the fallback if no flag is
        // set.
        var axis = wo.HasInteractionFlag(InteractionFlags.CanRotateX) ? Vector3.UnitX
            : !wo.HasInteractionFlag(InteractionFlags.CanRotateY) && wo.HasInteractionFlag(InteractionFlags.CanRotateZ) ? Vector3.UnitZ
            : Vector3.UnitY;
        // Subtracting the remainder brings an object from between two steps onto one. About Y,
        // with step 15 and direction 1, 52 degrees leaves 7, so it turns by 8 to 60.
        wo.RotateAround(pivot, axis, direction * step - MathF.Round(MathF.Round(angles.Y) % step));
    }
}
