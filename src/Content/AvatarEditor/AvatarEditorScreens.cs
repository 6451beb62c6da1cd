/*
 * Builds the avatar editor: a strip of avatars at the bottom, buttons on the right, and windows
 * for buying, selling, resetting and taking a picture. The constructor creates the pieces first
 * and then hands them to AvatarRow and the controller, so those get finished references. Each
 * window comes from a static method that lays out the parts and adds a component which works with
 * them. The buttons are made before that component exists and receive it as the argument of their
 * callback. FillFrom lets other modules add their own buttons through Wishes.
 */
using System.Diagnostics.CodeAnalysis;
using Pavuro.Client.AvatarEditor;
using Pavuro.Client.Editor;
using Pavuro.Client.Inventory;
using Pavuro.Client.UI;
using Pavuro.Foundation;

namespace Pavuro.Content;

/// <summary>The screens of the avatar editor, and the windows for selling the avatar, buying others and taking its picture.</summary>
sealed class AvatarEditorScreens : ModeScreens
{
    /// <summary>
    /// ShopColumns is a float for the sums of widths and is cast to int where columns or slots are
    /// counted.
    /// </summary>
    const float SlotSize = 132, ShopColumns = 3, CellWidth = 348, CellHeight = 350;

    /// <summary>Frames an avatar in a window, with room for a hat.</summary>
    static readonly OutfitView whole = new(1.12f, 2.5f, 1.5f, 22);

    /// <summary>The buttons beside the avatar, from 0 to 100. Those that open other windows come first.</summary>
    internal ScreenSlot Wishes { get; }

    /// <summary>Visible while the player edits a part of the body.</summary>
    internal DesktopCubeModelingController Tools { get; } = EditScreens.BodyTools();

    /// <summary>
    /// The attribute lets callers create the screens without setting required members. The compiler
    /// doesn't check the promise, so a required member that is added later has to be set in here.
    /// </summary>
    [SetsRequiredMembers]
    internal AvatarEditorScreens() : base("AvatarEditMode")
    {
        var stand = new AvatarStand { Carousel = new() };
        // Tools is set by its initializer, which runs before this body.
        var tools = new MaterialsControllerEditMode { ModelToolsTemplate = Tools };
        MaterialScreens.AddTo(tools);
        var slots = new Row("Slots") { Anchor = Anchor.Left, Spacing = Look.Medium, Padding = new(Look.Medium / 2, 0) };
        // The mask cuts off slots that stick out of the strip. The image can't be seen but
        // receives the pointer, also in the gaps between the slots.
        var window = new Box("Window") { Height = SlotSize, Components = { new Image { Color = Color.Clear, ReceivesPointer = true },
            new Mask() }, Children = { slots } };
        var buttons = new Column("Buttons") { Spacing = Look.Small, Stretch = true, Width = 352 };
        // Has to exist before the first Add below. The numbers leave gaps, so that modules can put
        // buttons between these.
        Wishes = new(buttons);
        // Kept in a variable, because AvatarRow needs this button as well.
        var sell = Button("price", TM.N_("Sell avatar"), row => row.Sell());
        Wishes.Add(Button("shop", TM.N_("Buy avatars"), row => row.OpenShop()), at: 20);
        Wishes.Add(sell, at: 30);
        Wishes.Add(Button("run", TM.N_("Move"), row => row.ShowNextMovement()), at: 40);
        Wishes.Add(Button("camera", TM.N_("Take a profile picture"), row => row.TakePicture()), at: 50);
        Wishes.Add(Button("undo", TM.N_("Reset"), row => row.Reset()), at: 60);
        // One button for two uses: it is shown at the top right, and the back key invokes it.
        var leave = LobbyScreens.Leave();
        var row = new Box("Avatars")
        {
            Anchor = Anchor.Fill, Components = { new BackButtonHandler { InvokedButton = leave } },
            Children =
            {
                new Panel("Choice") { Anchor = Anchor.Bottom, Position = new(0, Look.Large), Look = PanelLook.Bar,
                    Padding = new(Look.Medium / 2, Look.Medium), Children = { window } },
                new Panel("Wishes") { Anchor = Anchor.Right, Position = new(-Look.Large, 0), Look = PanelLook.Bar, Padding = Look.Medium,
                    Children = { buttons } },
                new Row("Account") { Anchor = Anchor.TopRight, Position = new(-Look.Large, -Look.Large), Spacing = Look.Normal,
                    Children = { AccountPieces.GoldPill(), leave } },
            },
        };
        // SlotStep is the distance from one slot to the next: the slot's width and the spacing of
        // the row above. If one of them changes, the step has to follow, or scrolling by steps no
        // longer meets the slots.
        var avatars = row.Add(new AvatarRow
        {
            Stand = stand, Slots = slots, SlotTemplate = Slot(), SellButton = sell, SlotStep = SlotSize + Look.Medium,
            View = window.Add(new ScrollView { Content = slots.Rect, Horizontal = true, Vertical = false }),
        });
        // Gets the same stand, row and tools that are on the screen, so it works on these and not
        // on copies.
        Controller = new DesktopAvatarEditModeController { Stand = stand, Row = avatars, Tools = tools };
        Bottom.Add(row);
        // The buttons beside the avatar are on the right.
        Notices.News.Move(Anchor.TopLeft, new(Look.Large, -160), Align.TopLeft);
        Add(new ShortcutManager());
        Add(stand.Carousel);
        Add(stand);
        Add(tools);
        Add(LobbyScreens.QuitQuestion());
        AddWindow(Shop(), UIPushOption.Blocking);
        AddWindow(Selling(), UIPushOption.Blocking, UIGroupFlags.Popup);
        AddWindow(Resetting(), UIPushOption.Blocking, UIGroupFlags.Popup);
        AddWindow(ProfilePicture(), UIPushOption.Blocking, UIGroupFlags.Popup);
    }

    /// <summary>
    /// The methods themselves are passed, so a sample builds its own window and needs no editor.
    /// </summary>
    internal static IEnumerable<Sample> Samples =>
        [new("Sell an avatar", Selling, UIPushOption.Blocking), new("Avatars for sale", Shop, UIPushOption.Blocking),
            new("Reset an avatar", Resetting, UIPushOption.Blocking)];

    /// <summary>
    /// Hands the module these screens with their own type, so it can reach Wishes and Tools. The
    /// base class does its part first.
    /// </summary>
    private protected override void FillFrom(ModuleContent area)
    {
        base.FillFrom(area);
        area.FillAvatarEditor(this);
    }

    /// <summary>Gives a button the style of those beside the avatar. Their icons are aligned.</summary>
    internal static PushButton Wish(PushButton button, string icon)
    {
        (button.Height, button.Align) = (Look.ControlHeight, Align.Left);
        // Also used for buttons from elsewhere, such as the shop's, so height and alignment are
        // set here and not in Button.
        return LobbyScreens.Wide(button, icon);
    }

    /// <summary>
    /// The callback gets the AvatarRow as its argument, since the row doesn't exist yet when the
    /// constructor makes these buttons.
    /// </summary>
    static PushButton Button(string icon, string text, Action<AvatarRow> click) => Wish(Buttons.Normal(text).Calls(click), icon);

    /// <summary>
    /// Returns the component and not the button, as AvatarRow takes an AvatarSlot for its template.
    /// </summary>
    static AvatarSlot Slot()
    {
        var picture = new TextureView("Picture") { Anchor = Anchor.Fill, Radius = Look.SmallRadius };
        // Only the border has a colour; the area is clear, so the picture stays visible through
        // the frame.
        var frame = new Picture("Frame") { Anchor = Anchor.Fill, Color = Color.Clear, Radius = Look.SmallRadius, BorderWidth = 5,
            EdgeColor = Look.Accent, KeepAspect = false };
        return new PushButton("Avatar") { Look = ButtonLook.Quiet, Size = new(SlotSize), Padding = 0, Children = { picture, frame } }
            .Calls<AvatarSlot>(slot => slot.Choose()).Add(new AvatarSlot { Picture = picture, Frame = frame });
    }

    /// <summary>A window with large gaps.</summary>
    static Panel Window(string name, string title, params ReadOnlySpan<SceneObject> parts)
    {
        // Changes the spacing of the finished window, so everything else stays as in other
        // windows.
        var window = Pieces.Window(name, title, parts);
        window.Spacing = Look.Large;
        return window;
    }

    static Panel Selling()
    {
        var picture = new TextureView("Picture") { Size = new(360), Radius = Look.SmallRadius };
        // The obstacle's text starts empty and is filled through the controller, which holds the
        // label.
        var (name, obstacle) = (new TextField("Name") { Width = 480, Placeholder = "Name", CharacterLimit = 100 },
            new Label("Obstacle") { Text = "", Look = TextLook.Caption, MaxWidth = 480 });
        var sell = Buttons.Accent("Sell").Calls<SellAvatarController>(window => window.Sell());
        var remove = Buttons.Warning("Remove").Calls<SellAvatarController>(window => window.Remove());
        // Gives two things: the row for the window, and the price in it for the controller.
        var earnings = Prices.Earnings(out var price);
        var panel = Window("SellAvatar", TM.N_("Sell avatar"), picture, name, earnings, obstacle,
            new Row("Answers") { Spacing = Look.Normal, Children = { remove, sell } });
        // Added last, since it needs all parts. The text is looked up below the sell button, so
        // that button must go on containing one.
        panel.Add(new SellAvatarController
        {
            Picture = picture, NameField = name.Get<InputField>()!, SellButton = sell, SellButtonText = sell.GetBelow<Text>()!,
            RemoveButton = remove, Price = price, Obstacle = obstacle,
        });
        return panel;
    }

    static Panel ProfilePicture()
    {
        var picture = new TextureView("Picture") { Size = new(512), Radius = Look.SmallRadius };
        var panel = Window("ProfilePicture", TM.N_("Your profile picture"), picture,
            Buttons.Accent("Use it").Calls<AvatarPictureDialog>(window => window.Use()));
        // Shares the picture with the window: what the dialog puts into it is what the player sees
        // and accepts.
        panel.Add(new AvatarPictureDialog { Picture = picture });
        return panel;
    }

    /// <summary>
    /// Shows the avatar before and after, so the player can compare them prior to accepting. The
    /// loss is only confirmed by the warning button; Cancel just closes the window.
    /// </summary>
    static Panel Resetting()
    {
        var (now, then) = (AvatarView(400, 560), AvatarView(400, 560));
        var spinner = Pieces.Spinner(72);
        // Lies on the view of the result only. The handler holds it and can show or hide it.
        then.Children.Add(spinner);
        var accept = Buttons.Warning("Reset").Calls<ResetAvatarHandler>(window => window.Accept());
        var panel = Window("ResetAvatar", TM.N_("Reset this avatar?"),
            new Row("Both") { Spacing = Look.Large, Children = { Titled(TM.N_("Now"), now), Pieces.Icon("next", Look.FaintText, size: 48),
                Titled(TM.N_("After"), then) } },
            new Row("Answers") { Spacing = Look.Normal,
                Children = { Buttons.Cancel("Cancel").Calls<PopElement>(element => element.Pop()), accept } });
        // The previewers are found below the two views, where AvatarView put them. Without one
        // there, the handler would get null.
        panel.Add(new ResetAvatarHandler { Now = now.GetBelow<OutfitPreviewer>()!, Then = then.GetBelow<OutfitPreviewer>()!,
            Spinner = spinner,
            AcceptButton = accept });
        return panel;

        // The title is also the name of the object, so the two columns can be told apart.
        static Column Titled(string title, SceneObject avatar) =>
            new(title) { Spacing = Look.Small, Align = Align.Center,
                Children = { avatar, new Label("Title") { Text = title, Look = TextLook.Header } } };
    }

    /// <summary>
    /// Returns the ground. The previewer sits on the picture inside it, so callers get it with
    /// GetBelow.
    /// </summary>
    static Picture AvatarView(float width, float height)
    {
        var picture = new TextureView("Figure") { Anchor = Anchor.Fill };
        picture.Add(new OutfitPreviewer { Picture = picture, IsUrgent = true, View = whole });
        // Wider than the view: 400 gives 680. The mask in the frame cuts off the rest.
        var light = new Picture("Light") { Anchor = Anchor.Center, Sprite = Assets.Texture("effects/soft"), Size = new(1.7f * width),
            Color = Color.Hex("#4F7FC2").WithAlpha(0.5f) };
        // The picture lies beside the masked frame and not in it, so the mask cuts the light but
        // not the avatar.
        return new("Ground") { Size = new(width, height), Color = Look.Inset, Radius = Look.SmallRadius, KeepAspect = false,
            Children = { new Box("Frame") { Anchor = Anchor.Fill, Components = { new Mask() }, Children = { light } }, picture } };
    }

    static SceneObject Shop()
    {
        // Its columns must agree with the width of the shelf and with SlotsPerPage below.
        var slots = new Grid("Slots") { CellSize = new(CellWidth, CellHeight), Spacing = new(Look.Normal), Columns = (int)ShopColumns };
        var pages = new Label("Pages") { Text = "", Plain = true, Look = TextLook.Number };
        // PageButtons takes the label into its row. The shop also gets both, to write the page
        // number and to control the row.
        var turning = InventoryScreens.PageButtons(pages);
        var empty = new Label("Empty") { Anchor = Anchor.Center, Text = "Nobody is selling an avatar right now.", Look = TextLook.Header };
        // Exactly three columns and two rows: 3 * 348 = 1044 wide with two gaps, and 2 * 350 = 700
        // high with one. A third row would need changes here and in SlotsPerPage.
        var shelf = new Box("Shelf") { Size = new(ShopColumns * CellWidth + (ShopColumns - 1) * Look.Normal, 2 * CellHeight + Look.Normal),
            Children = { slots, empty } };
        (slots.Anchor, empty.Color) = (Anchor.TopLeft, Look.FaintText);
        // The slot's template is a bare box with its component; the look of an avatar for sale
        // comes from ItemTemplate.
        var inventory =
            new InventoryController { Slots = slots.Add(new InventorySlots { SlotTemplate = new Box("Slot").Add(new InventorySlot()) }) };
        var panel = Window("AvatarShop", TM.N_("Avatars"), shelf, turning);
        var gold = AccountPieces.GoldPill();
        (gold.Anchor, gold.Position) = (Anchor.TopRight, new(-96, -Look.Large));
        panel.Children.Add(gold);
        panel.Add(inventory);
        // Two rows of three make six avatars on a page. ItemTemplate and PopupTemplate are built
        // here once and handed over as templates.
        panel.Add(new AvatarShop { Inventory = inventory, ItemTemplate = Goods(), PopupTemplate = Offer(), PageButtons = turning,
            Pages = pages, Empty = empty, SlotsPerPage = 2 * (int)ShopColumns });
        return panel;
    }

    static AvatarShopPreviewItem Goods()
    {
        var (picture, price) = (new TextureView("Figure") { Anchor = Anchor.Fill, Margins = new(0, 0, 0, 48) }, Pieces.Number());
        var gold = AccountPieces.Gold(price);
        (gold.Anchor, gold.Position) = (Anchor.Bottom, new(0, Look.Small));
        // Narrower than the cell by a gap on each side, so long names don't touch the neighbours.
        var name = Pieces.Name(TextLook.Caption, CellWidth - 2 * Look.Normal);
        (name.Anchor, name.Position) = (Anchor.Top, new(0, -Look.Small));
        // The inner Add puts the previewer on the picture and returns it, so the item gets it in
        // the same expression.
        return new PushButton("Avatar") { Anchor = Anchor.Fill, Padding = 0, Children = { picture, name, gold } }.Calls<AvatarShopPreviewItem>(
            item => item.OnPressed())
            .Add(new AvatarShopPreviewItem { Previewer =
                picture.Add(new OutfitPreviewer { Picture = picture, View = whole }), Price = price, Name = name });
    }

    /// <summary>
    /// Has two views of the avatar: a large one for this window and another inside the question
    /// template.
    /// </summary>
    static AvatarPurchasePopup Offer()
    {
        var (avatar, buy) = (AvatarView(480, 620), Prices.Button("Buy"));
        buy.Height = 72;
        // Only the component from the out parameter is needed here; the popup keeps it as its
        // template.
        Prices.Question("PurchaseAvatar", AvatarView(Prices.PictureWidth, Prices.PictureHeight), out var question);
        var name = Pieces.Name(TextLook.Header, 480);
        // Price is read from the button itself, so the button has to come from Prices.Button,
        // which puts a PriceLine on it.
        return Window("BuyAvatar", TM.N_("Play as this avatar?"), name, avatar, buy.Calls<AvatarPurchasePopup>(popup => popup.Purchase()))
            .Add(new AvatarPurchasePopup { Previewer = avatar.GetBelow<OutfitPreviewer>()!, Price = buy.Get<PriceLine>()!,
                Name = name, QuestionTemplate = question });
    }
}
