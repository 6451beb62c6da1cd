namespace Pavuro.Foundation;

/// <summary>An invisible area that activates a joystick once a finger has moved far enough. Taps don't.</summary>
public sealed class JoystickForwardingButton : JoystickBase
{
    Vector2 startPosition;
    bool isDragging;

    public required JoystickBase JoystickBase { get; set; }

    /// <summary>In canvas units. With 0, the joystick is activated immediately.</summary>
    public float DeadZoneBase { get; set; } = 10;

    float DeadZone => DeadZoneBase * ResolutionManager.PixelsToPhysicalDistance.X;

    public override void OnPointerDown(PointerEvent e)
    {
        if (DeadZone < 1e-4f)
            JoystickBase.OnPointerDown(e);
        else
            startPosition = e.Position;
    }

    public override void OnDrag(PointerEvent e)
    {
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
        JoystickBase.OnPointerUp(e);
        isDragging = false;
    }

    protected override void OnDisable() => isDragging = false;
}
