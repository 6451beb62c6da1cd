namespace Pavuro.Foundation;

/// <summary>Follows one finger. Others on the way to a stick pass the finger's events on to it.</summary>
public abstract class JoystickBase : Component, IPointerDown, IDrag, IPointerUp
{
    public abstract void OnPointerDown(PointerEvent e);

    public abstract void OnDrag(PointerEvent e);

    public abstract void OnPointerUp(PointerEvent e);
}
