/*
 * Hands a pressed finger to the TouchPadAbsolute at once, without a dead zone; the pad then
 * follows it by itself, so drags aren't needed here.
 */
namespace Pavuro.Foundation;

/// <summary>An unseen area where a finger looks around.</summary>
public sealed class TouchForwardingButton : Component, IPointerDown, IPointerUp
{
    public TouchPadAbsolute TouchPadAbsolute { get; set; } = null!;

    public bool HorizontalEnabled { get; set; } = true;

    public bool VerticalEnabled { get; set; } = true;

    public void OnPointerDown(PointerEvent e)
    {
        // Set at each press, because the pad returns to both axes when it lets go.
        TouchPadAbsolute.AxisState = (HorizontalEnabled ? TouchPadAbsolute.State.Horizontal : 0) | (VerticalEnabled ? TouchPadAbsolute.State.Vertical : 0);
        TouchPadAbsolute.OnPointerDown(e);
    }

    public void OnPointerUp(PointerEvent e) => TouchPadAbsolute.OnPointerUp(e);
}
