using Pavuro.Client.Session;

namespace Pavuro.Client.Inventory;

/// <summary>Requests for everything that players can buy.</summary>
public static class PurchaseRequests
{
    extension(QBNetworkGame.OperationRequests requests)
    {
        public void PurchaseProduct(QBProductType type, Product product) => requests.Send(new PurchaseProduct(type, product));

        public void UnlockMaterial(int materialId) => requests.PurchaseProduct(QBProductType.MaterialUnlock, new(Material: materialId));

        public void UnlockClientShopInventoryItem(int itemId)
        {
            Log.Info($"Purchase item with id: {itemId}");
            requests.PurchaseProduct(QBProductType.Item, new(Item: itemId));
        }

        public void PurchaseAvatar(int avatarId) => requests.PurchaseProduct(QBProductType.Avatar, new(Avatar: avatarId));

        public void PurchaseAvatarAccessory(int assetId) => requests.PurchaseProduct(QBProductType.Accessory, new(Accessory: assetId));

        public void PurchaseAvatarAccessoryBundle(int bundleId) =>
            requests.PurchaseProduct(QBProductType.AccessoryBundle, new(Number: bundleId));

        public void PurchaseSwitchTheme(int themeId, DataDictionary settings) =>
            requests.PurchaseProduct(QBProductType.Theme, new(Number: themeId, Settings: settings));

        public void PurchaseTier(GamePassTier tier) => requests.PurchaseProduct(QBProductType.GamePassTier, new(Choice: (int)tier));

        public void PurchaseGameBooster(string name) => requests.PurchaseProduct(QBProductType.GameBooster, new(Choice: name));

        public void RequestUpdateGoldResponse() => requests.Send(new UpdateGold());
    }
}
