using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.Inventory;

/// <summary>The window in which builders buy things for their worlds.</summary>
public sealed class EditModeClientShopController : CategoryWindow, IOpenClientShop
{
    /// <summary>The template names it.</summary>
    public EditModeClientShopItem? ItemTemplate { get; set; }

    protected override IEnumerable<InventoryCategoryType> Categories => ItemCategories.Titles.Keys.Where(category => category != InventoryCategoryType.CubeModels);

    static ClientShopRepository Repository => QBGameControllerBase.EditModeUI!.ClientShopRepository!;

    /// <summary>It lies in the inventory from now on.</summary>
    public void OnBought(ShopItem item)
    {
        Repository.RemoveItem(item);
        QBGameControllerBase.EditModeUI!.PlayerInventoryRepository!.AddPurchasedItem(item);
        UpdateContent();
    }

    protected override int CountSlots(InventoryCategoryType category) => Repository.GetItemsInCategory(category).Count;

    protected override void AddItems(TabState page, Action<SceneObject, int> add)
    {
        foreach (var item in Repository.GetItemsInCategory(Selected))
        {
            if (!page.IsOnPage(item.SlotPosition))
                continue;
            var shown = ItemTemplate!.Object.Copy().Get<EditModeClientShopItem>()!;
            add(shown.Object, item.SlotPosition);
            shown.Initialize(item);
        }
    }
}

/// <summary>Found above everything in edit mode: opens the shop, and hears what was bought there.</summary>
public interface IOpenClientShop
{
    void Activate(UIPushOption options);

    void ActivateAtCategoryWithSlot(UIPushOption options, int categoryId, int slotPosition);

    void OpenTab(UIPushOption options, int categoryId);

    void OnBought(ShopItem item);
}
