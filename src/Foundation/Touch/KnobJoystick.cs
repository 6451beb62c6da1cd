namespace Pavuro.Foundation;

/// <summary>A stick whose knob follows the finger from where that came down, and which feeds two axes of the virtual input.</summary>
public abstract class KnobJoystick : JoystickBase
{
    protected VirtualAxis horizontal = null!, vertical = null!;

    /// <summary>Where the finger came down: the stick's middle, in pixels.</summary>
    protected Vector3 startPos;

    public string HorizontalAxisName { get; set; } = "Horizontal";

    public string VerticalAxisName { get; set; } = "Vertical";

    /// <summary>Half of the knob's way, in units of the canvas.</summary>
    public int BaseMovementRangeX { get; set; } = 40;

    public int BaseMovementRangeY { get; set; } = 40;

    /// <summary>A finger is on the stick.</summary>
    protected bool IsDragged { get; private set; }

    /// <summary>The ranges in pixels. Both go by the screen's width, so that a round stick stays round.</summary>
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

    /// <summary>Moves the knob as near to the finger as it may go, and writes the axes.</summary>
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
