using Pavuro.Client.Accessories;
using Pavuro.Client.Avatars;
using Pavuro.Client.Inventory;
using Pavuro.Client.Onboarding;
using Pavuro.Client.Progression;
using Pavuro.Client.ProgressionScreens;
using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.AvatarEditor;

/// <summary>
/// The shop for accessories, in which players also equip them. Beside the avatar, it shows the pages of a tab, a single accessory or the
/// current bundle.
/// </summary>
public sealed class AccessoryShop : Component
{
    const int CellsPerPage = 8;

    /// <summary>The maximum number of seconds to wait for the player's level.</summary>
    const float LevelTimeout = 3;

    readonly Dictionary<AccessoryCategoryClient, TabState> tabs = [];
    AccessoryCategoryClient selected = AccessoryCategoryClient.Hats;
    bool onlyOwned;
    int shownLevel;

    /// <summary>The tab or accessory that is open at first. By default, featured accessories.</summary>
    public AccessoryCategoryClient? StartingTab { get; set; }

    /// <inheritdoc cref="StartingTab"/>
    public AccessoryData? StartingAccessory { get; set; }

    public required InventoryController Inventory { get; set; }

    public required AvatarPreviewPanel Preview { get; set; }

    public required AccessoryPage Page { get; set; }

    public required BundleOffer Bundle { get; set; }

    /// <summary>The slots and page controls.</summary>
    public required SceneObject Shelf { get; set; }

    /// <summary>Shown instead of everything else until the catalog is loaded.</summary>
    public required SceneObject Waiting { get; set; }

    /// <summary>Behind special offers.</summary>
    public required SceneObject Flare { get; set; }

    public required SceneObject PageButtons { get; set; }

    /// <summary>Hidden on the page of an accessory, where players go back first.</summary>
    public required SceneObject CloseButton { get; set; }

    /// <summary>Lists only accessories that the player owns.</summary>
    public required Toggle OwnedOnly { get; set; }

    /// <summary>Explains why the list is empty.</summary>
    public required SceneObject Nothing { get; set; }

    /// <summary>The progress toward the next level, shown beside level rewards.</summary>
    public required SceneObject LevelProgress { get; set; }

    public required ShopItemCell CellTemplate { get; set; }

    public required AccessoryPurchase PurchaseTemplate { get; set; }

    /// <summary>Asks whether to equip a new accessory.</summary>
    public required EquipConfirmation QuestionTemplate { get; set; }

    internal QBBody? Body => this.FindBody();

    static AccessoryCatalog Catalog => AccessoryDataManager.Catalog!;

    public void SelectTab(int tab)
    {
        selected = (AccessoryCategoryClient)tab;
        ShowShelf();
        tabs.GetValueOrDefault(selected)?.SetPage(1);
        Refresh();
        Preview.Reset();
    }

    public void TurnPage(int direction)
    {
        tabs[selected].UpdatePage(direction);
        Refresh();
    }

    public void SetOwnedOnly(bool value)
    {
        onlyOwned = value;
        if (value && selected > AccessoryCategoryClient.BackAccessories)
            selected = AccessoryCategoryClient.Hats;
        SelectTab((int)selected);
    }

    /// <summary>Opens the page of an accessory and previews it on the avatar.</summary>
    public void OpenPage(AccessoryData accessory)
    {
        if (Page.Accessory == accessory)
            return;
        Show(Page.Object);
        Inventory.SetHeaderText("");
        ShowTabs();
        Page.Show(accessory);
        Preview.Reset();
        Preview.TurnTo(accessory.Slot);
    }

    /// <summary>Returns to the list. If the player owns the accessory but doesn't wear it, asks whether to equip it.</summary>
    public void ClosePage()
    {
        var (accessory, tried) = (Page.Accessory, Page.Tried);
        ShowShelf();
        Refresh();
        Preview.Reset();
        // Keeps the height and size from the preview.
        if (accessory is { IsOwned: true } && tried is not null && Body is { } body && !body.Accessories.Wears(accessory.Id))
            Open(QuestionTemplate).Show(accessory, body, () => PutOn(accessory, tried.Offset, tried.Scale));
    }

    /// <summary>Updates the current page after changes of owned or equipped accessories.</summary>
    public void Refresh()
    {
        shownLevel = QBGameControllerBase.LocalPlayer.Level;
        var all = AccessoryCategories.TabsOf(Catalog, onlyOwned).ToArray();
        if (!all.Contains(selected))
            selected = AccessoryCategoryClient.Hats;
        foreach (var tab in all)
        {
            if (!tabs.TryGetValue(tab, out var state))
                tabs.Add(tab, state = new(LocalizedEnums._(tab), CellsPerPage));
            state.SlotCount = AccessoryCategories.Of(Catalog, tab, onlyOwned).Count;
            state.SetPage(state.CurrentPage);
        }
        ShowTabs();
        var page = tabs[selected];
        Inventory.SetHeaderText(page.Name);
        Inventory.Open((int)selected, page);
        PageButtons.SetActive(page.MaxPages > 1);
        Flare.SetActive(AccessoryCategories.IsForSaleOnly(selected));
        // There is only room for one of them, and the filter is hardly useful for level rewards.
        LevelProgress.SetActive(selected == AccessoryCategoryClient.LevelUnlocks);
        OwnedOnly.Object.SetActive(Shelf.ActiveSelf && !LevelProgress.ActiveSelf);
        Bundle.Object.SetActive(selected == AccessoryCategoryClient.Bundles && Shelf.ActiveSelf);
        if (Bundle.Object.ActiveSelf)
            Bundle.Show(Catalog);
        var shelf = AccessoryCategories.Of(Catalog, selected, onlyOwned);
        Nothing.SetActive(shelf.Count == 0);
        for (int i = page.SlotRange.First; i < Math.Min(page.SlotRange.End, shelf.Count); i++)
        {
            var cell = CellTemplate.Object.Copy();
            Inventory.AddObject(cell, page.IndexOnPage(i));
            cell.Get<ShopItemCell>()!.Show(shelf[i], Body, isInBundle: selected == AccessoryCategoryClient.Bundles);
        }
        ShowAvatar();
    }

    /// <summary>Dresses the preview like the player, including the accessory that they are trying on.</summary>
    public void ShowAvatar()
    {
        if (Body?.Component.OrNull() is not QBBodyObject body)
            return;
        if (Preview.Previewer.Body == null)
            Preview.Previewer.Show(body);
        if (Page.Tried is { } tried)
            Preview.Previewer.TryOn(body, tried);
        else
            Preview.Previewer.Wear(body.Accessories.Worn);
    }

    /// <summary>Sends a request to the server, and shows the actual state afterwards.</summary>
    public void PutOn(AccessoryData accessory, float offset = 0, float scale = 1)
    {
        if (Body is not { } body)
            return;
        var answered = Wait();
        QBGameControllerBase.OperationRequests.SetAvatarAccessorySlot(body.Id, accessory.Id, offset, scale, _ => answered());
    }

    /// <inheritdoc cref="PutOn"/>
    public void TakeOff(AccessoryData accessory)
    {
        if (Body is not { } body)
            return;
        var answered = Wait();
        QBGameControllerBase.OperationRequests.UnEquipAccessory(body.Id, accessory.Slot, _ => answered());
    }

    /// <summary>Opens the confirmation, which the caller has to initialize. Returns null for guests, who are told why.</summary>
    internal AccessoryPurchase? BeginPurchase()
    {
        if (!QBGameControllerBase.IsTouristSession)
            return Open(PurchaseTemplate);
        GuestInformation.Show(this, TM._("Sign up to keep what you buy."));
        return null;
    }

    // Immediately, because the second click of a double click can arrive in the frame in which the first one opens the shop.
    protected override void OnCreate() => Show(Waiting);

    protected override void Start()
    {
        Inventory.Initialize(CellsPerPage);
        Inventory.OnTabSelected = SelectTab;
        Inventory.OnPageTurned = TurnPage;
        OwnedOnly.Changed += SetOwnedOnly;
        AccessoryDataManager.WhenReady(() =>
        {
            if (!IsDestroyed)
                StartRoutine(OpenSoon());
        });
    }

    /// <summary>The player can reach a new level while the shop is open, or their level arrives late.</summary>
    protected override void Update()
    {
        int level = QBGameControllerBase.LocalPlayer.Level;
        if (Waiting.ActiveSelf || shownLevel == level)
            return;
        shownLevel = level;
        // The list is updated when the player returns to it.
        if (Page.Accessory is { } accessory)
            Page.ShowPrice(accessory);
        else
            Refresh();
    }

    /// <summary>
    /// The available accessories depend on the player's level, which is usually known at about the same time. If loading it fails, the shop
    /// opens without it.
    /// </summary>
    System.Collections.IEnumerator OpenSoon()
    {
        for (float end = Time.Now + LevelTimeout; !LevelingManager.IsInitialized && Time.Now < end;)
            yield return null;
        Open();
    }

    T Open<T>(T template) where T : Component
    {
        var window = template.Object.Copy();
        FindAbove<IUIStack>()?.Push(window, UIPushOption.Blocking, null, UIGroupFlags.Popup, opener: Object);
        return window.Get<T>()!;
    }

    void Open()
    {
        var all = AccessoryCategories.TabsOf(Catalog, onlyOwned: false).ToArray();
        foreach (var tab in all)
            Inventory.AddTab((int)tab, LocalizedEnums._(tab));
        selected = StartingTab is { } wanted && all.Contains(wanted) ? wanted
            : all.Contains(AccessoryCategoryClient.Featured) ? AccessoryCategoryClient.Featured : AccessoryCategoryClient.Hats;
        SelectTab((int)selected);
        if (StartingAccessory is { } accessory)
            OpenPage(accessory);
        FirstTimeEventManager.Note(FirstTimeEvent.PM_AccessoryShop);
    }

    void ShowTabs() => ((AccessoryTabs)Inventory.TabMenu!).Keep([.. AccessoryCategories.TabsOf(Catalog, onlyOwned)],
        withBundle: selected != AccessoryCategoryClient.LevelUnlocks);

    void ShowShelf()
    {
        // Sends the value of a slider that the player is still dragging.
        Show(Shelf);
        Page.Leave();
        OwnedOnly.Interactable = !AccessoryCategories.IsForSaleOnly(selected);
    }

    void Show(SceneObject part)
    {
        foreach (var other in (SceneObject[])[Shelf, Page.Object, Waiting])
            other.SetActive(other == part);
        Bundle.Object.SetActive(false);
        OwnedOnly.Object.SetActive(part == Shelf);
        CloseButton.SetActive(part != Page.Object);
    }

    /// <summary>
    /// Blocks other actions until the response arrives or the player stops waiting. Returns the callback for the response.
    /// </summary>
    Action Wait()
    {
        var stack = FindAbove<IUIStack>()!;
        var popup = FindAbove<IModalPopupCreator>()!.Create();
        var waiting = popup.Object;
        popup.Canceled += Finish;
        return Finish;

        void Finish()
        {
            stack.Close(waiting);
            if (!IsDestroyed)
                Refresh();
        }
    }
}
