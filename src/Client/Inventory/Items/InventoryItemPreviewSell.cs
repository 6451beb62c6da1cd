using Pavuro.Client.Session;
using Pavuro.Client.UI;
using Pavuro.Client.World;

namespace Pavuro.Client.Inventory;

/// <summary>Offers a player's creation to others. If it is based on another player's item, it must be different enough.</summary>
public sealed class InventoryItemPreviewSell : ManageItemPage
{
    const float MinDifference = 1 - CommonValues.CompareThreshold;

    bool isNew, wasLevelTooLow;

    /// <summary>Whether a request was sent. The page closes with the response, so a second click has no effect.</summary>
    bool isSent;

    public required InputField Name { get; set; }

    public required InputField Description { get; set; }

    public required Button SellButton { get; set; }

    public required Text SellButtonText { get; set; }

    public required Button RemoveButton { get; set; }

    /// <summary>The difference from the original, with a mark for the minimum.</summary>
    public required ProgressBar Difference { get; set; }

    /// <summary>Contains the progress bar and the verdict.</summary>
    public required SceneObject Comparison { get; set; }

    public required Text Verdict { get; set; }

    /// <summary>The reason why the item can't be sold yet.</summary>
    public required Text Obstacle { get; set; }

    /// <summary>The price for other players.</summary>
    public required PriceLine Price { get; set; }

    static QBNetworkGame Game => QBGameControllerBase.Game;

    static bool IsLevelTooLow => QBGameControllerBase.LocalPlayer.Level < Game.MarketPlaceLevel;

    /// <summary>
    /// Unnamed items have a default name that is translated for each player. If it isn't changed, the untranslated one is sent.
    /// </summary>
    string GivenName => Name.Value == Item.ShownName ? Item.Name : Name.Value;

    bool IsOwn => Item.AuthorProfileID == QBGameControllerBase.LocalPlayer.ProfileID;

    /// <summary>The item isn't based on an item in the marketplace, so a friend has built it.</summary>
    bool IsFriends => !IsOwn && Item.OriginalItemID == 0;

    bool IsDescribed => Name.Value.Length > 0 && Description.Value.Length > 0;

    public override void Initialize(InventoryItem item)
    {
        base.Initialize(item);
        (Name.Value, Description.Value) = (item.ShownName, item.ShownDescription);
        Name.Changed += _ => ShowWhetherPossible();
        Description.Changed += _ => ShowWhetherPossible();
        ShowWhetherPossible();
        Price.Show(item.PriceGold);
        isNew = item.ShopInventoryID == 0;
        SellButtonText.Value = isNew ? TM._("Sell") : TM._("Update");
        RemoveButton.Object.SetActive(!isNew);
        SellButton.Object.SetActive(IsOwn);
        Comparison.SetActive(false);
        if (IsOwn || IsFriends)
            return;
        Game.ReceivedItemFromQuery += OnOriginal;
        QBGameControllerBase.OperationRequests.RequestMarketPlaceItem(item.ItemID);
    }

    public void AddToMarket()
    {
        if (isSent)
            return;
        string? problem = IsLevelTooLow
            ? TM.GetTextWithValues("You can not add item to your shop before reaching level: {0}", Game.MarketPlaceLevel)
            : IsDescribed ? null : TM._("Item name and description required to sell item.");
        if (problem is not null)
        {
            FindAbove<IModalPopupCreator>()?.CreateErrorNotificationPopup(problem, TM._("Error: "));
            return;
        }
        isSent = true;
        var (item, name, description) = (Item, GivenName, Description.Value);
        QBGameControllerBase.OperationRequests.RequestAddItemToMarketPlace(item.ItemID, name, description, answer =>
        {
            if (answer.IsDone)
                (item.Name, item.Description) = (name, description);
            Report((answer.IsDone, isNew) switch
            {
                _ when answer.ReturnCode == AddItemToMarketPlace.IsOthersWork =>
                    TM.N_("{0} is too similar to another player's model. Change its shape to sell it."),
                (true, true) => TM.N_("Successfully added {0} to your shop."),
                (true, false) => TM.N_("Successfully updated {0} in your shop."),
                (false, true) => TM.N_("Failed to add {0} to your shop."),
                (false, false) => TM.N_("Failed to update {0} in your shop."),
            });
        });
    }

    public void RemoveFromMarket()
    {
        if (isSent)
            return;
        isSent = true;
        var item = Item;
        QBGameControllerBase.OperationRequests.RequestRemoveItemFromMarketPlace(item.ItemID, answer =>
        {
            if (answer.IsDone)
                item.ShopInventoryID = 0;
            Report(answer.IsDone ? TM.N_("Successfully removed {0} from your shop") : TM.N_("Failed to remove {0} from your shop"));
        });
    }

    /// <summary>The player's level may arrive while the page is open.</summary>
    protected override void Update()
    {
        if (wasLevelTooLow != IsLevelTooLow)
            ShowWhetherPossible();
    }

    protected override void OnDestroy() => QBGameControllerBase.GameOrNull?.ReceivedItemFromQuery -= OnOriginal;

    /// <summary>Shows problems immediately, before the player enters any text.</summary>
    void ShowWhetherPossible()
    {
        wasLevelTooLow = IsLevelTooLow;
        SellButton.Interactable = !wasLevelTooLow && IsDescribed;
        Obstacle.Value = IsFriends ? TM._("Somebody else built this. Only they can sell it.")
            : IsLevelTooLow ? TM.GetTextWithValues("You can sell your models from level {0} on.", Game.MarketPlaceLevel)
            : IsDescribed ? "" : TM._("Item name and description required to sell item.");
        Obstacle.Object.SetActive(Obstacle.Value.Length > 0);
    }

    void OnOriginal(object? sender, ReceivedItemFromQueryEventArgs original)
    {
        Game.ReceivedItemFromQuery -= OnOriginal;
        var (first, own) = (Open(original.PavuroData), Open(new(Item.Data!)));
        float difference = 1 - PavuroPackageClient.Compare(first, own);
        first.Destroy();
        own.Destroy();
        Comparison.SetActive(true);
        Difference.Progress = difference;
        bool isEnough = difference > MinDifference;
        Verdict.Value = isEnough ? TM._("Item is sellable.") : TM._("Item is not different enough from original item.");
        SellButton.Object.SetActive(isEnough);

        static PavuroPackageClient Open(BytePacker data)
        {
            var package = new PavuroPackageClient(data, readRuntimeValues: false);
            package.InventoryInitialize();
            return package;
        }
    }

    /// <summary>Does nothing if the player has closed the page.</summary>
    void Report(string text)
    {
        if (IsDestroyed)
            return;
        var popups = FindAbove<IModalPopupCreator>();
        string name = Name.Value;
        FindAbove<IUIStack>()?.Close(Object);
        popups?.Create(TM.GetTextWithValues(text, name), "");
    }
}
