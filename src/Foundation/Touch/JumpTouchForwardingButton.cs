/*
 * Lets one press on the jump button turn into looking around. The press only stores its position;
 * the first drag beyond the dead zone hands the finger to the TouchPadAbsolute, which then reads
 * its movement by itself.
 */
namespace Pavuro.Foundation;

/// <summary>Attached to the jump button: a finger that moves away from where it was pressed also looks around.</summary>
public sealed class JumpTouchForwardingButton : Component, IPointerDown, IDrag, IPointerUp
{
    const float DeadZoneBase = 10;

    Vector2 startPos;
    bool touchPadEnabled;

    public required TouchPadAbsolute TouchPadAbsolute { get; set; }

    public bool HorizontalEnabled { get; set; } = true;

    public bool VerticalEnabled { get; set; } = true;

    public void OnPointerDown(PointerEvent e) => startPos = e.Position;

    public void OnDrag(PointerEvent e)
    {
        // With 2 pixels per canvas unit, the finger has to move more than 20 pixels.
        if (touchPadEnabled || Vector2.Distance(e.Position, startPos) <= DeadZoneBase * ResolutionManager.PixelsToPhysicalDistance.X)
            return;
        TouchPadAbsolute.AxisState = (HorizontalEnabled ? TouchPadAbsolute.State.Horizontal : 0)
            | (VerticalEnabled ? TouchPadAbsolute.State.Vertical : 0);
        // The pad starts from the present position, so the way through the dead zone doesn't turn
        // the view.
        TouchPadAbsolute.OnPointerDown(e);
        touchPadEnabled = true;
    }

    public void OnPointerUp(PointerEvent e)
    {
        TouchPadAbsolute.OnPointerUp(e);
        touchPadEnabled = false;
    }

    protected override void OnDisable() => touchPadEnabled = false;
}
