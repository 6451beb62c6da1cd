using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.Inventory;

/// <summary>The items known in this session, and events for responses to requests.</summary>
public static class InventoryAccess
{
    sealed class PerSession
    {
        public ItemCategories? ItemCategories;
        public PlayerInventoryRepository? PlayerInventoryRepository;
        public ClientShopRepository? ClientShopRepository;
        public Listeners<Action<int, IDictionary<byte, object?>?>> PurchaseProductResponseHandler;
        public Listeners<Action<string>> OnAddWorldObjectToInventoryCallbackDev;
        public Listeners<EventHandler<ReceivedItemFromQueryEventArgs>> ReceivedItemFromQuery;
    }

    extension(QBNetworkGame game)
    {
        public PlayerRepository PlayerRepository => game.Get<PlayerRepository>();

        public ShopRepository ShopRepository => game.Get<ShopRepository>();

        /// <summary>Null before the server has sent them.</summary>
        public ref ItemCategories? ItemCategories => ref game.Get<PerSession>().ItemCategories;

        /// <summary>Responses to purchases: the return code and the server's additional data, if any.</summary>
        public ref Listeners<Action<int, IDictionary<byte, object?>?>> PurchaseProductResponseHandler =>
            ref game.Get<PerSession>().PurchaseProductResponseHandler;

        /// <summary>For developers: the result of adding an object to the inventory.</summary>
        public ref Listeners<Action<string>> OnAddWorldObjectToInventoryCallbackDev =>
            ref game.Get<PerSession>().OnAddWorldObjectToInventoryCallbackDev;

        /// <summary>The content of an item, for previews and comparisons.</summary>
        public ref Listeners<EventHandler<ReceivedItemFromQueryEventArgs>> ReceivedItemFromQuery =>
            ref game.Get<PerSession>().ReceivedItemFromQuery;
    }

    extension(IEditModeUI screens)
    {
        // Null before the server has sent them.

        /// <summary>The builder's items.</summary>
        public ref PlayerInventoryRepository? PlayerInventoryRepository =>
            ref QBGameControllerBase.Game.Get<PerSession>().PlayerInventoryRepository;

        /// <summary>The items that the builder can buy.</summary>
        public ref ClientShopRepository? ClientShopRepository => ref QBGameControllerBase.Game.Get<PerSession>().ClientShopRepository;
    }
}
