/*
 * Builds the accessory shop window, the button that opens it and the popup that offers new items.
 * Shop places the avatar, the tabs and the panel side by side, and inside the panel the shelf, the
 * item page and the waiting sign share one box. AccessoryShop on the window's root receives these
 * parts, together with templates for cells, purchases and questions that are not children of the
 * window. Buttons name the type of the component they call, and it is looked up on the click, so
 * components can be attached after their buttons.
 */
using Pavuro.Client.AvatarEditor;
using Pavuro.Client.Inventory;
using Pavuro.Client.UI;
using Pavuro.Foundation;
using Pavuro.Model;

namespace Pavuro.Content;

/// <summary>The shop for accessories: the avatar on the left, and the items beside it.</summary>
static class ShopScreens
{
    /// <summary>
    /// Used for both the grid and the width of the shelf, so a change here also widens the panel
    /// and the window.
    /// </summary>
    const int Columns = 4;

    /// <summary>
    /// The shelf fits its cells exactly: four cells of 256 and three gaps make 1024 plus 3 gaps,
    /// and two rows make 700 plus one gap. That is room for eight cells. BundleOffer relies on the
    /// second row being CellHeight high.
    /// </summary>
    const float CellWidth = 256, CellHeight = 350, Gap = Look.Normal, ShelfWidth = Columns * CellWidth + (Columns - 1) * Gap,
        ShelfHeight = 2 * CellHeight + Gap;

    /// <summary>
    /// Figure and tabs take the first 684 units of the window's middle part, and the panel starts
    /// there. The same constants give the total width, so the columns meet without a gap.
    /// </summary>
    const float FigureWidth = 580, TabWidth = 104, Height = 940;

    internal static void AddTo(ModeScreens screens) => screens.AddWindow(Shop());

    /// <summary>Opens the shop, and shows the number of new items.</summary>
    internal static PushButton Button()
    {
        var (dot, count) = GoodsPieces.Dot();
        dot.Anchor = new(new(1, 1), new(1, 1), new(0.7f, 0.7f));
        var shine = GoodsPieces.Shine();
        // In the lambda, "button" is the ShopButton component and not this PushButton. That
        // component is added only below, which works because the lambda runs on a click.
        var button = new PushButton("Clothes") { Text = "Clothes", Icon = Assets.Texture("icons/accessories"),
            Children = { shine, dot } }.Calls<ShopButton>(button => button.Open());
        button.Add(new ShopButton { Dot = dot, Count = count, Shine = button.Add(new Shine { Light = shine }) });
        return button;
    }

    /// <summary>
    /// The order follows the references: labels, tabs, shelf and page are made first, then the
    /// inventory controller, then the window around them, and last the AccessoryShop that needs
    /// nearly all of them.
    /// </summary>
    static SceneObject Shop()
    {
        // Made this early because it is used three times: as a child of the panel, to close the
        // window and as a reference in AccessoryShop.
        var close = Buttons.Close();
        var (avatar, stage) = AvatarView();
        // One "Pages" label is shared by the tabs component and the page buttons, so both must get
        // this same object.
        var (header, pages) = (new Label("Title") { Text = "", Look = TextLook.Title, Wraps = false },
            new Label("Pages") { Text = "", Plain = true, Look = TextLook.Number });
        var tabs = new Column("Tabs") { Anchor = Anchor.TopLeft, Position = new(FigureWidth, -Look.Large), Width = TabWidth,
            Spacing = Look.Tiny };
        // TabTemplate is a single tab that is not added to the column here. The icons are keyed by
        // category, so a new category needs an entry of its own to have one.
        var menu = tabs.Add(new AccessoryTabs
        {
            Pages = pages, TabTemplate = Tab(), Icons = new()
            {
                [AccessoryCategoryClient.Hats] = Assets.Texture("icons/accessories"),
                [AccessoryCategoryClient.Particles] = Assets.Texture("icons/accessory-particles"),
                [AccessoryCategoryClient.BackAccessories] = Assets.Texture("icons/accessory-back"),
                [AccessoryCategoryClient.Bundles] = Assets.Texture("icons/gift"),
                [AccessoryCategoryClient.Featured] = Assets.Texture("icons/star"),
                [AccessoryCategoryClient.LevelUnlocks] = Assets.Texture("icons/level"),
            },
        });
        var slots = new Grid("Slots") { Anchor = Anchor.TopLeft, CellSize = new(CellWidth, CellHeight), Spacing = new(Gap),
            Columns = Columns };
        var offer = BundleOffer();
        // The negative offset from the bottom edge puts these buttons below the shelf, so they
        // take no room from the two rows.
        var turning = InventoryScreens.PageButtons(pages);
        (turning.Anchor, turning.Position) = (Anchor.Bottom, new(0, -Look.ControlHeight - Look.Small));
        var flare = new Picture("Flare") { Anchor = Anchor.Top, Position = new(0, 130), Size = new(1.1f * ShelfWidth, 260),
            Sprite = Assets.Texture("effects/soft"), Color = Look.Accent.WithAlpha(0.3f), KeepAspect = false };
        var nothing = new Label("Nothing") { Anchor = Anchor.Center, Text = "You have none of these yet.", Color = Look.FaintText };
        // The offer lies over the second row of the grid, since both are children of the shelf and
        // neither moves the other. The flare comes first, behind the cells.
        var shelf = new Box("Shelf") { Anchor = Anchor.TopLeft, Size = new(ShelfWidth, ShelfHeight),
            Children = { flare, slots, offer, turning, nothing } };
        var page = Page();
        // It fills the same box as the shelf and the page, so whatever is shown here covers the
        // same area. AccessoryShop gets a reference to all three.
        var waiting = new Box("Waiting") { Anchor = Anchor.Fill, Children = { Pieces.Spinner(96) } };
        var owned = new CheckBox("OwnedOnly") { Text = "Only mine" };
        var (way, bar) = AccountPieces.Bar(12, AccountPieces.Experience, width: 200);
        var amount = new Label("Amount") { Text = "", Plain = true, Look = TextLook.Caption };
        // The badge is given the bar and the amount label, but they are placed beside it: the
        // label after "XP:" and the bar in the line below.
        var level = new Row("Level") { Spacing = Look.Medium,
            Children = { AccountPieces.Badge(56, bar, amount).Object, new Column("Way") { Spacing = Look.Tiny, Align = Align.Left,
                Children = { new Row("Experience") { Spacing = Look.Small,
                    Children = { new Label("Unit") { Text = "XP:", Plain = true, Look = TextLook.Caption }, amount } }, way } } } };
        // A slot is only an empty box with an InventorySlot. What the player sees in it comes from
        // the separate CellTemplate given to AccessoryShop. The title label is handed over as
        // HeaderText and starts empty.
        var inventory = new InventoryController { TabMenu = menu,
            Slots = slots.Add(new InventorySlots { SlotTemplate = new Box("Slot").Add(new InventorySlot()) }), HeaderText = header };
        // The width is the shelf plus a large margin on both sides. The header is 64 units
        // narrower than the shelf, which keeps its right end free.
        var panel = new Panel("Panel")
        {
            Anchor = Anchor.TopLeft, Position = new(FigureWidth + TabWidth, 0), Size = new(ShelfWidth + 2 * Look.Large, Height),
            Look = PanelLook.Dialog, Align = Align.TopLeft, Spacing = Look.Large,
            Children =
            {
                new Row("Header") { Width = ShelfWidth - 64, Height = 56, Spacing = Look.Large,
                    Children = { header, new Spacer(), level, owned, AccountPieces.GoldPill() } },
                new Box("Content") { Size = new(ShelfWidth, ShelfHeight), Children = { shelf, page, waiting } },
                close,
            },
        };
        // The inventory controller is already part of the window when AccessoryShop is added
        // below. The "Back" picture fills the screen and receives the pointer, so clicks beside
        // the panel do not reach what lies behind the shop.
        var window = new Box("AccessoryShop")
        {
            Anchor = Anchor.Fill, Components = { inventory },
            Children =
            {
                new Picture("Back") { Anchor = Anchor.Fill, Color = "#18243A", KeepAspect = false, ReceivesPointer = true },
                new Box("Middle") { Anchor = Anchor.Center, Size = new(FigureWidth + TabWidth + ShelfWidth + 2 * Look.Large, Height),
                    Children = { avatar, tabs, panel } },
            },
        }.ClosedBy(close);
        // This sits on the root because the page's back button calls AccessoryShop from deep
        // inside the window. The cell template has the same size as the grid's cells, so the two
        // must change together.
        window.Add(new AccessoryShop
        {
            Inventory = inventory, Preview = stage, Page = page.Get<AccessoryPage>()!, Bundle = offer.Get<BundleOffer>()!, Shelf = shelf,
            Waiting = waiting, Flare = flare, PageButtons = turning, CloseButton = close, OwnedOnly = owned,
            Nothing = nothing,
            LevelProgress = level, CellTemplate = GoodsPieces.Cell(CellWidth, CellHeight), PurchaseTemplate = Purchase(),
            QuestionTemplate = Question(),
        });
        return window;
    }

    /// <summary>
    /// Returns the box for the layout and its component for AccessoryShop, which keeps it as
    /// Preview.
    /// </summary>
    static (SceneObject Box, AvatarPreviewPanel Stage) AvatarView()
    {
        var picture = new TextureView("Figure") { Anchor = Anchor.Fill };
        // Unlike the previewer of a card, this one gets no spinner.
        var previewer = picture.Add(new OutfitPreviewer { Picture = picture });
        var move = Buttons.Normal("Move").Calls<AvatarPreviewPanel>(stage => stage.ShowNextMovement());
        (move.Icon, move.Anchor, move.Position) = (Assets.Texture("icons/run"), Anchor.Bottom, new(0, Look.Small));
        var stage = new AvatarPreviewPanel { Previewer = previewer };
        // "Touch" is fully transparent but receives the pointer over the whole area. The button
        // comes after it in the list, so it still gets its own clicks. The frame's lower margin is
        // the height of a control plus a gap, which keeps the figure clear of the button.
        return (new Box("Stage")
        {
            Anchor = Anchor.FillLeft, Width = FigureWidth, Components = { stage },
            Children =
            {
                new Picture("Light") { Anchor = Anchor.Center, Sprite = Assets.Texture("effects/soft"), Size = new(1300),
                    Color = Color.Hex("#4F7FC2").WithAlpha(0.55f) },
                new Picture("Touch") { Anchor = Anchor.Fill, Color = Color.Clear, KeepAspect = false, ReceivesPointer = true },
                new Box("Frame") { Anchor = Anchor.Fill, Margins = new(0, 0, 0, Look.ControlHeight + Look.Normal), Children = { picture } },
                move,
            },
        }, stage);
    }

    /// <summary>
    /// Serves as the template for a category's tab. The time, the dot's count and the icon are
    /// empty here, and AccessoryTab holds the references through which they can be filled.
    /// </summary>
    static AccessoryTab Tab()
    {
        var icon = new Picture("Icon") { Anchor = Anchor.Center, Size = new(52) };
        var mark = new Picture("Mark") { Anchor = Anchor.Left, Size = new(6, 72), Color = Look.Accent, Radius = 3, KeepAspect = false };
        var time = new Label("Time") { Anchor = Anchor.Bottom, Position = new(0, Look.Tiny), Text = "", Plain = true,
            Look = TextLook.Caption, Color = Look.Text, Wraps = false };
        var (dot, count) = GoodsPieces.Dot();
        (dot.Anchor, dot.Position) = (Anchor.TopRight, new(-Look.Small, -Look.Small));
        var locked = GoodsPieces.Lock(28, Look.FaintText);
        (locked.Anchor, locked.Position) = (Anchor.Top, new(0, -Look.Tiny));
        // The width equals that of the column, and without padding the mark can touch the left
        // edge.
        var tab = new PushButton("Tab") { Size = new(TabWidth, 120), Padding = 0, Children = { icon, mark, time, locked, dot } };
        ((Image)tab.Get<Image>()!).Color = Look.Panel;
        return tab.Add(new AccessoryTab { Button = tab, Icon = icon, Mark = mark, Dot = dot, Count = count, Time = time,
            Lock = locked.Get<LevelLock>()! });
    }

    /// <summary>The details of one item.</summary>
    static Box Page()
    {
        // Side is what remains of the shelf beside the card and a gap. The name, the size settings
        // and both buttons use it, so the right column ends at the shelf's edge.
        const float CardWidth = 560, Side = ShelfWidth - CardWidth - Look.Huge;
        // The page itself has no ClosePage. The call goes to AccessoryShop on the window, so the
        // page only works inside that window.
        var back = Buttons.Normal("Back").Calls<AccessoryShop>(shop => shop.ClosePage());
        (back.Icon, back.Anchor, back.Position) = (Assets.Texture("icons/back"), Anchor.TopLeft, new(Look.Normal, -Look.Normal));
        // Here the card is as high as the whole shelf. Of the cards built in this class, only this
        // one sets IsAlone on its previewer.
        var (card, background, previewer) = GoodsPieces.Card("Card", CardWidth, ShelfHeight);
        (card.Anchor, previewer.IsAlone) = (Anchor.TopLeft, true);
        var (label, time) = (GoodsPieces.Label(), GoodsPieces.Time());
        (label.Anchor, label.Position) = (Anchor.TopRight, new(-Look.Normal, -Look.Normal));
        (time.Anchor, time.Position) = (Anchor.BottomLeft, new(Look.Normal, Look.Normal));
        // These are added after the preview, so they lie on top of it.
        foreach (var part in (SceneObject[])[back, label, time])
            card.Children.Add(part);
        var name = new Label("Name") { Text = "", Plain = true, Look = TextLook.Title, MaxWidth = Side };
        // Size starts at 1, the middle of 0.7 to 1.3. Height has a range around 0, from -0.3 to
        // 0.3.
        var (height, size) = (new SliderBar("Height") { Min = -0.3f, Max = 0.3f, Width = 160 },
            new SliderBar("Size") { Min = 0.7f, Max = 1.3f, Value = 1, Width = 160 });
        // AccessoryPage is attached at the end of this method, so the click searches for it
        // upwards from the button. The saving row comes back separately and is placed above the
        // button.
        var buy = GoodsPieces.Buy(Side, button => button.FindAbove<AccessoryPage>()?.Purchase(), out var saving);
        var wearText = new Label("Text") { Text = "", Look = TextLook.Body, Color = Look.OnAccent };
        var wear = new PushButton("Wear") { Look = ButtonLook.Accent, Width = Side, Height = 80,
            Children = { wearText } }.Calls<AccessoryPage>(page => page.ChangeWear());
        // Going back on the device invokes the page's own back button, so both ways run the same
        // ClosePage.
        var page = new Box("Page")
        {
            Anchor = Anchor.Fill, Components = { new BackButtonHandler { InvokedButton = back } },
            Children =
            {
                card,
                new Column("About")
                {
                    Anchor = Anchor.TopRight, Width = Side, Spacing = Look.Large, Align = Align.TopLeft,
                    Children = { name, new Panel("Sizes") { Look = PanelLook.Inset, Width = Side, Align = Align.Left,
                        Children = { Setting("move-vertical", TM.N_("Height"), height), Setting("scale", TM.N_("Size"), size) } } },
                },
                new Column("Buy") { Anchor = Anchor.BottomRight, Spacing = Look.Normal, Children = { saving, buy, wear } },
            },
        };
        // Added last, because it needs the finished controls. The badge, time and buy components
        // are read from the objects that carry them.
        page.Add(new AccessoryPage
        {
            Name = name, Previewer = previewer, Background = background, Label = label.Get<ShopItemBadge>()!,
                TimeLeft = time.Get<TimeLeft>()!,
            Height = height, Size = size,
            Buy = buy.Get<BuyButton>()!, Wear = wear, WearText = wearText,
        });
        return page;

        // The text also becomes the name of the row. Slider and step buttons must stay direct
        // children of it, because Step looks for its slider through the parent.
        static Row Setting(string icon, string text, SliderBar slider) =>
            new(text) { Spacing = Look.Medium,
                Children = { Pieces.Icon(icon, Look.FaintText), new Label("Text") { Text = text, Width = 104 }, Step("minus", -1), slider,
                    Step("plus", 1) } };

        // The parent of the clicked button is the setting's row, and the one slider below it is
        // the one to move. Only the direction, -1 or 1, is passed on; AccessoryPage decides how
        // far a step goes.
        static PushButton Step(string icon, int direction) =>
            new(icon) { Look = ButtonLook.Quiet, Size = new(40), Padding = 0, Icon = Assets.Texture("icons/" + icon),
                OnClick = button => button.FindAbove<AccessoryPage>()?.Step(button.Object.Parent!.GetBelow<Slider>()!, direction) };
    }

    /// <summary>Replaces the second row of items.</summary>
    static Panel BundleOffer()
    {
        var (name, discount) = (new Label("Name") { Text = "", Plain = true, Look = TextLook.Title },
            new Label("Discount") { Text = "", Plain = true, Look = TextLook.Number });
        var buy = GoodsPieces.Buy(440, button => button.FindAbove<BundleOffer>()?.Purchase(), out var saving);
        var time = GoodsPieces.Time();
        var tag = new Row("Tag") { Padding = new(Look.Medium, Look.Tiny),
            Components = { new Image { Color = Look.Warning, Radius = Look.SmallRadius } }, Children = { discount } };
        // Anchored at the bottom with the height of one cell, it covers exactly the second row: of
        // 700 plus a gap, the upper 350 and the gap stay free.
        var offer = new Panel("Offer")
        {
            Anchor = Anchor.BottomLeft, Size = new(ShelfWidth, CellHeight), Look = PanelLook.Inset, Padding = new(Look.Huge, Look.Large),
            Children =
            {
                new Row("Deal")
                {
                    // The panel's side padding is taken off twice, so the row fills the inside and
                    // the spacer pushes the buy button to the right end.
                    Width = ShelfWidth - 2 * Look.Huge,
                    Children = { new Column("About") { Spacing = Look.Medium, Align = Align.Left,
                        Children = { name, new Row("Price") { Spacing = Look.Normal, Children = { tag, saving } }, time } },
                        new Spacer(), buy },
                },
            },
        };
        offer.Add(new BundleOffer
        {
            Name = name, Discount = discount, TimeLeft = time.Get<TimeLeft>()!, Buy = buy.Get<BuyButton>()!,
        });
        return offer;
    }

    /// <summary>
    /// Prices.Question builds the dialog around the "Things" row, which is empty at first.
    /// AccessoryPurchase gets that row together with a card template to fill it.
    /// </summary>
    static AccessoryPurchase Purchase()
    {
        var (things, time) = (new Row("Things") { Spacing = Look.Small }, GoodsPieces.Time());
        (time.Anchor, time.Position) = (Anchor.BottomLeft, new(Look.Small, Look.Small));
        var panel = Prices.Question("Purchase", things, out var window);
        // This needs a child named "Picture" in the dialog that Prices.Question returns. Without
        // it, opening the shop's construction fails here on null.
        panel.Find("Picture")!.Children.Add(time);
        // Only the card is passed on, without its background and previewer, so these have to be
        // found on the card when it is used.
        return panel.Add(new AccessoryPurchase
        {
            Window = window, Things = things, CardTemplate = GoodsPieces.Card("Card", Prices.PictureWidth, Prices.PictureHeight).Card,
            TimeLeft = time.Get<TimeLeft>()!, BoughtTemplate = Bought(),
        });
    }

    static EquipConfirmation Question()
    {
        var (card, background, previewer) = GoodsPieces.Card("Card", 320, 360);
        var name = new Label("Name") { Text = "", Plain = true, Look = TextLook.Title };
        var yes = Buttons.Accent("Put on").Calls<EquipConfirmation>(question => question.Answer(true));
        var no = Buttons.Cancel("Not now").Calls<EquipConfirmation>(question => question.Answer(false));
        // Going back on the device invokes "Not now", so leaving the question this way counts as
        // the answer false.
        return new Panel("Question")
        {
            Anchor = Anchor.Center, Look = PanelLook.Dialog, MinWidth = 600, Components = { new BackButtonHandler { InvokedButton = no } },
            Children = { name, card, new Label("Text") { Text = "Wear it now?" },
                new Row("Answers") { Spacing = Look.Normal, Children = { yes, no } } },
        }.Add(new EquipConfirmation { Name = name, Background = background, Previewer = previewer });
    }

    /// <summary>A click continues.</summary>
    static PurchasedItemsPopup Bought()
    {
        // The size is replaced by the anchor afterwards, but it still matters: Back has already
        // used it to make the rays 1.5 times 1920, which is 2880. Radius 0 removes the round
        // corners of a card.
        var (back, background) = GoodsPieces.Back("Back", 1920, 1200);
        (back.Anchor, back.Radius) = (Anchor.Fill, 0);
        var picture = new TextureView("Preview") { Anchor = Anchor.Fill };
        var previewer = picture.Add(new OutfitPreviewer { Picture = picture });
        var name = new Label("Name") { Text = "", Plain = true, Look = TextLook.Title, TextSize = 56 };
        var group = new CanvasGroup();
        // The group covers the figure and the name but not the background, so the popup can change
        // those two together.
        var middle = new Column("Middle") { Anchor = Anchor.Center, Align = Align.Center, Components = { group },
            Children = { new Box("Frame") { Size = new(640, 720), Children = { picture } }, name } };
        var skip = new Button { OnClick = static clicked => clicked.FindAbove<PurchasedItemsPopup>()?.Skip() };
        // Transparent and last in the list of children, this picture lies over everything and
        // takes a click at any point. The back handler below uses the same button, so going back
        // also skips.
        var everywhere = new Picture("Skip") { Anchor = Anchor.Fill, Color = Color.Clear, KeepAspect = false, ReceivesPointer = true,
            Components = { skip } };
        return new Box("Bought") { Anchor = Anchor.Fill, Components = { new BackButtonHandler { InvokedButton = skip } },
            Children = { back, middle, everywhere } }
            .Add(new PurchasedItemsPopup { Background = background, Middle = group, Previewer = previewer, Name = name });
    }

    /// <summary>At the right edge of the lobby.</summary>
    internal static Box NewThings()
    {
        var close = Buttons.Close().Calls<NewItemsPopup>(things => things.Close());
        // Starts empty. NewItemsPopup gets it along with the cell template.
        var row = new Row("Things") { Spacing = Look.Medium };
        var panel = new Panel("Panel")
        {
            Anchor = Anchor.Right, Position = new(-Look.Large, 0), Look = PanelLook.Card, Align = Align.Left,
            Children = { new Label("Title") { Text = "Something to wear?", Look = TextLook.Header }, row, close },
        };
        // The root fills the screen while the panel keeps to the right edge. The cells are the
        // shop's own in a smaller size, 164 by 230, and a click on one opens it in the same way.
        return new("NewThings")
        {
            Anchor = Anchor.Fill, Components =
                { new NewItemsPopup { Panel = panel, Row = row, CellTemplate = GoodsPieces.Cell(164, 230) } },
            Children = { panel },
        };
    }
}
