namespace Pavuro.Client.Inventory;

/// <summary>Lets the player drag a thing out of its slot, into another or somewhere else that takes it.</summary>
public sealed class InventoryItemDragHandler : Component, IBeginDrag, IDrag, IEndDrag
{
    /// <summary>From the pointer to the thing, which stays where it was taken hold of.</summary>
    Vector3 offset;

    /// <summary>There is one at a time; null while nothing is dragged.</summary>
    public static InventoryItemDragHandler? Dragged => SessionState.Find<InventoryItemDragHandler>().OrNone();

    /// <summary>Where it lies, counted over all pages.</summary>
    public int SlotIndex { get; set; }

    /// <summary>Of the object.</summary>
    public required CanvasGroup Group { get; set; }

    public void OnBeginDrag(PointerEvent e)
    {
        Object.Parent?.Get<InventorySlot>()?.Release(Object);
        offset = Transform.Position - new Vector3(e.PressPosition, 0);
        // As large as in its slot, and over all the others, but still in their window.
        (Rect.Anchor, Rect.Size) = (Anchor.Centre, Rect.Size);
        Object.SetParent(Object.GetAbove<InventoryController>()!.Object);
        Object.SiblingIndex = int.MaxValue;
        // What lies below gets the drop.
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
