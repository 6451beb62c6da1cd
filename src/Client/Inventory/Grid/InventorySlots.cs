namespace Pavuro.Client.Inventory;

/// <summary>The slots of a page. Attached to their parent.</summary>
public sealed class InventorySlots : Component, ISceneObjectDroppedInSlot
{
    readonly List<InventorySlot> slots = [];

    /// <summary>Set by the template of the window.</summary>
    public required InventorySlot SlotTemplate { get; set; }

    public int SlotCountPerPage => slots.Count;

    public IReadOnlyList<InventorySlot> GetSlots() => slots;

    public void Initialize(int slotCountPerPage)
    {
        for (int i = 0; i < slotCountPerPage; i++)
            slots.Add(SlotTemplate.Object.Copy(Object).Get<InventorySlot>()!);
    }

    public void Clear()
    {
        foreach (var slot in slots)
            slot.Item.OrNull()?.Destroy();
    }

    /// <param name="page">The first page is 1.</param>
    public void UpdateAbsoluteSlotValues(int page)
    {
        for (int i = 0; i < slots.Count; i++)
            slots[i].AbsoluteSlot = (page - 1) * slots.Count + i;
    }

    /// <summary>Null if the slot is on another page.</summary>
    public InventorySlot? GetSlotBasedOnAbsolute(int slot) => slots.Find(other => other.AbsoluteSlot == slot);

    public void SlotChanged(SceneObject item, int toSlotIndex)
    {
        var place = item.Get<InventoryItemDragHandler>()!;
        int from = place.SlotIndex;
        if (FindAbove<ISlotChanged>()?.SlotChanged(from, toSlotIndex) != true)
            return;
        var target = GetSlotBasedOnAbsolute(toSlotIndex)!;
        if (target.Item.OrNull() is { } displaced)
        {
            displaced.Get<InventoryItemDragHandler>()?.SlotIndex = from;
            // The item was dragged from another page, so the displaced one moves there.
            if (GetSlotBasedOnAbsolute(from).OrNull() is { } source)
                source.Set(displaced);
            else
                displaced.Destroy();
        }
        place.SlotIndex = toSlotIndex;
        target.Set(item);
    }
}

/// <summary>Implemented above slots: handles dropped items.</summary>
public interface ISceneObjectDroppedInSlot
{
    /// <param name="toSlotIndex">Counted over all pages.</param>
    void SlotChanged(SceneObject item, int toSlotIndex);
}

/// <summary>
/// Implemented above the slots of a page: called before an item is moved to another slot. Slots are counted over all pages.
/// </summary>
public interface ISlotChanged
{
    /// <returns>False if the item can't be moved.</returns>
    bool SlotChanged(int fromSlotIndex, int toSlotIndex);
}
