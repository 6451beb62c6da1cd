using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.Inventory;

/// <summary>The shop window for builders.</summary>
public sealed class EditModeClientShopController
    : CategoryWindow, IPurchaseClientShopItem, IOpenClientShop, IHighLightClientShopItem, IOpenClientShopTab, IOpenClientShopPage
{
    public required EditModeClientShopItem ItemTemplate { get; set; }

    public EditModeRepositoryController? RepositoryController { get; set; }

    protected override IEnumerable<InventoryCategoryType> Categories =>
        ItemCategories.Titles.Keys.Where(category => category != InventoryCategoryType.CubeModels);

    static ClientShopRepository Repository => QBGameControllerBase.EditModeUI!.ClientShopRepository!;

    /// <summary>Closes the shop after the purchase, so that the builder sees where the new item is.</summary>
    public void PurchaseItem(ShopItem item, PurchaseWindow window) => RepositoryController!.PurchaseClientShopItem(item, window, Close);

    public void HighlightAtCategoryWithSlot(UIPushOption options, int categoryId, int slotPosition) =>
        OpenAndHighlight(options, categoryId, slotPosition);

    protected override int CountSlots(InventoryCategoryType category) => Repository.CategoryItemCount(category);

    protected override int LastSlot(InventoryCategoryType category) => CountSlots(category) - 1;

    protected override void AddItems(TabState page, Action<SceneObject, int> add)
    {
        foreach (var item in Repository.GetItemsInCategory(Selected))
        {
            if (!page.SlotIndexIsInRange(item.SlotPosition))
                continue;
            var shown = ItemTemplate.Object.Copy().Get<EditModeClientShopItem>()!;
            add(shown.Object, item.SlotPosition);
            shown.Initialize(item);
        }
    }
}

// These interfaces are implemented above all edit mode screens.

public interface IPurchaseClientShopItem
{
    void PurchaseItem(ShopItem item, PurchaseWindow window);
}

public interface IOpenClientShop
{
    void Activate(UIPushOption options);
}

/// <summary>Opens the shop at an item and highlights it.</summary>
public interface IHighLightClientShopItem
{
    void HighlightAtCategoryWithSlot(UIPushOption options, int categoryId, int slotPosition);
}

/// <summary>Opens the shop at the first page of a category.</summary>
public interface IOpenClientShopTab
{
    void OpenTab(UIPushOption options, int categoryId);
}

/// <summary>Opens the shop at an item.</summary>
public interface IOpenClientShopPage
{
    void OpenPage(UIPushOption options, int categoryId, int slotPosition);
}
