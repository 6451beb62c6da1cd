using Pavuro.Client.UI;

namespace Pavuro.Client.Inventory;

/// <summary>Invites a builder to look at something that lies in his inventory.</summary>
public sealed class OpenInventoryNotification : Notification
{
    NotificationLifetime lifeTime = NotificationLifetime.High;
    int category, slot;

    public override NotificationLifetime Lifetime => lifeTime;

    public override void Initialize(ParameterTable data)
    {
        base.Initialize(data);
        lifeTime = data.Get<NotificationLifetime>(NotificationKey.Lifetime);
        (category, slot) = (data.Get<int>(NotificationKey.Category), data.Get<int>(NotificationKey.Slot));
    }

    public void NotificationClicked()
    {
        FindAbove<IPlayerInventory>()?.ActivateAtCategoryWithSlot(UIPushOption.Blocking, category, slot);
        Close();
    }
}
