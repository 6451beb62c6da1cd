namespace Pavuro.Foundation;

/// <summary>
/// A joystick that writes two axes of the virtual input. Its center is where the finger was pressed, and its knob follows the finger.
/// </summary>
public abstract class KnobJoystick : JoystickBase
{
    protected VirtualAxis horizontal = null!, vertical = null!;

    /// <summary>The joystick's center in pixels, where the finger was pressed.</summary>
    protected Vector3 startPos;

    public string HorizontalAxisName { get; set; } = "Horizontal";

    public string VerticalAxisName { get; set; } = "Vertical";

    /// <summary>The knob's maximum distance from the center, in canvas units.</summary>
    public int BaseMovementRangeX { get; set; } = 40;

    public int BaseMovementRangeY { get; set; } = 40;

    /// <summary>Whether a finger is on the joystick.</summary>
    protected bool IsDragged { get; private set; }

    /// <summary>The ranges in pixels. Both depend on the screen's width, so that a round joystick stays round.</summary>
    protected Vector2 MovementRange => new Vector2(BaseMovementRangeX, BaseMovementRangeY) * ResolutionManager.PixelsToPhysicalDistance.X;

    public override void OnPointerDown(PointerEvent e)
    {
        IsDragged = true;
        startPos = new(e.Position, 0);
        Transform.Position = startPos;
    }

    public override void OnDrag(PointerEvent e)
    {
        if (IsDragged)
            UpdateVirtualAxes(new(e.Position, 0));
    }

    public override void OnPointerUp(PointerEvent e) => Reset();

    /// <summary>Moves the knob as close to the finger as allowed, and writes the axes.</summary>
    protected abstract void UpdateVirtualAxes(Vector3 position);

    protected override void OnCreate() => (horizontal, vertical) = (new(HorizontalAxisName), new(VerticalAxisName));

    protected override void OnEnable()
    {
        VirtualInput.Register(horizontal);
        VirtualInput.Register(vertical);
    }

    protected override void OnDisable()
    {
        Reset();
        VirtualInput.Unregister(horizontal);
        VirtualInput.Unregister(vertical);
    }

    void Reset()
    {
        if (!IsDragged)
            return;
        IsDragged = false;
        UpdateVirtualAxes(startPos);
    }
}
