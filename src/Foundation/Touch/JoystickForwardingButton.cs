namespace Pavuro.Foundation;

/// <summary>
/// An invisible area that activates a joystick once a finger has moved far enough. Taps don't, and other fingers have no effect meanwhile.
/// </summary>
public sealed class JoystickForwardingButton : JoystickBase
{
    PointerEvent? finger;

    /// <summary>Where the finger was pressed, and later the joystick's center.</summary>
    Vector2 startPosition;

    bool isDragging;

    public required JoystickBase JoystickBase { get; set; }

    /// <summary>In canvas units. With 0, the joystick is activated immediately.</summary>
    public float DeadZoneBase { get; set; } = 10;

    float DeadZone => DeadZoneBase * ResolutionManager.PixelsToPhysicalDistance.X;

    /// <summary>The finger continues in the same direction with another joystick, which replaces this one.</summary>
    public void PassTo(JoystickForwardingButton next)
    {
        if (finger is null)
            return;
        finger.Pressed = finger.Dragged = next.Object;
        if (!isDragging)
            return;
        (next.finger, next.startPosition, next.isDragging) = (finger, startPosition, true);
        next.JoystickBase.OnPointerDown(new() { Id = finger.Id, Position = startPosition });
        next.JoystickBase.OnDrag(finger);
    }

    public override void OnPointerDown(PointerEvent e)
    {
        if (finger is not null)
            return;
        (finger, startPosition) = (e, e.Position);
        if (DeadZone < 1e-4f)
            JoystickBase.OnPointerDown(e);
    }

    public override void OnDrag(PointerEvent e)
    {
        // Another finger was lifted, or the controls were hidden meanwhile.
        if (finger is null)
            OnPointerDown(e);
        if (e.Id != finger?.Id)
            return;
        if (isDragging || DeadZone < 1e-4f)
        {
            JoystickBase.OnDrag(e);
        }
        else if (Vector2.Distance(e.Position, startPosition) >= DeadZone)
        {
            (isDragging, startPosition) = (true, e.Position);
            JoystickBase.OnPointerDown(e);
        }
    }

    public override void OnPointerUp(PointerEvent e)
    {
        if (e.Id != finger?.Id)
            return;
        JoystickBase.OnPointerUp(e);
        (finger, isDragging) = (null, false);
    }

    protected override void OnDisable() => (finger, isDragging) = (null, false);
}
