using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.Inventory;

/// <summary>What the session knows of items, and who wants to know what became of a request.</summary>
public static class InventoryAccess
{
    sealed class Kept
    {
        public ItemCategories? ItemCategories;
        public PlayerInventoryRepository? PlayerInventoryRepository;
        public ClientShopRepository? ClientShopRepository;
        public Listeners<Action<int, IDictionary<byte, object?>?>> PurchaseProductResponseHandler;
        public Listeners<Action<bool>> OnItemAddedToWorld;
        public Listeners<Action<Answer>> OnMarketPlaceActionComplete;
        public Listeners<Action<string>> OnAddWorldObjectToInventoryCallbackDev;
        public Listeners<EventHandler<ReceivedItemFromQueryEventArgs>> ReceivedItemFromQuery;
    }

    extension(QBNetworkGame game)
    {
        public PlayerRepository PlayerRepository => game.Get<PlayerRepository>();

        public ShopRepository ShopRepository => game.Get<ShopRepository>();

        /// <summary>Null before the server has sent them.</summary>
        public ref ItemCategories? ItemCategories => ref game.Get<Kept>().ItemCategories;

        /// <summary>The answers to purchases: return code, and what the server tells about it, if anything.</summary>
        public ref Listeners<Action<int, IDictionary<byte, object?>?>> PurchaseProductResponseHandler =>
            ref game.Get<Kept>().PurchaseProductResponseHandler;

        /// <summary>Whether it was done.</summary>
        public ref Listeners<Action<bool>> OnItemAddedToWorld => ref game.Get<Kept>().OnItemAddedToWorld;

        /// <summary>Whether something is offered to others now, or no longer.</summary>
        public ref Listeners<Action<Answer>> OnMarketPlaceActionComplete => ref game.Get<Kept>().OnMarketPlaceActionComplete;

        /// <summary>For developers: how adding something to the inventory went.</summary>
        public ref Listeners<Action<string>> OnAddWorldObjectToInventoryCallbackDev =>
            ref game.Get<Kept>().OnAddWorldObjectToInventoryCallbackDev;

        /// <summary>The content of an item, for a look at it.</summary>
        public ref Listeners<EventHandler<ReceivedItemFromQueryEventArgs>> ReceivedItemFromQuery =>
            ref game.Get<Kept>().ReceivedItemFromQuery;
    }

    extension(IEditModeUI screens)
    {
        // These are null before the server has sent them.

        /// <summary>What the builder has.</summary>
        public ref PlayerInventoryRepository? PlayerInventoryRepository =>
            ref QBGameControllerBase.Game.Get<Kept>().PlayerInventoryRepository;

        /// <summary>What he can buy.</summary>
        public ref ClientShopRepository? ClientShopRepository => ref QBGameControllerBase.Game.Get<Kept>().ClientShopRepository;
    }
}
