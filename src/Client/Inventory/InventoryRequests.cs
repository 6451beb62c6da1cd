using Pavuro.Client.Session;

namespace Pavuro.Client.Inventory;

/// <summary>What the client asks of the game server about the inventory and the marketplace.</summary>
public static class InventoryRequests
{
    extension(QBNetworkGame.OperationRequests requests)
    {
        /// <summary>Keeps a copy of an object, with what is in it, among the player's items.</summary>
        public void AddWorldObjectToInventory(int id) => requests.Send(new AddWorldObjectToInventory(id));

        public void RemoveItemFromInventory(int itemId) => requests.Send(new RemoveItemFromInventory(itemId));

        /// <param name="slots">The place of each item.</param>
        public void UpdateInventorySlots(IReadOnlyDictionary<int, int> slots) => requests.Send(new UpdateInventorySlots(new(slots)));

        public void RequestMarketPlaceItem(int itemId)
        {
            Log.Info("QBOperationCodes.GetMarketPlaceItem");
            requests.Send(new GetMarketPlaceItem(itemId));
        }

        public void RequestAddItemToMarketPlace(int itemId, string name, string description) =>
            requests.Send(new AddItemToMarketPlace(itemId, name, description));

        public void RequestRemoveItemFromMarketPlace(int itemId) => requests.Send(new RemoveItemFromMarketPlace(itemId));
    }
}
