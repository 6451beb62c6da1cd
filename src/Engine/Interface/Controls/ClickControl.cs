namespace Pavuro.Engine;

/// <summary>A control that acts when it's clicked with the left button, or pressed with a key.</summary>
public abstract class ClickControl : Control, IPointerClick
{
    public void OnPointerClick(PointerEvent e)
    {
        if (e.Button == PointerButton.Left && IsInteractable)
            Act();
    }

    internal abstract void Act();
}
