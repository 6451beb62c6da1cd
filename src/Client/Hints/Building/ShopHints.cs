using Pavuro.Client.GameModes;
using Pavuro.Client.Inventory;
using Pavuro.Client.Onboarding;
using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.Hints;

/// <summary>When the player opens the inventory for the first time, shows and highlights the best weapon. Part of the window.</summary>
public sealed class FirstTimeActivatableBazookaPopup : FirstTimeActivatableElementBase
{
    static readonly Dictionary<QBWorldObjectDocumentationType, int> priorityDictionary = new()
    {
        [QBWorldObjectDocumentationType.Bazooka] = 10000, [QBWorldObjectDocumentationType.Centergun] = 500,
        [QBWorldObjectDocumentationType.DoubleSixShooter] = 300, [QBWorldObjectDocumentationType.ImpulseGun] = 200,
        [QBWorldObjectDocumentationType.Shotgun] = 100,
    };

    protected override void OnShow()
    {
        var weapons = QBGameControllerBase.EditModeUI!.PlayerInventoryRepository!.GetItemsInCategory(InventoryCategoryType.Pickups);
        var best = weapons.OrderBy(static weapon => weapon.SlotPosition).MaxBy(PriorityOf);
        if (best is not null && PriorityOf(best) > 0)
            FindAbove<IPlayerInventory>()?.ActivateAtCategoryWithSlot(UIPushOption.Blocking, best.ItemCategoryID, best.SlotPosition);
        else
            FindAbove<IPlayerInventory>()?.OpenTab(UIPushOption.Blocking, (int)InventoryCategoryType.Pickups);
        Complete();
    }

    static int PriorityOf(InventoryItem item) =>
        priorityDictionary.FirstOrDefault(kind => ObjectDescriptions.Of(kind.Key)?.Name == item.Name).Value;
}

/// <summary>
/// When the player opens the shop for the first time, shows the category with the most content for play. Part of the window.
/// </summary>
public sealed class FirstTimeActivatableClientShopInventoryGotoCategory : FirstTimeActivatableElementBase
{
    protected override void OnShow()
    {
        FindAbove<IOpenClientShopTab>()?.OpenTab(UIPushOption.Blocking, (int)InventoryCategoryType.Blueprints);
        Complete();
    }
}

/// <summary>Finds advanced objects in the shop, which are introduced after the basics.</summary>
public static class ShopKind
{
    /// <summary>Null if it isn't for sale.</summary>
    internal static ShopItem? Find(WorldObjectType type, InventoryCategoryType? preferred = null)
    {
        if (QBGameControllerBase.EditModeUI?.ClientShopRepository is not { } shop)
            return null;
        var categories = ItemCategories.Titles.Keys.Where(static category => category != InventoryCategoryType.CubeModels)
            .OrderByDescending(category => category == preferred);
        foreach (var category in categories)
            if (shop.GetItemByWorldObjectTypeInCategory(category, type, out var item))
                return item;
        return null;
    }

    internal static bool HasTeams => QBGameControllerBase.Game.TeamManager.GetTeamList().Count > 1;
}

/// <summary>Announces a new object in the shop, if it is for sale.</summary>
public abstract class FirstTimeActivatableShopMessage(WorldObjectType type) : FirstTimeActivatableButtonPointer
{
    /// <summary>Cached, because the search takes a while.</summary>
    bool? itemAvailable;

    public override bool CanShow => base.CanShow && IsItemInShop(type);

    /// <summary>Only searches once.</summary>
    public bool IsItemInShop(WorldObjectType type) => itemAvailable ??= ShopKind.Find(type) is not null;
}

/// <summary>Part of the shop's window. Shows and highlights the given object there.</summary>
public abstract class FirstTimeActivatableShopHighlight(WorldObjectType type, InventoryCategoryType category)
    : FirstTimeActivatableElementBase
{
    bool? itemAvailable;

    public InventoryCategoryType ItemCategory { get; set; } = category;

    public override bool CanShow =>
        FirstTimeEventManager.HasFirstTimeEventOccured(PrerequisiteEvent) && base.CanShow && IsItemInShop(type);

    /// <inheritdoc cref="FirstTimeActivatableShopMessage.IsItemInShop"/>
    public bool IsItemInShop(WorldObjectType type) => itemAvailable ??= ShopKind.Find(type) is not null;

    protected override void OnShow()
    {
        if (ShopKind.Find(type, ItemCategory) is { } item)
            FindAbove<IHighLightClientShopItem>()?.HighlightAtCategoryWithSlot(UIPushOption.Blocking, item.ItemCategoryID,
                item.SlotPosition);
        Complete();
    }
}

public sealed class FirstTimeActivatableSpawnRoleMessage() : FirstTimeActivatableShopMessage(WorldObjectType.AvatarSpawnRoleCreator);

public sealed class FirstTimeActivatableSpawnRolesInventoryHighlight()
    : FirstTimeActivatableShopHighlight(WorldObjectType.AvatarSpawnRoleCreator, InventoryCategoryType.Blueprints);

public sealed class FirstTimeActivatableTriggerAreaMessage() : FirstTimeActivatableShopMessage(WorldObjectType.TriggerCube);

public sealed class FirstTimeActivatableTriggerAreaInventoryHighlight()
    : FirstTimeActivatableShopHighlight(WorldObjectType.TriggerCube, InventoryCategoryType.AdvancedLogic);

public sealed class FirstTimeActivatableTeamNameMessage() : FirstTimeActivatableShopMessage(WorldObjectType.TeamEditor)
{
    public override bool CanShow => ShopKind.HasTeams && base.CanShow;
}

public sealed class FirstTimeActivatableTeamNamePopup()
    : FirstTimeActivatableShopHighlight(WorldObjectType.TeamEditor, InventoryCategoryType.Logic)
{
    public override bool CanShow => ShopKind.HasTeams && base.CanShow;
}
