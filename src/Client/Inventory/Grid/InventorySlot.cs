using Pavuro.Client.UI;

namespace Pavuro.Client.Inventory;

/// <summary>A slot for one item. Items can be dragged here from other slots.</summary>
public sealed class InventorySlot : Component, IDrop
{
    /// <summary>The slot's index, counted over all pages.</summary>
    public int AbsoluteSlot { get; internal set; }

    /// <summary>Null if the slot is empty.</summary>
    public SceneObject? Item { get; private set; }

    /// <summary>Highlights the slot. Set by the template.</summary>
    public NotificationFade? Fade { get; set; }

    public void Set(SceneObject item)
    {
        Item = item;
        item.SetParent(Object, keepWorldPose: false);
        item.Transform.LocalPosition = default;
    }

    public void Highlight()
    {
        Fade!.Enabled = true;
        Fade.Activate();
    }

    public void OnDrop(PointerEvent e)
    {
        if (Interface.Selected.OrNull() is { } dropped && dropped.Get<InventoryItemDragHandler>() is not null)
            FindAbove<ISceneObjectDroppedInSlot>()?.SlotChanged(dropped, AbsoluteSlot);
    }

    internal void Release(SceneObject item)
    {
        if (ReferenceEquals(Item, item))
            Item = null;
    }
}
