namespace Pavuro.Foundation;

/// <summary>Holds a button of the virtual input down while a finger is on its object: "Jump", "Fire" and the like.</summary>
public sealed class TouchButton : Component, IPointerDown, IPointerUp
{
    public string ButtonName { get; set; } = "";

    public void OnPointerDown(PointerEvent e) => VirtualInput.SetButton(ButtonName, true);

    public void OnPointerUp(PointerEvent e) => VirtualInput.SetButton(ButtonName, false);

    protected override void OnDisable() => VirtualInput.SetButton(ButtonName, false);
}
