using Pavuro.Client.UI;

namespace Pavuro.Client.Inventory;

/// <summary>A place for one thing, which can be dragged here from another.</summary>
public sealed class InventorySlot : Component, IDrop
{
    /// <summary>Counted over all pages.</summary>
    public int AbsoluteSlot { get; internal set; }

    /// <summary>Null while it is empty.</summary>
    public SceneObject? Item { get; private set; }

    /// <summary>Lights it up. The template names it.</summary>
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
        if (Interface.Selected.OrNone() is { } dropped && dropped.Get<InventoryItemDragHandler>() is not null)
            FindAbove<ISceneObjectDroppedInSlot>()?.SlotChanged(dropped, AbsoluteSlot);
    }

    internal void Release(SceneObject item)
    {
        if (ReferenceEquals(Item, item))
            Item = null;
    }
}
