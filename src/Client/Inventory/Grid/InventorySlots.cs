namespace Pavuro.Client.Inventory;

/// <summary>The slots of a page. Sits on their parent.</summary>
public sealed class InventorySlots : Component, ISceneObjectDroppedInSlot
{
    readonly List<InventorySlot> slots = [];

    /// <summary>The template of the window names it.</summary>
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
            slot.Item.OrNone()?.Destroy();
    }

    /// <param name="page">From 1 on.</param>
    public void UpdateAbsoluteSlotValues(int page)
    {
        for (int i = 0; i < slots.Count; i++)
            slots[i].AbsoluteSlot = (page - 1) * slots.Count + i;
    }

    /// <summary>Null for a slot of another page.</summary>
    public InventorySlot? GetSlotBasedOnAbsolute(int slot) => slots.Find(other => other.AbsoluteSlot == slot);

    public void SlotChanged(SceneObject item, int toSlotIndex)
    {
        var place = item.Get<InventoryItemDragHandler>()!;
        int from = place.SlotIndex;
        if (FindAbove<ISlotChanged>()?.SlotChanged(from, toSlotIndex) != true)
            return;
        var target = GetSlotBasedOnAbsolute(toSlotIndex)!;
        if (target.Item.OrNone() is { } displaced)
        {
            displaced.Get<InventoryItemDragHandler>()?.SlotIndex = from;
            // What came from another page leaves its own place there.
            if (GetSlotBasedOnAbsolute(from).OrNone() is { } source)
                source.Set(displaced);
            else
                displaced.Destroy();
        }
        place.SlotIndex = toSlotIndex;
        target.Set(item);
    }
}

/// <summary>Found above slots: something was dropped into one.</summary>
public interface ISceneObjectDroppedInSlot
{
    /// <param name="toSlotIndex">Counted over all pages.</param>
    void SlotChanged(SceneObject item, int toSlotIndex);
}

/// <summary>
/// Found above the slots of a page: asked before something moves from one to another. The slots are counted over all pages.
/// </summary>
public interface ISlotChanged
{
    /// <returns>False when it has to stay.</returns>
    bool SlotChanged(int fromSlotIndex, int toSlotIndex);
}
