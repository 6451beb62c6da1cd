/*
 * Sends requests for the player's items, for the marketplace and for purchases. Inventory and
 * marketplace requests each have their own operation code, while everything bought goes through
 * PurchaseProduct, which sends one code with a product type and a nested table. The methods return
 * nothing, so none of them tells the caller whether a purchase succeeded.
 */
namespace Pavuro.Client.Session;

public sealed partial class QBNetworkGame
{
    // The inventory, the shop and the marketplace.
    public sealed partial class OperationRequests
    {
        /// <summary>Keeps a copy of an object, with what is in it, among the player's items.</summary>
        public void AddWorldObjectToInventory(int id) => Send(QBOperationCodes.AddWorldObjectToInventory, new() { { Param.Object, id } });

        public void RemoveItemFromInventory(int itemId) => Send(QBOperationCodes.RemoveItemFromInventory, new() { { Param.Item, itemId } });

        /// <param name="slots">The place of each item.</param>
        public void UpdateInventorySlots(IReadOnlyDictionary<int, int> slots)
        {
            // Copied into a table with boxed values, keyed by item and not by slot: item 12 in
            // slot 0 and item 15 in slot 3 become 12 → 0 and 15 → 3. The source's keys are unique,
            // so Add can't meet a duplicate.
            var table = new OrderedDictionary<int, object>(slots.Count);
            foreach (var (item, slot) in slots)
                table.Add(item, slot);
            Send(QBOperationCodes.UpdateInventorySlots, new() { { Param.Slots, table } });
        }

        public void RequestMarketPlaceItem(int itemId)
        {
            Log.Info("QBOperationCodes.GetMarketPlaceItem");
            Send(QBOperationCodes.GetMarketPlaceItem, new() { { Param.Item, itemId } });
        }

        public void RequestAddItemToMarketPlace(int itemId, string name, string description) =>
            Send(QBOperationCodes.AddItemToMarketPlace, new() { { Param.Item, itemId }, { Param.ItemName, name }, { Param.Description, description } });

        public void RequestRemoveItemFromMarketPlace(int itemId) => Send(QBOperationCodes.RemoveItemFromMarketPlace, new() { { Param.Item, itemId } });

        /// <summary>
        /// The keys inside data depend on the type, so a new kind of product needs its own type and
        /// a matching table.
        /// </summary>
        public void PurchaseProduct(QBProductType type, ParameterTable data) =>
            Send(QBOperationCodes.PurchaseProduct, new() { { Param.ProductType, type }, { Param.Product, data } });

        public void UnlockMaterial(int materialId) => PurchaseProduct(QBProductType.MaterialUnlock, new() { { Param.Material, materialId } });

        public void UnlockClientShopInventoryItem(int itemId)
        {
            Log.Info($"Purchase item with id: {itemId}");
            PurchaseProduct(QBProductType.Item, new() { { 9, itemId } });
        }

        public void PurchaseAvatar(int avatarId) => PurchaseProduct(QBProductType.Avatar, new() { { Param.Avatar, avatarId } });

        public void PurchaseAvatarAccessory(int assetId) => PurchaseProduct(QBProductType.Accessory, new() { { Param.StreamedAsset, assetId } });

        public void PurchaseAvatarAccessoryBundle(int bundleId) => PurchaseProduct(QBProductType.AccessoryBundle, new() { { Param.Id, bundleId } });

        public void PurchaseSwitchTheme(int themeId, DataDictionary settings) =>
            PurchaseProduct(QBProductType.Theme, new() { { Param.Id, themeId }, { Param.MetaData, settings } });

        /// <summary>
        /// The cast puts a plain int into the table, whereas SetTier puts in the enum value itself.
        /// </summary>
        public void PurchaseTier(GamePassTier tier) => PurchaseProduct(QBProductType.GamePassTier, new() { { Param.Payload, (int)tier } });

        /// <summary>
        /// Param.Payload holds a name here but a number in PurchaseTier; the product type tells
        /// them apart.
        /// </summary>
        public void PurchaseGameBooster(string name) => PurchaseProduct(QBProductType.GameBooster, new() { { Param.Payload, name } });

        /// <summary>
        /// Despite its name, this sends a request without parameters and handles no response.
        /// </summary>
        public void RequestUpdateGoldResponse() => Send(QBOperationCodes.UpdateGold);
    }
}
