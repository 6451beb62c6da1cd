namespace Pavuro.Client.Inventory;

/// <summary>Lets players drag an item from its slot to another slot or drop target.</summary>
public sealed class InventoryItemDragHandler : Component, IBeginDrag, IDrag, IEndDrag
{
    /// <summary>The offset from the pointer to the item.</summary>
    Vector3 offset;

    /// <summary>Null while nothing is being dragged.</summary>
    public static InventoryItemDragHandler? Dragged => SessionState.Find<InventoryItemDragHandler>().OrNull();

    /// <summary>The item's slot, counted over all pages.</summary>
    public int SlotIndex { get; set; }

    /// <summary>The canvas group of this object.</summary>
    public required CanvasGroup Group { get; set; }

    public void OnBeginDrag(PointerEvent e)
    {
        Object.Parent?.Get<InventorySlot>()?.Release(Object);
        offset = Transform.Position - new Vector3(e.PressPosition, 0);
        // Keeps its size, and is drawn above all other items in the window.
        (Rect.Anchor, Rect.Size) = (Anchor.Center, Rect.Size);
        Object.SetParent(Object.GetAbove<InventoryController>()!.Object);
        Object.SiblingIndex = int.MaxValue;
        // The drop target is below the item.
        Group.BlocksPointer = false;
        Interface.Selected = Object;
        SessionState.Set(this);
    }

    public void OnDrag(PointerEvent e) => Transform.Position = new Vector3(e.Position, 0) + offset;

    public void OnEndDrag(PointerEvent e)
    {
        Group.BlocksPointer = true;
        SessionState.Set<InventoryItemDragHandler?>(null);
        if (Object.Parent?.Get<InventorySlot>() is not null)
        {
            Rect.Anchor = Anchor.Fill;
            return;
        }
        FindAbove<IPlayerInventory>()?.DragFailed();
        Object.Destroy();
    }

    protected override void Update()
    {
        if (ReferenceEquals(SessionState.Find<InventoryItemDragHandler>(), this))
            QBInputWrapper.SuppressAllInput();
    }

    protected override void OnDisable()
    {
        if (ReferenceEquals(SessionState.Find<InventoryItemDragHandler>(), this))
            SessionState.Set<InventoryItemDragHandler?>(null);
    }
}
