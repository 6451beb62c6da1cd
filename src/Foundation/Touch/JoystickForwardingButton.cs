namespace Pavuro.Foundation;

/// <summary>
/// An invisible area that activates a joystick once a finger has moved far enough. Taps don't, and other fingers have no effect meanwhile.
/// </summary>
public sealed class JoystickForwardingButton : JoystickBase
{
    int? fingerId;
    Vector2 startPosition;
    bool isDragging;

    public required JoystickBase JoystickBase { get; set; }

    /// <summary>In canvas units. With 0, the joystick is activated immediately.</summary>
    public float DeadZoneBase { get; set; } = 10;

    float DeadZone => DeadZoneBase * ResolutionManager.PixelsToPhysicalDistance.X;

    public override void OnPointerDown(PointerEvent e)
    {
        if (fingerId is not null)
            return;
        (fingerId, startPosition) = (e.Id, e.Position);
        if (DeadZone < 1e-4f)
            JoystickBase.OnPointerDown(e);
    }

    public override void OnDrag(PointerEvent e)
    {
        // Another finger was lifted, or the controls were hidden meanwhile.
        if (fingerId is null)
            OnPointerDown(e);
        if (e.Id != fingerId)
            return;
        if (isDragging || DeadZone < 1e-4f)
        {
            JoystickBase.OnDrag(e);
        }
        else if (Vector2.Distance(e.Position, startPosition) >= DeadZone)
        {
            isDragging = true;
            JoystickBase.OnPointerDown(e);
        }
    }

    public override void OnPointerUp(PointerEvent e)
    {
        if (e.Id != fingerId)
            return;
        JoystickBase.OnPointerUp(e);
        (fingerId, isDragging) = (null, false);
    }

    protected override void OnDisable() => (fingerId, isDragging) = (null, false);
}
