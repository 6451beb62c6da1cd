using Pavuro.Client.Session;

namespace Pavuro.Client.Inventory;

/// <summary>Requests to the game server about the inventory and the marketplace.</summary>
public static class InventoryRequests
{
    extension(QBNetworkGame.OperationRequests requests)
    {
        /// <summary>Adds a copy of an object, with everything in it, to the player's inventory.</summary>
        public void AddWorldObjectToInventory(int id, Action<Answer>? onAnswer = null) =>
            requests.Ask(new AddWorldObjectToInventory(id), onAnswer);

        public void RemoveItemFromInventory(int itemId) => requests.Send(new RemoveItemFromInventory(itemId));

        /// <param name="slots">Maps the id of each item to its slot.</param>
        public void UpdateInventorySlots(IReadOnlyDictionary<int, int> slots) => requests.Send(new UpdateInventorySlots(new(slots)));

        public void RequestMarketPlaceItem(int itemId)
        {
            Log.Info("QBOperationCodes.GetMarketPlaceItem");
            requests.Send(new GetMarketPlaceItem(itemId));
        }

        public void RequestAddItemToMarketPlace(int itemId, string name, string description, Action<Answer>? onAnswer = null) =>
            requests.Ask(new AddItemToMarketPlace(itemId, name, description), onAnswer);

        public void RequestRemoveItemFromMarketPlace(int itemId, Action<Answer>? onAnswer = null) =>
            requests.Ask(new RemoveItemFromMarketPlace(itemId), onAnswer);
    }
}
