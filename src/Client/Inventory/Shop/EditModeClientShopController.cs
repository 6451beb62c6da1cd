using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.Inventory;

/// <summary>The window in which builders buy things for their worlds.</summary>
public sealed class EditModeClientShopController
    : CategoryWindow, IPurchaseClientShopItem, IOpenClientShop, IHighLightClientShopItem, IOpenClientShopTab, IOpenClientShopPage
{
    public required EditModeClientShopItem ItemTemplate { get; set; }

    public EditModeRepositoryController? RepositoryController { get; set; }

    protected override IEnumerable<InventoryCategoryType> Categories =>
        ItemCategories.Titles.Keys.Where(category => category != InventoryCategoryType.CubeModels);

    static ClientShopRepository Repository => QBGameControllerBase.EditModeUI!.ClientShopRepository!;

    /// <summary>The shop closes when it is bought: the builder learns where it lies now.</summary>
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

// All of them are found above everything in edit mode.

public interface IPurchaseClientShopItem
{
    void PurchaseItem(ShopItem item, PurchaseWindow window);
}

public interface IOpenClientShop
{
    void Activate(UIPushOption options);
}

/// <summary>Opens the shop where an item lies, which lights up.</summary>
public interface IHighLightClientShopItem
{
    void HighlightAtCategoryWithSlot(UIPushOption options, int categoryId, int slotPosition);
}

/// <summary>Opens the shop at the first page of a category.</summary>
public interface IOpenClientShopTab
{
    void OpenTab(UIPushOption options, int categoryId);
}

/// <summary>Opens the shop where an item lies.</summary>
public interface IOpenClientShopPage
{
    void OpenPage(UIPushOption options, int categoryId, int slotPosition);
}
