/*
 * Fills copies of the inventory and shop windows with the longest item names, and shows an offer
 * with the longest text, so that layouts can be judged at their tightest. Inventory and Shop take
 * their templates from InventoryScreens and leave the filling to Fill, passing a delegate that
 * writes a name into their kind of item.
 */
using Pavuro.Client.Inventory;
using Pavuro.Client.UI;
using Pavuro.Foundation;
using Pavuro.Model;

namespace Pavuro.Content;

/// <summary>Samples of the windows of edit mode, full of items. They need no world.</summary>
static class BuildersWindows
{
    internal static IEnumerable<Sample> Samples =>
    [
        new("Inventory", static show => show.Open(Inventory())), new("Shop", static show => show.Open(Shop())),
        new("Something on sale", Offer, UIPushOption.Blocking, static offer =>
        {
            // Length is measured on the texts that TM._ returns, explanation and inspiration
            // together. There has to be at least one description, or there is no longest one to
            // show.
            var longest = ObjectDescriptions.All.Values.MaxBy(thing => TM._(thing.Explanation).Length + TM._(thing.Inspiration).Length)!;
            offer.Get<PurchaseWindow>()!.Offer(new(TM._(longest.Name), $"{TM._(longest.Explanation)}\n\n{TM._(longest.Inspiration)}",
                () => 1500, () => { }));
        }),
    ];

    static SceneObject Inventory()
    {
        var inventory = InventoryScreens.Inventory();
        return Fill(inventory.WindowTemplate, inventory.SlotsPerPage, inventory.ItemTemplate.Object,
            (item, text) => item.Get<PlayerInventoryPreviewItem>()!.Name.Value = text);
    }

    static SceneObject Shop()
    {
        var shop = InventoryScreens.Shop();
        return Fill(shop.WindowTemplate, shop.SlotsPerPage, shop.ItemTemplate.Object, (item, text) =>
        {
            // The price is a made-up 1500, the same for all items.
            var offer = item.Get<EditModeClientShopItem>()!;
            (offer.Name.Value, offer.Price.Value) = (text, Digits.AmountOf(1500));
        });
    }

    static SceneObject Offer() => InventoryScreens.Shop().ItemTemplate.PopupTemplate.Object;

    static SceneObject Fill(InventoryController template, int slots, SceneObject itemTemplate, Action<SceneObject, string> name)
    {
        // Works on a copy, so the template stays empty. Initialize, tabs and Open come before the
        // items, which need slots to go into.
        var window = template.Object.Copy().Get<InventoryController>()!;
        window.Initialize(slots);
        foreach (var (category, title) in ItemCategories.Titles)
            window.AddTab((int)category, TM._(title));
        // Opens the first category with three pages' worth of slots: 20 per page make 60. Titles
        // must not be empty, or First throws.
        window.Open((int)ItemCategories.Titles.First().Key, new("", slots) { SlotCount = 3 * slots });
        // The longest names, which are the hardest to fit in.
        string[] names =
            [.. ObjectDescriptions.All.Values.Select(thing => TM._(thing.Name)).OrderByDescending(text => text.Length).Take(slots)];
        // Stops at the names there are, so with fewer descriptions than slots the rest of the page
        // stays empty.
        for (int i = 0; i < names.Length; i++)
        {
            var item = itemTemplate.Copy();
            window.AddObject(item, i);
            name(item, names[i]);
        }
        return window.Object;
    }
}
