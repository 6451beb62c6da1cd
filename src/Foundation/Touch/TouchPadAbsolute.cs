/*
 * Turns the movement of one finger, or of the mouse, into two virtual axes. Others start and end
 * it through OnPointerDown and OnPointerUp; in between, Update looks up the finger each frame and
 * writes how far it has moved since the last one.
 */
namespace Pavuro.Foundation;

/// <summary>Converts a finger's movement to looking around. It follows the same finger until that is lifted.</summary>
public sealed class TouchPadAbsolute : Component
{
    /// <summary>The axes that are written.</summary>
    [Flags]
    public enum State
    {
        None = 0,
        Horizontal = 1,
        Vertical = 2,
    }

    const State Both = State.Horizontal | State.Vertical;

    VirtualAxis horizontal = null!, vertical = null!;
    Vector2 previousInputPosition;
    int fingerId;
    bool dragging;

    public string HorizontalAxisName { get; set; } = "Mouse X";

    public string VerticalAxisName { get; set; } = "Mouse Y";

    public State AxisState { get; set; } = Both;

    public void OnPointerDown(PointerEvent e)
    {
        // A second finger is ignored until the first is let go.
        if (dragging)
            return;
        dragging = true;
        fingerId = e.Id;
        previousInputPosition = e.Position;
    }

    public void OnPointerUp(PointerEvent e)
    {
        if (dragging && e.Id == fingerId)
            LetGo();
    }

    protected override void OnCreate() => (horizontal, vertical) = (new(HorizontalAxisName), new(VerticalAxisName));

    protected override void OnEnable()
    {
        VirtualInput.Register(horizontal);
        VirtualInput.Register(vertical);
    }

    protected override void OnDisable()
    {
        LetGo();
        VirtualInput.Unregister(horizontal);
        VirtualInput.Unregister(vertical);
    }

    protected override void Update()
    {
        if (!dragging)
            return;
        // The finger can vanish without OnPointerUp, which would otherwise leave the pad dragging.
        if (FindFinger() is not { } position)
        {
            LetGo();
            return;
        }
        // In canvas units: with 2 pixels per unit, 30 pixels to the right give 15.
        var way = (position - previousInputPosition) * ResolutionManager.PhysicalDistanceToPixels;
        previousInputPosition = position;
        if (AxisState.HasFlag(State.Horizontal))
            horizontal.Value = way.X;
        if (AxisState.HasFlag(State.Vertical))
            vertical.Value = -way.Y;
    }

    void LetGo()
    {
        dragging = false;
        AxisState = Both;
        // Update writes nothing without a finger, so the last movement has to be cleared here.
        horizontal.Value = vertical.Value = 0;
    }

    Vector2? FindFinger()
    {
        // Negative ids stand for the mouse, which counts only while its left button is held.
        if (fingerId < 0)
            return Input.IsHeld(Key.MouseLeft) ? Input.PointerPosition : null;
        foreach (var touch in Input.Touches)
            if (touch.Id == fingerId)
                return touch.Position;
        return null;
    }
}
