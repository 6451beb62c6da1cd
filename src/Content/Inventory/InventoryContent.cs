/*
 * Plugs the inventory into the program: a notice of new things and the purchase sound for the
 * screens in general, the inventory and shop for edit mode, and the samples. The parts for
 * building are delegated to InventoryScreens and BuildersWindows.
 */
using Pavuro.Client.Inventory;
using Pavuro.Model;

namespace Pavuro.Content;

sealed class InventoryContent : ModuleContent
{
    internal override void FillScreens(ModeScreens screens)
    {
        // The row is the notice itself; the delegate posts one with example values, category 1 and
        // slot 0.
        screens.Notices.News.Add(NewThing(),
            show => show.Post(NotificationType.OpenInventory, (NotificationKey.Category, 1), (NotificationKey.Slot, 0)));
        var ring = new AudioSource { Clip = Assets.Sound("interface/purchase"), PlaysOnStart = false };
        // The source is added to the screens as well as handed to the manager, which only refers
        // to it.
        screens.Add(ring);
        screens.Add(new PurchaseSoundManager { PurchaseSound = ring });
    }

    internal override void FillBuilding(EditModeScreens screens) => InventoryScreens.AddTo(screens);

    internal override IEnumerable<Sample> Samples => BuildersWindows.Samples;

    static Row NewThing()
    {
        var open = Buttons.Accent("Show").Calls<OpenInventoryNotification>(notice => notice.NotificationClicked());
        open.MinWidth = 0;
        return Notice.Card("OpenInventory", new OpenInventoryNotification { Type = NotificationType.OpenInventory },
            Pieces.Icon("inventory"), new Label("Text") { Text = "New in your inventory", Look = TextLook.Caption, Color = Look.Text },
            open);
    }
}
