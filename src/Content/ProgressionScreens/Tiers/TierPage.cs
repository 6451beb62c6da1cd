/*
 * Builds the page with the rewards of a tier, and the windows for details, buying, missing gold
 * and testing. AddTo registers the windows for play and AddPage those that builders need as well.
 * Page and Details share Head, which shows the progress, and Buying, which holds the buttons;
 * clicks go to the component on the surrounding element. Experience, Items and
 * TierCelebration.RoleCard aren't shown themselves: they are templates for the cards in the list
 * of rewards.
 */
using Pavuro.Client.Inventory;
using Pavuro.Client.ProgressionScreens;
using Pavuro.Client.UI;
using Pavuro.Foundation;
using Pavuro.Model;

namespace Pavuro.Content;

/// <summary>The details of a tier, and the small windows for buying it.</summary>
static class TierPage
{
    /// <summary>Wide enough for a page full of rewards.</summary>
    const float Width = 1620, Height = 728, Side = 440, CardWidth = 264, CardHeight = 600;

    /// <summary>
    /// Passes the methods and not finished windows, so that a window is built when a sample is
    /// wanted. Each is then initialized with a fixed tier, a function for the price and an empty
    /// action. The price of 1,000,060 shows how a long number fits.
    /// </summary>
    internal static IEnumerable<Sample> Samples =>
    [
        new("Buy a tier", Purchase, UIPushOption.Blocking,
            window => window.Get<TierPurchasePopup>()!.Initialize(GamePassTier.Tier2, () => 140, () => { })),
        new("Not enough gold for a tier", NotEnoughGold, UIPushOption.Blocking,
            window => window.Get<TierPurchaseNotEnoughGoldErrorPopup>()!.Initialize(GamePassTier.Tier3, () => 1_000_060, () => { })),
        new("Test a tier", Test, UIPushOption.Blocking),
    ];

    /// <summary>
    /// The page itself is missing here, because AddPage registers it. A play mode needs both calls
    /// to have all the windows.
    /// </summary>
    internal static void AddTo(PlayModeScreens screens)
    {
        screens.AddWindow(Details(), UIPushOption.Blocking);
        screens.Add(new TierOffers());
        screens.AddWindow(Purchase(), UIPushOption.Blocking);
        screens.AddWindow(NotEnoughGold(), UIPushOption.Blocking);
        screens.AddWindow(Test(), UIPushOption.Blocking);
    }

    /// <summary>Builders use this page, too.</summary>
    internal static void AddPage(ModeScreens screens)
    {
        // The page hides what is open below it except for the bottom of the stack, while the two
        // smaller windows block without hiding.
        screens.AddWindow(Page(), UIPushOption.HideAllExceptStackBottom | UIPushOption.Blocking);
        screens.AddWindow(AllItems(), UIPushOption.Blocking);
        screens.AddWindow(Information(), UIPushOption.Blocking);
    }

    static Panel Page()
    {
        // Created here and not in Head, because the shop component needs it too. It is narrower
        // than the column by Look.Huge, to fit into the inset panel.
        var all = new Label("All") { Text = "", Look = TextLook.Caption, MaxWidth = Side - Look.Huge };
        var ((head, progress), (list, view)) = (Head(all), Rewards(out var culler));
        var buying = Buying();
        // The fixed height gives the spacer room to grow, which pushes the buttons to the lower
        // edge, however long the head is.
        var about = new Column("Tier")
        {
            Width = Side, Height = Height - 2 * Look.Large, Spacing = Look.Large, Align = Align.TopLeft,
            Children = { head, new Spacer(), buying },
        };
        var information = new PushButton("Information")
        {
            Look = ButtonLook.Quiet, Size = new(44), Padding = 0, Icon = Assets.Texture("icons/info"),
            Components = { new ToolTip { Text = "How tiers work" } },
        }.Calls<GamePassesShop>(page => page.ShowGamePassShopInformationPopup());
        var rewards = new Column("Rewards")
        {
            Spacing = Look.Medium, Align = Align.TopLeft,
            Children =
            {
                new Row("Head") { Height = 44, Spacing = Look.Small,
                    Children = { new Label("Header") { Text = "What you get", Look = TextLook.Header }, information } },
                view,
            },
        };
        // Has a height but no width: the two columns determine it.
        return new Panel("TierPage")
        {
            Anchor = Anchor.Center, Look = PanelLook.Dialog, Height = Height,
            Components =
            {
                new GamePassesShop
                {
                    // The three templates have the same size, 264 by 600, so that cards of
                    // different kinds line up in the row. They aren't children of the page, and
                    // the component gets them as patterns to copy.
                    Progress = progress, CrystalAmount = all, PurchaseButton = buying.Get<GamePassesPurchaseButton>()!, TierList = list,
                    ContentCuller = culler, SpawnRoleRewardInfoTemplate = TierCelebration.RoleCard(CardWidth, CardHeight),
                    XpRewardInfoTemplate = Experience(), ItemsRewardInfoTemplate = Items(),
                },
            },
            Children = { new Row("Columns") { Spacing = Look.Large, Align = Align.TopLeft, Children = { about, rewards } } },
        }.WithCross();
    }

    /// <summary>The ways to reach a tier.</summary>
    static Panel Information()
    {
        return new Panel("TierInformation")
        {
            Anchor = Anchor.Center, Look = PanelLook.Dialog, Spacing = Look.Large, Align = Align.TopLeft,
            Components = { new TierInformation() },
            Children =
            {
                new Label("Title") { Text = "How tiers work", Look = TextLook.Title },
                Way("crystal", TM.N_("Collect crystals in this game: enough of them, and the next tier is yours for good.")),
                Way("gold", TM.N_("Or buy it with gold. Each crystal that you have makes it cheaper.")),
                Way("gift", TM.N_("The next tier can often be tried for free, until you die.")),
                Way("experience", TM.N_("Every tier gives you XP and unlocks classes and items.")),
            },
        }.WithCross();

        // The name of the icon also names the row, so two ways with the same icon would have the
        // same name.
        static Row Way(string icon, string text) => new(icon) { Spacing = Look.Normal,
            Children = { Pieces.Icon(icon, size: 44), new Label("Text") { Text = text, MaxWidth = 640 } } };
    }

    /// <summary>For players who want to use something that requires a higher tier.</summary>
    static Panel Details()
    {
        // Passes no extra text to Head, so the panel with the progress ends with the bar.
        var ((head, progress), buying) = (Head(null), Buying());
        // The text of the button is a label of its own, because the component needs a reference to
        // it to write the name of the tier.
        var (text, next) = (new Label("Locked") { Text = "", MaxWidth = Side, Align = Align.Center },
            new Label("Text") { Text = "", Color = Look.OnAccent });
        var go = new PushButton("Next") { Look = ButtonLook.Accent, FlexibleWidth = 1, Height = 72, Children = { next } }
            .Calls<TierDetailsPopup>(popup => popup.ShowLockedTier());
        var more = new PushButton("More") { Text = "What you get", FlexibleWidth = 1 }.Calls<TierDetailsPopup>(popup => popup.ShowTier());
        // Side is the width of the content, and 2 * Look.Large is added for the margins, so head
        // and buttons are as wide as on the page.
        return new Panel("TierDetails")
        {
            Anchor = Anchor.Center, Look = PanelLook.Dialog, Width = Side + 2 * Look.Large, Spacing = Look.Normal,
            Components =
            {
                new TierDetailsPopup
                {
                    Progress = progress, PurchaseButton = buying.Get<GamePassesPurchaseButton>()!, LockedDescriptionText = text,
                    LockedButton = go,
                    LockedButtonText = next,
                },
            },
            Children = { head, text, go, buying, more },
        }.WithCross();
    }

    /// <summary>The player's progress.</summary>
    /// <param name="more">Text below it.</param>
    static (Column Head, TierProgress Progress) Head(Label? more)
    {
        // The parts are created first and the component last, because it needs references to them
        // all. The texts are empty until TierProgress fills them.
        var (emblem, tier, time) = (TierPieces.Emblem(116), new Label("Tier") { Text = "", Look = TextLook.Title },
            new Label("Time") { Text = "", Look = TextLook.Caption });
        var closed = new Picture("Lock")
        {
            Anchor = Anchor.BottomRight, Size = new(44), Color = "#141B24", Radius = 22, KeepAspect = false,
            Children = { new Picture("Icon") { Anchor = Anchor.Center, Sprite = Assets.Texture("icons/lock"), Size = new(30) } },
        };
        // A child of the emblem, so that it stays at its lower right corner wherever the emblem
        // goes.
        emblem.Object.Children.Add(closed);
        var (header, count) = (new Label("Header") { Text = "" }, Pieces.Number());
        var (way, bar) = AccountPieces.Bar(22, Look.Accent);
        // The spacer pushes the icon and the number to the right edge, while the header stays on
        // the left.
        var crystals = new Row("Head")
        {
            FlexibleWidth = 1, Spacing = Look.Small, Children = { header, new Spacer(), Pieces.Icon("crystal", size: 28), count },
        };
        var progress = new Panel("Progress")
        {
            Look = PanelLook.Inset, FlexibleWidth = 1, Padding = Look.Normal, Spacing = Look.Medium, Align = Align.TopLeft,
            Children = { crystals, way },
        };
        // Must come after the bar has been added, to appear below it.
        if (more != null)
            progress.Children.Add(more);
        var text = new Column("Text") { Align = Align.Left, Children = { tier, time } };
        var head = new Column("Progress")
        {
            FlexibleWidth = 1, Spacing = Look.Large, Align = Align.TopLeft,
            Children = { new Row("Head") { Spacing = Look.Normal, Children = { emblem.Object, text } }, progress },
        };
        // Add returns the component, so a single expression yields both the column for the layout
        // and the progress for the caller's wiring.
        return (head, head.Add(new TierProgress
        {
            Emblem = emblem, Lock = closed, HeaderText = tier, UnlockTimeText = time, ProgressHeader = header, ProgressText = count,
            ProgressBar = bar,
        }));
    }

    /// <summary>A row that can be longer than its window, and scrolls.</summary>
    static (Row List, Box View) Rewards(out GamePassesShopContentCuller culler)
    {
        // Starts empty, as TierList of the shop. It has no width of its own, because that depends
        // on the number of cards.
        var list = new Row("List") { Anchor = Anchor.Left, Spacing = Look.Normal, Height = CardHeight };
        var view = new ScrollView { Content = list.Rect, Horizontal = true, Vertical = false };
        culler = new() { View = view };
        // What remains next to the left column: 1620 - 440 = 1180, minus Look.Large three times,
        // for both margins and the gap between the columns. The mask cuts off cards outside of the
        // window, and the transparent image lets the gaps between them be dragged.
        return (list, new("Window")
        {
            Size = new(Width - Side - 3 * Look.Large, CardHeight),
            Components = { new Image { Color = Color.Clear, ReceivesPointer = true }, new Mask(), view, culler }, Children = { list },
        });
    }

    /// <summary>
    /// The buttons for the possible states, one below the other, with GamePassesPurchaseButton on
    /// the column around them. That component receives them all and can switch between them.
    /// </summary>
    static Column Buying()
    {
        // The bubble's lower edge is tied to the upper edge of the column, so it stands above the
        // buttons and doesn't cover them.
        var tip = TierPieces.Tip(Side);
        var buy = Wide(Prices.Button("Buy"), button => button.OnButtonPress());
        // Looks blocked but can be pressed, and reports that to a method of its own.
        var disabled = Wide(Prices.Blocked("Locked"), button => button.OnDisabledButtonPressed());
        var tryOut = Wide(new("Free try") { Text = "Free try", Icon = Assets.Texture("icons/gift") }, button => button.OnFreeTryPressed());
        var tried = new Label("Tried") { Text = "Yours until you respawn", Look = TextLook.Caption, Color = Look.Accent };
        // The switch finds the component above it and passes its new value. Without one, the
        // change has no effect.
        var test = new Switch("Test")
        {
            Text = "Try the game out with it",
            OnChange = toggle => toggle.FindAbove<GamePassesPurchaseButton>()?.OnTestButtonPressed(toggle.Value),
        };
        var purse = new Row("Purse") { FlexibleWidth = 1, Spacing = Look.Small,
            Children = { new Label("Text") { Text = "You have", Look = TextLook.Caption }, new Spacer(), AccountPieces.GoldPill() } };
        (tip.Rect.Anchor, tip.Rect.AnchoredPosition) = (new(new(0.5f, 1), new(0.5f, 1), new(0.5f, 0)), new(0, Look.Small));
        return new("Buying")
        {
            FlexibleWidth = 1, Spacing = Look.Medium,
            Components =
            {
                new GamePassesPurchaseButton
                {
                    // Both price lines come from the buttons that Prices makes. The ! relies on
                    // that: a button without a PriceLine would leave a null here.
                    PurchaseButton = buy, PriceText = buy.Get<PriceLine>()!, DisabledPurchaseButton = disabled,
                    DisabledPriceText = disabled.Get<PriceLine>()!,
                    FreeTryButton = tryOut, FreeTrySign = AdScreens.Sign(tryOut), FreeTryActivated = tried, Purse = purse,
                    InformationTextBubble = tip, TestToggle = test.Get<Toggle>()!,
                },
            },
            Children = { test, tried, buy, disabled, tryOut, purse, tip.Object },
        };

        // Gives the three buttons the same size and sends their clicks to the purchase component.
        static PushButton Wide(PushButton button, Action<GamePassesPurchaseButton> action)
        {
            (button.FlexibleWidth, button.Height) = (1, 72);
            return button.Calls(action);
        }
    }

    /// <summary>
    /// The card for the XP of a tier, a template for the page. The row for "Received" and the
    /// button for the options are given to the component, which can hide them.
    /// </summary>
    static Panel Experience()
    {
        var (amount, bonus) = (new Label("Amount") { Text = "", Plain = true, Look = TextLook.Title, TextSize = 56 },
            new Label("Bonus") { Text = "", Look = TextLook.Caption, Color = "#D9C2FF", MaxWidth = CardWidth - Look.Large,
                Align = Align.Center });
        var claimed = new Row("Claimed") { Spacing = Look.Tiny,
            Children = { Pieces.Icon("confirm", Look.Confirm, 28),
                new Label("Text") { Text = "Received", Look = TextLook.Caption, Color = Look.Text } } };
        var change = Buttons.Normal("Change").Calls<GamePassesXpRewardInfo>(info => info.OnOptionsButtonPress());
        return new("Experience")
        {
            Look = PanelLook.Card with { Color = "#4A3480" }, Size = new(CardWidth, CardHeight), Align = Align.Center, Spacing = Look.Small,
            Components = { new GamePassesXpRewardInfo { Amount = amount, BonusAmount = bonus, Claimed = claimed, OptionsButton = change } },
            Children = { Pieces.Icon("experience", "#C9A9FF", 110), amount,
                new Label("Unit") { Text = "XP", Look = TextLook.Header }, bonus, claimed, change },
        };
    }

    /// <summary>One kind of object or item that the tier unlocks, and their number.</summary>
    static Panel Items()
    {
        // The model is as wide as the card minus Look.Large, like the button below it.
        var (header, amount, model) = (new Label("Header") { Text = "", Look = TextLook.Header }, Pieces.Number(),
            Model(CardWidth - Look.Large, 220));
        var background = new Picture("Background") { Anchor = Anchor.Fill, Radius = Look.Radius, KeepAspect = false };
        var all = new PushButton("Show") { Text = "Show", Width = CardWidth - Look.Large }
            .Calls<TierUnlockedItemsRewardInfo>(items => items.OnSeeItemsButtonPressed());
        // The two spacers share the free height, so the header, the model and the number are
        // centered in the space above the button, and the button stays at the bottom.
        return new("Items")
        {
            Look = PanelLook.Card with { Color = Color.White.WithAlpha(0.1f) }, Size = new(CardWidth, CardHeight), Padding = Look.Medium,
            Align = Align.Center, Spacing = Look.Medium,
            Components = { new TierUnlockedItemsRewardInfo { Header = header, ItemAmountText = amount,
                Previewer = model.Get<InventoryItemPreviewer>()!, Background = (Image)background,
                TierColors = TierPieces.CardColors } },
            Children = { background, new Spacer(), header, model, amount, new Spacer(), all },
        };
    }

    static Panel AllItems()
    {
        // Four cells of 260 take 1040, plus three gaps of Look.Medium. The model of 236 leaves 12
        // on each side of a cell.
        var list = new Grid("Items") { Columns = 4, CellSize = new(260, 260), Spacing = new(Look.Medium) };
        var (model, amount) = (Model(236, 190), Pieces.Number());
        var team = new Picture("Team") { FlexibleWidth = 1, Height = 6, Radius = 3, KeepAspect = false };
        // The template for a cell. It isn't in the grid, which stays empty until the popup fills
        // it.
        var element = new Panel("Item")
        {
            Look = PanelLook.Inset, Align = Align.Center, Spacing = Look.Tiny, Children = { team, model, amount },
            Components = { new TierUnlockedItemElement { Previewer = model.Get<InventoryItemPreviewer>()!, ItemAmountText = amount,
                TeamRequirementImage = (Image)team } },
        };
        return new Panel("TierItems")
        {
            Anchor = Anchor.Center, Look = PanelLook.Dialog, Padding = Look.Huge + Look.Normal,
            Components = { new TierUnlockedItemsPopup { ItemElementContainer = list, TierUnlockedItemElementTemplate = element } },
            Children = { list },
        }.WithCross();
    }

    /// <summary>A rotating model.</summary>
    static TextureView Model(float width, float height)
    {
        // The previewer sits on the picture that it draws into, so callers find it with Get on the
        // returned element. At 70 degrees per second, a full turn takes a little more than 5
        // seconds.
        var picture = new TextureView("Model") { Size = new(width, height) };
        picture.Add(new InventoryItemPreviewer { Picture = picture, DegreesPerSecond = 70 });
        return picture;
    }

    /// <summary>
    /// Question runs before the argument of Add is evaluated, so window is already set when the
    /// popup takes it. Add returns the popup, and Object leads back to the window that is
    /// registered.
    /// </summary>
    static SceneObject Purchase()
    {
        var emblem = TierPieces.Emblem(200);
        return Prices.Question("BuyTier", emblem.Object, out var window).Add(new TierPurchasePopup { Emblem = emblem, Window = window })
            .Object;
    }

    /// <summary>
    /// Built like Purchase, but with the component for missing gold. It has its own emblem, because
    /// both windows exist at the same time.
    /// </summary>
    static SceneObject NotEnoughGold()
    {
        var emblem = TierPieces.Emblem(200);
        return Prices.Question("NotEnoughGold", emblem.Object, out var window)
            .Add(new TierPurchaseNotEnoughGoldErrorPopup { Emblem = emblem, Window = window }).Object;
    }

    /// <summary>For builders, who test tiers for free.</summary>
    static SceneObject Test()
    {
        // Header and price start empty and are filled by the popup. The price has two parts: the
        // row goes into the layout, the line to the component.
        var (emblem, header, price) = (TierPieces.Emblem(200), new Label("Header") { Text = "", Look = TextLook.Title },
            GoodsPieces.Price(TextLook.Number, Look.Text, isShort: true));
        var (test, more) = (Buttons.Accent("Test it").Calls<TierTestDetailsPopup>(popup => popup.Test()),
            Buttons.Normal("What you get").Calls<TierTestDetailsPopup>(popup => popup.ShowTier()));
        // The component is added after WithCross, because Add returns the component and no longer
        // the panel.
        return new Panel("TestTier")
        {
            Anchor = Anchor.Center, Look = PanelLook.Dialog, MinWidth = 600, Spacing = Look.Normal,
            Children =
            {
                header, emblem.Object,
                Prices.PlayersPay(price.Row),
                new Label("Text") { Text = "You try it out for free.", Look = TextLook.Caption },
                new Row("Answers") { Spacing = Look.Normal, Children = { test, more } },
            },
        }.WithCross().Add(new TierTestDetailsPopup { Emblem = emblem, Header = header, Price = price.Line }).Object;
    }
}
