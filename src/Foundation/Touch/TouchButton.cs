namespace Pavuro.Foundation;

/// <summary>Holds a button of the virtual input, such as "Jump" or "Fire", while a finger is on its object.</summary>
public sealed class TouchButton : Component, IPointerDown, IPointerUp
{
    public string ButtonName { get; set; } = "";

    public void OnPointerDown(PointerEvent e) => VirtualInput.SetButton(ButtonName, true);

    public void OnPointerUp(PointerEvent e) => VirtualInput.SetButton(ButtonName, false);

    protected override void OnDisable() => VirtualInput.SetButton(ButtonName, false);
}

/// <summary>An invisible area in which a finger looks around.</summary>
public sealed class TouchForwardingButton : Component, IPointerDown, IPointerUp
{
    public required TouchPadAbsolute TouchPadAbsolute { get; set; }

    public bool HorizontalEnabled { get; set; } = true;

    public bool VerticalEnabled { get; set; } = true;

    public void OnPointerDown(PointerEvent e)
    {
        TouchPadAbsolute.AxisState = (HorizontalEnabled ? TouchPadAbsolute.State.Horizontal : 0)
            | (VerticalEnabled ? TouchPadAbsolute.State.Vertical : 0);
        TouchPadAbsolute.OnPointerDown(e);
    }

    public void OnPointerUp(PointerEvent e) => TouchPadAbsolute.OnPointerUp(e);
}
