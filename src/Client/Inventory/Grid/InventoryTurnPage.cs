using Pavuro.Client.UI;

namespace Pavuro.Client.Inventory;

/// <summary>A button that turns pages, also for who comes near it with something in his hand.</summary>
public sealed class InventoryTurnPage : Component, IPointerEnter
{
    /// <summary>-1 back, 1 on. The template says it.</summary>
    public int Direction { get; set; } = 1;

    public void Turn() => FindAbove<IPagedTurned>()?.PageTurned(Direction);

    public void OnPointerEnter(PointerEvent e)
    {
        if (DragHandler.Dragging || InventoryItemDragHandler.Dragged != null)
            Turn();
    }
}
