/*
 * Adds the notice of a new inventory item to the news, together with a delegate that posts an
 * example of it for category 1, slot 0. The button's click goes to the OpenInventoryNotification
 * that is given to the card.
 */
using Pavuro.Client.Inventory;
using Pavuro.Model;

namespace Pavuro.Content;

/// <summary>What tells builders of new things.</summary>
static class InventoryNotices
{
    internal static void AddTo(NoticePlaces notices) =>
        notices.News.Add(OpenInventory(), show => show.Post(NotificationType.OpenInventory, (NotificationKey.Category, 1), (NotificationKey.Slot, 0)));

    static Row OpenInventory()
    {
        var open = Buttons.Accent("Show").Calls<OpenInventoryNotification>(notice => notice.NotificationClicked());
        open.MinWidth = 0;
        return Notice.Card("OpenInventory", new OpenInventoryNotification { Type = NotificationType.OpenInventory }, Pieces.Icon("inventory"), new Label("Text") { Text = "New in your inventory", Look = TextLook.Caption, Color = Look.Text }, open);
    }
}
