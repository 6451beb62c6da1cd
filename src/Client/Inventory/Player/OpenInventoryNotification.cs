using Pavuro.Client.UI;

namespace Pavuro.Client.Inventory;

/// <summary>A notification about a new item, which opens the inventory at its slot.</summary>
public sealed class OpenInventoryNotification : TimedNotification
{
    int category, slot;

    public override void Initialize(ParameterTable data)
    {
        base.Initialize(data);
        (category, slot) = (data.Get<int>(NotificationKey.Category), data.Get<int>(NotificationKey.Slot));
    }

    public void NotificationClicked()
    {
        FindAbove<IPlayerInventory>()?.ActivateAtCategoryWithSlot(UIPushOption.Blocking, category, slot);
        Close();
    }
}
