/*
 * Feeds the server's item, shop and friend messages into the client's repositories.
 * RegisterItemEvents binds the event codes to handlers, which read the tables by key and hand the
 * entries on to the inventory, the shops, the friends or the item logic. The inventory and the
 * item shop hang on the screens of edit mode and are made by the first handler that fills them, so
 * those screens must exist by then. The methods that take an OperationResponse or a return code
 * deal with answers to requests, and are not bound to events here.
 */
using Pavuro.Client.Editor;
using Pavuro.Client.Inventory;
using Pavuro.Network;

namespace Pavuro.Client.Session;

/// <summary>The lists that the server sends of items, avatars and friends, and the answers about single ones.</summary>
public sealed partial class QBNetworkGame
{
    /// <summary>What stands for an answer to the player's request for friendship; an answer without a text is none to tell.</summary>
    static readonly Dictionary<int, string> friendshipAnswers = new()
    {
        [-7] = "That user has blocked you",
        [-6] = "User has sent you request! Accept?",
        [-5] = "You have blocked that user",
        [-4] = "You are already friends with that user",
        [-3] = "You already have a pending request with that user",
        [-2] = "User does not exist",
        [-1] = "Undefined fail during friend request",
    };

    /// <summary>For developers: how adding something to the inventory went.</summary>
    public event Action<string>? OnAddWorldObjectToInventoryCallbackDev;

    /// <summary>Which avatar the player has chosen, by its world object.</summary>
    public event Action<int>? OnActiveAvatar;

    /// <summary>Null before the server has sent them.</summary>
    public ItemCategories? ItemCategories { get; private set; }

    /// <summary>
    /// Throws instead of giving null. Within an event, EventHandling.OnEvent catches and logs that,
    /// so only the one event is lost.
    /// </summary>
    static IEditModeUI EditModeUI => QBGameControllerBase.EditModeUI ?? throw new InvalidOperationException("There are no screens of edit mode.");

    /// <summary>
    /// Runs once for an eventHandling, since On throws when a code already has a handler. The
    /// lambdas look properties up when an event arrives, not at registration.
    /// </summary>
    void RegisterItemEvents()
    {
        // The message maps id to name, and this turns it round: 3 to "Tools" becomes "Tools" to 3.
        // Two equal names make ToDictionary throw, and the property then keeps its former value.
        eventHandling.On(QBEventCodes.GetItemCategories, data =>
            ItemCategories = new(ReadNames(data).ToDictionary(category => (string)category.Value, category => category.Key)));
        eventHandling.On(QBEventCodes.GetPlanetOwnershipTypes, data =>
        {
            // The names travel as objects. One that is no string ends the loop with an
            // InvalidCastException, and those before it stay added.
            foreach (var (id, name) in ReadNames(data))
                PlayerRepository.PlanetOwnershipTypes.Add(id, (string)name);
        });
        eventHandling.On(QBEventCodes.GetBuiltInItemBusinessData, data =>
        {
            foreach (var (id, entry) in data.Get<OrderedDictionary<int, object>>(Param.BuiltInItems))
            {
                var item = (ParameterTable)entry;
                // Two of these arguments are neighbouring ints, so swapping them would still
                // compile. OnInventoryResultSetResponse shows the order: category, then type.
                ItemBusinessLogic.AddItemWithNoData(id, item.Get<bool>(100), item.Get<int>(112), item.Get<int>(15), item.Get<string>(10));
            }
        });
        eventHandling.On(QBEventCodes.GetItemInventory, data => OnInventoryResultSetResponse(data.Get<OrderedDictionary<int, object>>(Param.Payload)));
        // MoreItems is turned into its opposite: only a batch without successors counts as done.
        eventHandling.On(QBEventCodes.GetItemShopInventory, data =>
            OnShopInventoryResultSetResponse(data.Get<OrderedDictionary<int, object>>(Param.Payload), isDone: !data.Get<bool>(Param.MoreItems)));
        eventHandling.On(QBEventCodes.LargeDBQueryAvatarShopInventory, data =>
        {
            foreach (var (id, entry) in data.Get<OrderedDictionary<int, object>>(Param.Payload))
                AvatarShopRepository.AddItem(new(id, (ParameterTable)entry));
        });
        // Without an inventory there is nothing to remove, and the event passes silently.
        eventHandling.On(QBEventCodes.RemoveItemFromInventory, data => EditModeUI.PlayerInventoryRepository?.RemoveItem(data.Get<int>(Param.Item)));
        eventHandling.On(QBEventCodes.GetActiveAvatar, data => OnActiveAvatar?.Invoke(data.Get<int>(Param.Object)));

        // A message without a list becomes null here, which the method tells apart from an empty
        // list.
        eventHandling.On(QBEventCodes.RequestFriends, data => OnRequestFriendsResponse(data.GetOr<OrderedDictionary<int, object>?>(Param.Friends, null)));
        // The status is not read from the message: a request enters as Pending, and FriendUpdate
        // changes it later by the friendship's id.
        eventHandling.On(QBEventCodes.FriendRequest, data => Friends.AddFriend(
            data.Get<int>(Param.Friendship), data.Get<int>(Param.ProfileId), data.Get<int>(Param.FriendProfileId), FriendStatus.Pending));
        eventHandling.On(QBEventCodes.FriendUpdate, data => Friends.UpdateFriend(
            data.Get<int>(Param.Friendship), data.Get<int>(Param.ProfileId), data.Get<FriendStatus>(Param.FriendStatus)));
    }

    static OrderedDictionary<int, object> ReadNames(ParameterTable data) => data.Get<OrderedDictionary<int, object>>(Param.Names);

    void OnInventoryResultSetResponse(OrderedDictionary<int, object> items)
    {
        // An inventory that exists already is kept, so a further list adds to it instead of
        // replacing it.
        var inventory = EditModeUI.PlayerInventoryRepository ??= new();
        foreach (var (id, entry) in items)
        {
            var item = new InventoryItem(id, (ParameterTable)entry);
            if (!item.IsDeleted)
                inventory.AddItem(item);
            // What stands in the world still has to be known.
            ItemBusinessLogic.AddItemWithNoData(id, item.Resellable, item.ItemCategoryID, item.ItemTypeID, item.Name);
        }
    }

    void OnShopInventoryResultSetResponse(OrderedDictionary<int, object> items, bool isDone)
    {
        var shop = EditModeUI.ClientShopRepository ??= new();
        foreach (var (id, entry) in items)
            shop.AddItem(new(id, (ParameterTable)entry));
        // Ordering waits for the last batch, because before it the shop holds only some of its
        // items. With batches of 50, 50 and 20 it runs once, over 120.
        if (isDone)
            shop.ReorganizeBySlotPositions();
    }

    void OnAddItemToInventory(OperationResponse answer)
    {
        var inventory = EditModeUI.PlayerInventoryRepository ??= new();
        if (answer.ReturnCode != 0)
        {
            Log.Warning("Failed to add to inventory. This is probably because world object was deleted before operation req reached server.");
            // The repository hears of the failure too, and the return keeps the code below from
            // reading an item out of a failed answer.
            inventory.FailedToAddItem();
            return;
        }
        var item = new InventoryItem(answer.Parameters);
        inventory.AddItem(item);
        ItemBusinessLogic.AddItemWithNoData(item.ItemID, item.Resellable, item.ItemCategoryID, item.ItemTypeID, item.Name);
        // The object may have left the world before the answer came. Then this step is skipped,
        // and the item stays in the inventory all the same.
        WorldObjectClientManager.GetWorldObjectClient(answer.Parameters.Get<int>(Param.Object))?.TraverseRecursiveTail(wo => wo.ItemId = item.ItemID);
    }

    /// <summary>
    /// Without a subscriber the text is not even built, so the answer's parameters stay unread.
    /// </summary>
    void OnAddWorldObjectToInventoryResponseDev(OperationResponse answer) => OnAddWorldObjectToInventoryCallbackDev?.Invoke(answer.ReturnCode == 0
        ? $"Successfully added model to your inventory. ItemID is: {answer.Parameters.Get<int>(Param.Item)}"
        : "Item not added to inventory");

    void OnRequestFriendsResponse(OrderedDictionary<int, object>? friends)
    {
        if (friends is null)
        {
            Log.Warning("Friendslist is null");
            return;
        }
        foreach (var (id, entry) in friends)
        {
            var friend = (ParameterTable)entry;
            // The friendship's id is the outer key; the entry holds the rest. The two profile ids
            // are both ints and must keep the order that the FriendRequest handler uses.
            Friends.AddFriend(id, friend.Get<int>(0), friend.Get<int>(26), friend.Get<FriendStatus>(28));
        }
    }

    /// <summary>
    /// A code that is not in the table shows nothing: -4 posts that they are friends already, while
    /// 0 finds no text.
    /// </summary>
    static void OnRequestFriendshipResponse(int returnCode)
    {
        if (friendshipAnswers.TryGetValue(returnCode, out string? text))
            QBGameControllerBase.PostGameMsg(QBGameMsgType.AdminMsg, text);
    }
}
