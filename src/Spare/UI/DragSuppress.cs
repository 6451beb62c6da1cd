/*
 * Raises each pointer event again from the parent object upwards. A flag set from press to release
 * makes Update suppress all input in every frame, so suppression starts before the drag itself
 * does.
 */
namespace Pavuro.Spare;

/// <summary>Passes presses and drags to a handler above, and suppresses other input during a drag.</summary>
public sealed class DragSuppress : Component, IPointerDown, IPointerUp, IBeginDrag, IDrag, IEndDrag
{
    bool isDragging;

    public void OnPointerDown(PointerEvent e)
    {
        Interface.Raise<IPointerDown>(Object.Parent, e);
        isDragging = true;
    }

    public void OnPointerUp(PointerEvent e)
    {
        Interface.Raise<IPointerUp>(Object.Parent, e);
        isDragging = false;
        Interface.Selected = null;
    }

    public void OnBeginDrag(PointerEvent e) => Interface.Raise<IBeginDrag>(Object.Parent, e);

    public void OnDrag(PointerEvent e) => Interface.Raise<IDrag>(Object.Parent, e);

    public void OnEndDrag(PointerEvent e) => Interface.Raise<IEndDrag>(Object.Parent, e);

    protected override void Update()
    {
        if (isDragging)
            QBInputWrapper.SuppressAllInput();
    }

    /// <summary>
    /// A release may not arrive while disabled; a flag left set would suppress input again after
    /// enabling.
    /// </summary>
    protected override void OnDisable() => isDragging = false;
}
