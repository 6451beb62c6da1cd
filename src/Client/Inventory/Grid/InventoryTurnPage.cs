using Pavuro.Client.UI;

namespace Pavuro.Client.Inventory;

/// <summary>A button that turns pages. Also reacts when the player drags an item over it.</summary>
public sealed class InventoryTurnPage : Component, IPointerEnter
{
    /// <summary>-1 for back, 1 for forward. Set by the template.</summary>
    public int Direction { get; set; } = 1;

    public void Turn() => FindAbove<IPagedTurned>()?.PageTurned(Direction);

    public void OnPointerEnter(PointerEvent e)
    {
        if (DragHandler.Dragging || InventoryItemDragHandler.Dragged != null)
            Turn();
    }
}
