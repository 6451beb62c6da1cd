/*
 * Builds the inventory and shop of edit mode: the buttons that open them, the windows with tabs,
 * pages and slots, the items in the slots and the dialogs for details, buying and selling. AddTo
 * registers the controllers, which hold the windows and items as templates. Methods here wire
 * components to the objects they show, and clicks find their component on the button itself or
 * above it when they happen. The larger Window, Tab, Slot and PageButtons can be used by other
 * screens too.
 */
using Pavuro.Client.Inventory;
using Pavuro.Client.UI;
using Pavuro.Foundation;
using Pavuro.Model;

namespace Pavuro.Content;

/// <summary>A builder's inventory and shop: windows full of slots with small rotating models.</summary>
static class InventoryScreens
{
    /// <summary>
    /// Their product, 20, is SlotsPerPage for both windows; the grid itself is only told the
    /// columns.
    /// </summary>
    const int Columns = 5, Rows = 4;

    internal static void AddTo(EditModeScreens screens)
    {
        // One instance is both added to the screens and given to the shop, so the shop buys
        // through the controller that is in the scene.
        var buyer = new EditModeRepositoryController();
        screens.Add(Inventory());
        screens.Add(buyer);
        screens.Add(Shop(buyer));
        screens.ThingTools.Add(OpenInventory(), at: 10);
        screens.ThingTools.Add(OpenShop(), at: 20);
    }

    /// <summary>
    /// The button also carries the bubble that announces a new item. InventoryPointerController
    /// sits on the button and not on the bubble, which starts inactive.
    /// </summary>
    static PushButton OpenInventory()
    {
        var tool = EditScreens.Tool("inventory", TM.N_("Place things"), PavuroControls.OpenInventory,
            button => button.FindAbove<IPlayerInventory>()?.Activate(UIPushOption.Blocking));
        var (open, close) = (Buttons.Accent("Show").Calls<InventoryPointerController>(pointer => pointer.OpenAtSlot()),
            Buttons.Close().Calls<InventoryPointerController>(pointer => pointer.RemoveBubble()));
        open.MinWidth = 0;
        // The pivot at zero puts the bubble's lower left corner at the button's upper left one,
        // raised by Look.Large, so it extends up and to the right.
        var bubble = new Panel("NewItem")
        {
            // The chat is on the left.
            Anchor = Anchor.TopLeft with { Pivot = default }, Position = new(0, Look.Large), Look = PanelLook.Card,
            // The bar fades while something is selected, and a new item is. This one has to stay visible.
            Padding = new(60, Look.Normal),
            Components = { new CanvasGroup { IgnoresParents = true }, new BackButtonHandler { InvokedButton = close } },
            Children = { new Label("Text") { Text = "New in your inventory" }, open, close },
        };
        bubble.SetActive(false);
        tool.Children.Add(bubble);
        tool.Add(new InventoryPointerController { Bubble = bubble });
        return tool;
    }

    static PushButton OpenShop() => EditScreens.Tool("shop", TM.N_("Buy more things"), PavuroControls.OpenShop,
        button => button.FindAbove<IOpenClientShop>()?.Activate(UIPushOption.Blocking));

    internal static PlayerInventoryController Inventory() =>
        new() { WindowTemplate = Window("Inventory", "inventory", TM.N_("Inventory"), PavuroControls.OpenInventory, Columns, new(228, 168)),
            ItemTemplate = OwnItem(), SlotsPerPage = Columns * Rows };

    /// <summary>
    /// Without a buyer, as in the samples, the window can be built but has no repository
    /// controller.
    /// </summary>
    internal static EditModeClientShopController Shop(EditModeRepositoryController? buyer = null)
    {
        var (window, gold) = (Window("Shop", "shop", TM.N_("Shop"), PavuroControls.OpenShop, Columns, new(228, 168)),
            AccountPieces.GoldPill());
        (gold.Anchor, gold.Position) = (Anchor.TopLeft, new(Look.Large, -Look.Large));
        // Finds the panel by the name that Window gives it, so renaming it there breaks this line.
        window.Object.Find("Panel")!.Children.Add(gold);
        return new() { RepositoryController = buyer, WindowTemplate = window, ItemTemplate = ShopItem(), SlotsPerPage = Columns * Rows };
    }

    /// <summary>Escape closes the window, and so does the key that opens it.</summary>
    internal static InventoryController Window(string name, string icon, string title, PavuroControls opener, int columns,
        System.Numerics.Vector2 slotSize, bool hasTabs = true)
    {
        var close = Buttons.Close();
        // One label in the header, which the TabMenu also gets so that it can write the page
        // there.
        var pages = new Label("Pages") { Text = "", Look = TextLook.Number, Plain = true, Color = Look.FaintText };
        var tabs = new Row("Tabs") { Spacing = Look.Small, Components = { new TabMenu { Pages = pages, TabTemplate = Tab() } } };
        var slots = new Grid("Slots") { CellSize = slotSize, Spacing = new(Look.Small), Columns = columns };
        var header = new Label("Title") { Text = title, Look = TextLook.Title };
        var top = new Row("Header")
        {
            Spacing = Look.Medium,
            Children = { new Picture("Icon") { Sprite = Assets.Texture("icons/" + icon), Size = new(40) }, header, pages },
        };
        var panel = new Panel("Panel")
        {
            // Above the builders' bar.
            Anchor = Anchor.Center, Position = new(0, Look.Large), Look = PanelLook.Dialog, Spacing = Look.Normal,
            Children = { top },
        };
        if (hasTabs)
            panel.Children.Add(tabs);
        // With tabs, the grid stands between the buttons for the previous and next page. Without
        // them neither the row of tabs nor its TabMenu is used, and the grid stands alone.
        panel.Children.Add(hasTabs
            ? new Row("Pages") { Spacing = Look.Normal, Children = { PageButton("previous", -1), slots, PageButton("next", 1) } }
            : slots);
        panel.Children.Add(close);
        // Invisible but receives the pointer over the whole screen, so an item can be dropped
        // outside the panel. It comes before the panel among the children, which keeps it behind
        // the panel.
        var world = new Picture("World") { Anchor = Anchor.Fill, Color = Color.Clear, KeepAspect = false, ReceivesPointer = true,
            Components = { new PlayerInventoryDropToGameHandler() } };
        return new Box(name)
        {
            Anchor = Anchor.Fill, Children = { world, panel },
        }.ClosedBy(close, opener).Add(new InventoryController { TabMenu = hasTabs ? tabs.Get<TabMenu>() : null,
            Slots = slots.Add(new InventorySlots { SlotTemplate = Slot() }), HeaderText = header });
    }

    /// <summary>
    /// A template without text; TabMenuButton gets the label and the mark to fill in and switch.
    /// The mark's radius of 3 is half its height of 6, which rounds its ends fully.
    /// </summary>
    internal static SceneObject Tab(float width = 164)
    {
        var text = new Label("Text") { Text = "", Look = TextLook.Caption, Color = Look.Text, Align = Align.Center };
        var mark = new Picture("Mark") { Anchor = Anchor.FillBottom, Margins = new(Look.Medium, 0), Height = 6, Color = Look.Accent,
            Radius = 3, KeepAspect = false };
        var tab = new PushButton("Tab") { Size = new(width, 68), Padding = new(Look.Tiny), Children = { text, mark } };
        tab.Add(new TabMenuButton { ButtonText = text, Button = tab, Mark = mark });
        return tab;
    }

    internal static InventorySlot Slot()
    {
        // Fully transparent at first, so a slot shows no highlight until the fade runs.
        var glow = new CanvasGroup { Alpha = 0 };
        var light = new Picture("Highlight")
        {
            Anchor = Anchor.Fill, Color = Look.Accent.WithAlpha(0.35f), Radius = Look.SmallRadius, BorderWidth = 4, EdgeColor = Look.Accent,
            KeepAspect = false, Components = { glow },
        };
        // Disabled in the template and handed to the slot, which can start it when its item is
        // new; otherwise new slots would begin to fade on their own.
        var fade = light.Add(new NotificationFade { Group = glow, Duration = 4, Enabled = false });
        return new Picture("Slot") { Color = Look.Inset, Radius = Look.SmallRadius, KeepAspect = false, ReceivesPointer = true,
            Children = { light } }.Add(new InventorySlot { Fade = fade });
    }

    /// <summary>The page number with buttons to turn pages, for below a list of items.</summary>
    internal static Row PageButtons(Label pages) => new("PageButtons")
    {
        Spacing = Look.Large,
        Children = { PageButton("previous", -1, Look.ControlHeight), pages, PageButton("next", 1, Look.ControlHeight) },
    };

    /// <summary>
    /// The direction, -1 or 1, is kept in the component on the button, so one click handler serves
    /// both. The default height suits the sides of a grid; PageButtons passes a lower one.
    /// </summary>
    static PushButton PageButton(string icon, int direction, float height = 160) => new(icon)
    {
        Look = ButtonLook.Quiet, Size = new(64, height), Padding = 0, Icon = Assets.Texture("icons/" + icon),
        Components = { new InventoryTurnPage { Direction = direction } }, OnClick = button => button.Get<InventoryTurnPage>()?.Turn(),
    };

    static PlayerInventoryPreviewItem OwnItem()
    {
        // The handler uses Get because the preview item is added to this same button further down.
        // The info button lies below it and so needs FindAbove.
        var (item, previewer, name) = Item(button => button.Get<PlayerInventoryPreviewItem>()?.SlotPressed());
        // Shared with the drag handler, so that dragging can change the look of the whole item.
        var group = item.Add<CanvasGroup>();
        item.Children.Add(Info(button => button.FindAbove<PlayerInventoryPreviewItem>()?.AdditionalItemSettingsPressed()));
        // Holds two templates for details: a plain one, and one with buttons to sell and remove.
        return item.Add(new PlayerInventoryPreviewItem
        {
            Previewer = previewer, Name = name, DragHandler = item.Add(new InventoryItemDragHandler { Group = group }),
            DetailsTemplate = Details(new()), OwnDetailsTemplate = OwnDetails(),
        });
    }

    /// <summary>A small model with its name below it.</summary>
    /// <param name="top">Space above the model.</param>
    static (PushButton Item, InventoryItemPreviewer Previewer, Label Name) Item(Action<Button> click, float top = Look.Tiny)
    {
        // The name lies along the lower edge of the same area. The top margin is a parameter
        // because shop items need room for maker and price.
        var picture = new TextureView("Model") { Anchor = Anchor.Fill, Margins = new(Look.Tiny, Look.Tiny, top, 0) };
        // Names are readable before their models are built.
        var name = new Label("Name") { Anchor = Anchor.FillBottom, Margins = new(Look.Tiny, 2), Height = InventoryItemPreviewer.NameHeight,
            Text = "", Plain = true, Look = TextLook.Caption, Color = Look.Text, Align = Align.Center, BestFit = true };
        var item = new PushButton("Item") { Look = ButtonLook.Quiet, Anchor = Anchor.Fill, Children = { picture, name }, OnClick = click };
        // The previewer gets the label too, so it and the caller work on the same name.
        return (item, item.Add(new InventoryItemPreviewer { Picture = picture, Name = name }), name);
    }

    static EditModeClientShopItem ShopItem()
    {
        // The larger top margin keeps the model clear of the maker at the upper left and the price
        // at the upper right.
        var (item, previewer, name) = Item(button => button.Get<EditModeClientShopItem>()?.SlotPressed(), top: Look.Large);
        var price = new Label("Price") { Text = "", Look = TextLook.Caption, Color = Look.Accent };
        var maker = Pieces.Name(TextLook.Caption, 130);
        (maker.Anchor, maker.Position) = (Anchor.TopLeft, new(Look.Small, -Look.Tiny));
        item.Children.Add(maker);
        item.Children.Add(new Row("Cost")
        {
            Anchor = Anchor.TopRight, Position = new(-Look.Small, -Look.Tiny), Spacing = Look.Tiny,
            Children = { new Picture("Gold") { Sprite = Assets.Texture("icons/gold"), Size = new(22), Color = Look.Accent }, price },
        });
        return item.Add(new EditModeClientShopItem { Previewer = previewer, Name = name, Maker = maker, Price = price, PopupTemplate = ShopDetails() });
    }

    static ItemPurchasePopup ShopDetails()
    {
        var (model, previewer) = OfferedModel();
        // Question runs before the argument of Add is evaluated, so window is already set when the
        // popup takes it.
        return Prices.Question("Offer", model, out var window).Add(new ItemPurchasePopup { Previewer = previewer, Window = window });
    }

    /// <summary>The item in a purchase confirmation.</summary>
    internal static (TextureView Picture, InventoryItemPreviewer Previewer) OfferedModel() =>
        Model((int)Prices.PictureWidth, (int)Prices.PictureHeight);

    /// <summary>
    /// Only the look is fixed here. The action comes from the caller, as the component to call
    /// differs.
    /// </summary>
    internal static PushButton Info(Action<Button> click) => new("Info")
    {
        Look = ButtonLook.Quiet, Anchor = Anchor.TopRight, Size = new(36), Padding = 0, OnClick = click,
        Children = { new Picture("Icon") { Sprite = Assets.Texture("icons/info"), Size = new(24), Color = Look.FaintText } },
    };

    /// <summary>
    /// Takes the component from the caller, so that a more special preview such as
    /// InventoryItemCubeModelHandler gets the same layout. It fills in title, text and model before
    /// adding the component to the panel.
    /// </summary>
    static InventoryItemPreview Details(InventoryItemPreview preview, params ReadOnlySpan<SceneObject> buttons)
    {
        var (model, previewer) = LargeModel();
        var (title, text) = (new Label("Title") { Text = "", Look = TextLook.Title, Plain = true },
            new Label("Text") { Text = "", Plain = true, MaxWidth = 560, Align = Align.Center });
        (preview.Title, preview.Description, preview.Previewer) = (title, text, previewer);
        var panel = Window("Details", title, model, text);
        // Without buttons no row is added, as an empty one would still be part of the layout.
        if (buttons.Length > 0)
            panel.Children.Add(Answers(buttons));
        return panel.Add(preview);
    }

    static InventoryItemPreview OwnDetails()
    {
        // The handler that these clicks look for is created below and put on the panel by Details,
        // above both buttons.
        var (sell, remove) = (Buttons.Accent("Sell").Calls<InventoryItemCubeModelHandler>(item => item.OnSellClicked()),
            Buttons.Warning("Remove").Calls<InventoryItemCubeModelHandler>(item => item.OnDeleteClicked()));
        (sell.Icon, remove.Icon) = (Assets.Texture("icons/price"), Assets.Texture("icons/delete"));
        return Details(new InventoryItemCubeModelHandler { SellTemplate = Sell() }, sell, remove);
    }

    static InventoryItemPreviewSell Sell()
    {
        // Enough is the share of the bar at which the caret stands. With a threshold of 0.1, for
        // example, it would be 0.9 and the caret at 0.9 * 480 = 432.
        const float BarWidth = 480, Enough = 1 - CommonValues.CompareThreshold;
        var (model, previewer) = LargeModel();
        var (name, description) = (new TextField("Name") { Width = 560, Placeholder = "Name", CharacterLimit = 100 },
            new TextField("Description") { Size = new(560, 120), Placeholder = "Description", MultiLine = true, CharacterLimit = 2000 });
        var bar = new Picture("Difference") { Anchor = Anchor.Fill, Color = Look.Accent, Radius = 8, KeepAspect = false };
        // Taller than the way, 28 against 16, so it sticks out and stays visible when the bar
        // reaches it.
        var caret = new Picture("Enough") { Anchor = Anchor.Left, Position = new(Enough * BarWidth, 0), Size = new(4, 28),
            Color = Look.Text, KeepAspect = false };
        var verdict = new Label("Verdict") { Text = "", Look = TextLook.Caption };
        var comparison = new Column("Comparison") { Spacing = Look.Small, Align = Align.Center,
            Children = { new Picture("Way") { Size = new(BarWidth, 16), Color = Look.Inset, Radius = 8, KeepAspect = false,
                Children = { bar, caret } }, verdict } };
        // Drives the coloured bar through its Rect; the way and the caret stay as they are.
        var difference = comparison.Add(new ProgressBar { Bar = bar.Rect });
        // Both buttons are built, and the page gets references to both, so it can switch them to
        // suit the item.
        var (sell, remove) = (Buttons.Accent("Sell").Calls<InventoryItemPreviewSell>(page => page.AddToMarket()),
            Buttons.Warning("Remove from shop").Calls<InventoryItemPreviewSell>(page => page.RemoveFromMarket()));
        var earnings = Prices.Earnings(out var price);
        // Empty at first; the page gets it to say what stands in the way of a sale.
        var obstacle = new Label("Obstacle") { Text = "", Plain = true, Look = TextLook.Caption, MaxWidth = 560, Align = Align.Center };
        // The order of the arguments is the order in the window, from the model down to the
        // buttons.
        var window = Window("Sell", model, name, description, earnings, comparison, obstacle, Answers(sell, remove));
        // Added to the window itself, because the buttons search for it above them. The page works
        // on the references given here, so a control added to the window also needs a field to be
        // used.
        return window.Add(new InventoryItemPreviewSell
        {
            Previewer = previewer, Name = name, Description = description, SellButton = sell, SellButtonText = sell.GetBelow<Text>()!,
            RemoveButton = remove, Difference = difference,
            Comparison = comparison, Verdict = verdict, Obstacle = obstacle, Price = price,
        });
    }

    static (TextureView Picture, InventoryItemPreviewer Previewer) LargeModel() => Model(480, 320);

    /// <summary>
    /// Gives the previewer no name label, unlike Item, because the dialogs show the name separately
    /// or not at all.
    /// </summary>
    static (TextureView Picture, InventoryItemPreviewer Previewer) Model(int width, int height)
    {
        var picture = new TextureView("Model") { Size = new(width, height) };
        return (picture, picture.Add(new InventoryItemPreviewer { Picture = picture }));
    }

    /// <summary>A small window without a title: its content names the item.</summary>
    static Panel Window(string name, params ReadOnlySpan<SceneObject> parts)
    {
        var panel = new Panel(name) { Anchor = Anchor.Center, Look = PanelLook.Dialog, MinWidth = 600 };
        // The parts go in before the cross is added, in the order given.
        foreach (var part in parts)
            panel.Children.Add(part);
        return panel.WithCross();
    }

    /// <summary>
    /// Puts the buttons side by side, in the order of the arguments.
    /// </summary>
    static Row Answers(params ReadOnlySpan<SceneObject> buttons)
    {
        var row = new Row("Answers") { Spacing = Look.Normal };
        foreach (var button in buttons)
            row.Children.Add(button);
        return row;
    }
}
