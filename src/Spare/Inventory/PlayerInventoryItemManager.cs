/*
 * Shows one item in a window with tabs, where each tab has a page template. Initialize stores the
 * item, adds the tabs that apply to it and opens the first. TabSelected then replaces the current
 * page with a new copy of the chosen template and hands it the item. Tab numbers are indexes into
 * templates, so buttons and templates must be added together and in the same order.
 */
using Pavuro.Client.Inventory;
using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Spare;

/// <summary>A window with all actions for an item, one per tab.</summary>
public sealed class PlayerInventoryItemManager : Component, ITabSelected
{
    readonly List<ManageItemPage> templates = [];
    InventoryItem item = null!;
    ManageItemPage? currentManageItemPage;

    public required TabMenuBase TabMenu { get; set; }

    public required SceneObject PageContentRoot { get; set; }

    public required ItemInfoTab InfoTabTemplate { get; set; }

    public required InventoryItemPreviewSell ItemSellTabTemplate { get; set; }

    public required ItemInventoryDeleteTab ItemRemovalTemplate { get; set; }

    public void Initialize(InventoryItem item)
    {
        this.item = item;
        AddTab(TM._("Info"), InfoTabTemplate);
        // Selling and removing are offered only for the player's own work. Other items have just
        // the info tab.
        if (QBGameControllerBase.EditModeUI!.PlayerInventoryRepository!.IsOwnWork(item))
        {
            AddTab(TM._("Sell"), ItemSellTabTemplate);
            AddTab(TM._("Remove"), ItemRemovalTemplate);
        }
        // Comes last because it reads the first template and the stored item.
        TabSelected(0);
    }

    public void TabSelected(int tab)
    {
        // There is no page yet on the first call.
        if (currentManageItemPage.OrNull() is { } page)
            page.Object.Destroy();
        TabMenu.SelectTab(tab, currentPage: 1, pageCount: 1);
        // Pages are copied anew on each selection, so a page's state is lost when the player
        // changes tabs.
        currentManageItemPage = templates[tab].Object.Copy(PageContentRoot).Get<ManageItemPage>()!;
        currentManageItemPage.Initialize(item);
    }

    void AddTab(string name, ManageItemPage template)
    {
        // The count before adding is the index that the template is about to get.
        TabMenu.AddTabMenuButton(templates.Count, name);
        templates.Add(template);
    }
}

public sealed class ItemInfoTab : ManageItemPage
{
    public required Text ItemName { get; set; }

    public required Text Description { get; set; }

    public override void Initialize(InventoryItem item)
    {
        base.Initialize(item);
        (ItemName.Value, Description.Value) = (item.ShownName, item.ShownDescription);
    }
}

/// <summary>Deletes the item.</summary>
public sealed class ItemInventoryDeleteTab : ManageItemPage
{
    public required Text ItemName { get; set; }

    public override void Initialize(InventoryItem item)
    {
        base.Initialize(item);
        ItemName.Value = item.ShownName;
    }

    public void OnRemoveFromInventory() => InventoryItemCubeModelHandler.AskToRemove(this, Item);
}
