/*
 * Builds the interface for boosters: the window with its cards, the small offers after death, the
 * offer to keep boosters, the meters of active ones and the reminder. The two AddTo methods hook
 * it into the modes, where edit mode only gets the window. The builders lay out the elements and
 * pass references to them on to components such as BoostMenuItem and KeepOfferHandler, which fill
 * and switch them while the game runs. Elements that are needed several times are handed over as
 * templates. Icons and colors come from one table, looks.
 */
using Pavuro.Client.Avatars;
using Pavuro.Client.Flow;
using Pavuro.Client.GameModes;
using Pavuro.Client.Inventory;
using Pavuro.Client.Progression;
using Pavuro.Client.ProgressionScreens;
using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Content;

/// <summary>Boosters, which give players more of something for a while: where to get them, and which are active.</summary>
static class BoostScreens
{
    /// <summary>
    /// Also determines the width of the text in a card, which is this minus the padding on both
    /// sides.
    /// </summary>
    const float CardWidth = 188;

    /// <summary>
    /// Every builder here that shows a particular booster takes its icon from this table. Meters
    /// looks up each type of BoostController.BoostPriorityList without a check, so a type in that
    /// list needs an entry here, or building the play screens throws.
    /// </summary>
    static readonly Dictionary<BoostType, (string Icon, Color Light)> looks = new()
    {
        [BoostType.ExtraHealthFloatMultiplier] = ("health", "#FF6B6F"),
        [BoostType.MovementSpeedFloatMultiplier] = ("run", "#FFC94D"),
        [BoostType.AmmoIntMultiplier] = ("ammo", "#FF9A4D"),
        [BoostType.JumpPowerFloatMultiplier] = ("jump", "#6BD6FF"),
        [BoostType.GameCoinsIntMultiplier] = ("coin", "#FFE36B"),
        [BoostType.PoisonResistPercentage] = ("poison-proof", "#7BE87F"),
        [BoostType.XRayVision] = ("eye", "#C79BFF"),
    };

    /// <summary>
    /// Each sample names a builder, how its window is pushed and what to do once it exists. The
    /// purchase popup shows the first booster in sorted order, so that sample needs at least one.
    /// </summary>
    internal static IEnumerable<Sample> Samples =>
    [
        new("Boosters", Window, UIPushOption.Blocking, FillWithAll),
        new("Buying a booster", Purchase, UIPushOption.Blocking, popup => popup.Get<BoostPurchasePopup>()!.Initialize(All[0])),
    ];

    /// <summary>
    /// Asks the local player anew on each use, so it must not be read before there is one.
    /// </summary>
    static Boost[] All => [.. BoostMenuController.Sort(QBGameControllerBase.LocalPlayer.BoostController.GetAllBoosts())];

    /// <summary>Builders can try the boosters that they offer.</summary>
    internal static void AddTo(EditModeScreens screens) => screens.AddWindow(Window(), UIPushOption.Blocking);

    internal static void AddTo(PlayModeScreens screens)
    {
        screens.AddWindow(Window(), UIPushOption.Blocking);
        // The menu and the lobby each get a button of their own from Opener, since an element has
        // only one place in the tree.
        screens.MenuButtons.Add(LobbyScreens.Wide(Opener(), "booster"), at: 45);
        // Not every mode has lobby buttons. Without them, the window opens from the menu only.
        if (screens.LobbyButtons is { } lobby)
        {
            // In the lobby the button has an icon too, and the minimum width is lifted so that it
            // can be as narrow as its content.
            var button = Opener();
            (button.Icon, button.MinWidth) = (Assets.Texture("icons/booster"), 0);
            lobby.Add(button, at: 50);
        }
        screens.Death.Add(SmallOffers(), at: 50);
        // The step holds the finished offer only as a template, so it isn't part of the death
        // screen yet.
        screens.DeathSteps.Add(new Box("Keep") { Components = { new KeepOffer { Template = Keep() } } });
        screens.PlayerMeters.Add(Meters(), at: 10);
        screens.Display.Add(Reminder(screens.IsTouch), at: -5);
    }

    /// <summary>The icon of a booster. Code sets which one.</summary>
    internal static BoostPicture Icon(float size, Color color)
    {
        // Returns the component, not the picture, because callers keep it to set the booster
        // later. They place it through its Object. The sprites of all boosters are handed over at
        // once, so changing the booster needs no further lookup.
        var picture = new Picture("Icon") { Size = new(size), Color = color };
        return picture.Add(new BoostPicture { Image = picture,
            Sprites = looks.ToDictionary(look => look.Key, look => (Sprite?)Assets.Texture("icons/" + look.Value.Icon)) });
    }

    static void FillWithAll(SceneObject window)
    {
        // Fills the window first and then changes the player's boosters, so that the sample shows
        // one active card among the others. Removing has to come before activating, or it would
        // take away the new booster too. This changes the real local player.
        window.GetBelow<BoostMenuController>(includeInactive: true)!.Fill(All);
        QBGameControllerBase.LocalPlayer.BoostController.RemoveAllBoosts();
        QBGameControllerBase.LocalPlayer.BoostController.ActivateBoost(BoostType.MovementSpeedFloatMultiplier);
    }

    static PushButton Opener()
    {
        // A click goes to the ActivateEvent that is added next, which knows that the booster menu
        // is to open.
        var button = Buttons.Normal("Boosters").Calls<ActivateEvent>(static opener => opener.Activate());
        button.Add(new ActivateEvent { ActivateTarget = ActivateUIElement.BoosterMenu });
        button.Add(new BoostMenuButton());
        var count = new Label("Count") { Anchor = Anchor.Center, Text = "", Plain = true, TextSize = 22, Color = Look.OnAccent };
        // A radius of 16 is half of the size, which makes the mark a circle. It sits at the corner
        // of the button, and the notification display gets it together with its count, whose text
        // is empty until then.
        var mark = new Picture("Mark") { Anchor = Anchor.TopRight, Position = new(10, 10), Size = new(32), Color = Look.Accent, Radius = 16,
            KeepAspect = false, Children = { count } };
        button.Children.Add(mark);
        button.Add(new BoostNotificationDisplay { Mark = mark, Count = count });
        return button;
    }

    /// <summary>Between the cause of death and the respawn button. Each offer only has its icon and price.</summary>
    static Row SmallOffers()
    {
        // The item is a template and is not a child of the row. The controller sits on the same
        // row that it fills, unlike in Offers, where the row for the cards is inside a column.
        var (icon, text, buy) = (Icon(36, Look.Text), new ToolTip(),
            Prices.Button("Buy", text: "").Calls<BoostMenuItem>(item => item.Buy()));
        (buy.Height, buy.MinWidth) = (48, 0);
        var watch = new PushButton("Watch") { Icon = Assets.Texture("icons/film"), Height = 48, Padding = Look.Small,
            Components = { new ToolTip { Text = "Watch an advertisement instead" } } }.Calls<BoostMenuItem>(item => item.WatchAd());
        var tryOut = new PushButton("Try") { Text = "Try", Height = 48 }.Calls<BoostMenuItem>(item => item.Try());
        var active = Pieces.Icon("confirm", size: 26);
        // The three buttons share one row, so that the item can treat all ways to get the booster
        // as one, apart from the sign for an active booster.
        var ways = new Row("Ways") { Spacing = Look.Small, Children = { buy, watch, tryOut } };
        // The transparent image catches the pointer in the gaps between the children, so that the
        // tooltip belongs to the whole item. It carries the explanation, as there is no room for a
        // description.
        var item = new Row("Boost") { Spacing = Look.Small, Children = { icon.Object, active, ways },
            Components = { new Image { Color = Color.Clear, ReceivesPointer = true }, text } };
        item.Add(new BoostMenuItem
        {
            Picture = icon, Explanation = text, Price = buy.Get<PriceLine>()!, Ways = ways, BuyButton = buy, WatchAdButton = watch,
            TryButton = tryOut,
            ActiveLooks = [active], PurchasePopup = Purchase(),
        });
        var offers = new Row("Boosts") { Spacing = Look.Large, FlexibleWidth = 1 };
        offers.Add(new BoostMenuController { ItemTemplate = item, Content = offers });
        offers.Add(new PausesCountdownOnHover());
        return offers;
    }

    /// <summary>
    /// Makes a new window on each call, for edit mode, play mode and the sample. The room of 40
    /// after the title keeps the gold display clear of the cross in the corner.
    /// </summary>
    static Panel Window() => new Panel("Boosters")
    {
        Anchor = Anchor.Center, Look = PanelLook.Dialog, Components = { new BoostWindow() },
        Children = { Offers("Boosters", TextLook.Title, roomAtEnd: 40),
            new Label("Note") { Text = "They last until you die.", Look = TextLook.Caption } },
    }.WithCross();

    /// <summary>All boosters of this game, side by side.</summary>
    /// <param name="roomAtEnd">Space after the title.</param>
    static Column Offers(string title, TextLook look, float roomAtEnd = 0)
    {
        // Starts empty. The controller puts the cards into it, made from the template.
        var offers = new Row("Offers") { Spacing = Look.Medium, Align = Align.Top, Stretch = true };
        return new("Boosts")
        {
            Spacing = Look.Normal, Align = Align.Center,
            Components = { new BoostMenuController { ItemTemplate = Card(), Content = offers } },
            Children =
            {
                new Row("Head")
                {
                    // The second number of the padding is the side after the title, so only that
                    // end moves inward.
                    Spacing = Look.Medium, FlexibleWidth = 1, Padding = new(0, roomAtEnd, 0, 0),
                    Children = { Pieces.Icon("booster", size: 36), new Label("Header") { Text = title, Look = look, FlexibleWidth = 1 },
                        AccountPieces.GoldPill() },
                },
                offers,
            },
        };
    }

    static SceneObject Card()
    {
        // The width leaves the card's padding free on both sides. The fixed height keeps the
        // buttons of neighboring cards level, however long their descriptions are.
        var (icon, text) = (Icon(64, Look.Text),
            new Label("Text") { Text = "", Look = TextLook.Caption, Color = Look.Text, Align = Align.Center,
                Width = CardWidth - 2 * Look.Medium, Height = 60 });
        // Fills the whole card and is its first child, so that it lies behind the rest. Together
        // with the row below, it is listed in ActiveLooks as part of how an active booster looks.
        var frame = new Picture("Frame") { Anchor = Anchor.Fill, Color = Look.Accent.WithAlpha(0.16f), Radius = Look.SmallRadius,
            BorderWidth = 2, EdgeColor = Look.Accent, KeepAspect = false };
        var active = new Row("Active")
        {
            Spacing = Look.Small, Height = Look.ControlHeight, Align = Align.Center,
            Children = { Pieces.Icon("confirm", size: 26), new Label { Text = "Active", Color = Look.Accent } },
        };
        var buy = Prices.Button("Buy", text: "").Calls<BoostMenuItem>(item => item.Buy());
        var watch = new PushButton("Watch") { Icon = Assets.Texture("icons/film"), Padding = Look.Medium,
            Components = { new ToolTip { Text = "Watch an advertisement instead" } } }.Calls<BoostMenuItem>(item => item.WatchAd());
        var tryOut = Buttons.Normal("Try").Calls<BoostMenuItem>(item => item.Try());
        // Buying and trying share the width equally and may shrink below their usual minimum. The
        // button for the advertisement only has an icon and keeps its own width.
        foreach (var button in (PushButton[])[buy, tryOut])
            (button.FlexibleWidth, button.MinWidth) = (1, 0);
        var ways = new Row("Ways") { Spacing = Look.Small, FlexibleWidth = 1, Children = { buy, watch, tryOut } };
        // The curve for the picture starts and ends at 1, so the icon returns to its normal size:
        // it swells to 1.4 at 0.12, dips to 0.92 at 0.26 and rests from 0.4 on.
        return new Panel("Boost")
        {
            Look = PanelLook.Inset, Width = CardWidth, Spacing = Look.Medium, Padding = new(Look.Medium, Look.Normal),
            Children = { frame, icon.Object, text, active, ways },
        }.Add(new BoostMenuItem
        {
            Picture = icon, Description = text, Price = buy.Get<PriceLine>()!, Ways = ways, BuyButton = buy, WatchAdButton = watch, TryButton = tryOut,
            ActiveLooks = [frame, active], PurchasePopup = Purchase(),
            ActivePictureSize = Curve.Smooth((0, 1), (0.12f, 1.4f), (0.26f, 0.92f), (0.4f, 1)),
        }).Object;
    }

    static SceneObject Purchase()
    {
        // The same icon is shown in the question and set by the popup. The window comes out of
        // Question, which runs before the popup is created in the argument of Add, so it is
        // already assigned there.
        var icon = Icon(140, Look.Text);
        return Prices.Question("BuyBoost", icon.Object, out var window).Add(new BoostPurchasePopup { Picture = icon, Window = window })
            .Object;
    }

    /// <summary>The boosters that end with the player's death, with an offer to keep them.</summary>
    static SceneObject Keep()
    {
        // Main is the way on without the boosters, and the offer is the way to keep them. The
        // handler below gets the latter as its button for the advertisement.
        var (keep, anew, timer) = (DeathScreens.Offer("Keep"), DeathScreens.Main("Continue without"), DeathScreens.Timer());
        anew.Icon = Assets.Texture("icons/play");
        var (header, slot) = (new Label("Header") { Text = "", Look = TextLook.Header },
            new Panel("Kept") { Look = PanelLook.Inset, Size = new(DeathScreens.SlotWidth, DeathScreens.SlotHeight) });
        // There is space for all boosters below the timer.
        var boosts = new Grid("Boosts") { Anchor = Anchor.Center, Position = new(0, -Look.Large), Columns = 4, CellSize = new(40),
            Spacing = new(Look.Small) };
        // A second, smaller set of icons in the corner, for when the class is shown. The large
        // grid is for boosters without a class picture.
        var beside = new Grid("ClassBoosts") { Anchor = Anchor.BottomRight, Position = new(-Look.Small, Look.Small), Columns = 3,
            CellSize = new(28), Spacing = new(Look.Tiny) };
        // One icon template for each type in the table, at a size of 48. The cells of the two
        // grids, 40 and 28, are smaller.
        var icons = boosts.Add(new BoostIconManager { BoosterIconTemplates = looks.ToDictionary(static look => look.Key,
            static look => (SceneObject)Pieces.Icon(look.Value.Icon, Look.Text, 48)) });
        // The avatar takes its height from the slot, so the slot has to be made first.
        var (avatar, tiers, role) = (RoleScreens.AvatarView(94, slot.Height), new List<SceneObject>(),
            new Box("Class") { Anchor = Anchor.Fill });
        // Adds the tier backgrounds to the box and also collects them in the list for the handler.
        // They come first so that the avatar lies over them, and the small icons over the avatar.
        RoleScreens.AddTiers(role, tiers);
        avatar.Anchor = Anchor.Center;
        role.Children.Add(avatar);
        role.Children.Add(beside);
        // The class fills the slot and goes in first, so that the boosters and the timer are drawn
        // over it.
        foreach (var part in (SceneObject[])[role, boosts, timer])
            slot.Children.Add(part);
        var bar = DeathScreens.Bar("KeepOffer", slot, DeathScreens.Reason(), header, DeathScreens.Buttons(anew, keep));
        // Going back means continuing without the boosters, so it never starts the advertisement.
        bar.Add(new BackButtonHandler { InvokedButton = anew });
        // The handler finds the fill and the text of the timer by type, so DeathScreens.Timer has
        // to contain both. The avatar already has a previewer, and the one added here is connected
        // to it.
        return bar.Add(new KeepOfferHandler
        {
            ContinueButton = anew, WatchAdButton = keep, AdSign = AdScreens.Sign(keep), TimerFill = timer.GetBelow<Image>()!,
            TimerText = timer.GetBelow<Text>()!, Header = header, BoostIcons = icons, Boosts = boosts,
            ClassBoosts = beside, Class = role, TierBackgrounds = tiers,
            Previewer = avatar.Add(new CurrentSpawnRolePreviewer { Previewer = avatar.Get<SpawnRolePreviewer>()! }),
            ContinuePopup = DeathScreens.Ready(),
        }).Object;
    }

    /// <summary>The active boosters, above the player's health: icons, with their descriptions beyond the edge of the screen.</summary>
    static Box Meters()
    {
        // Height of a row and also the width that stays visible, so a row that isn't slid out
        // shows as a square with its icon.
        const float Seen = 48;
        // The strip is anchored at the left edge of the box but positioned by its own right edge.
        // Moved by 48, it ends flush with the box, which is 48 wide, and everything longer sticks
        // out to the left, where the mask cuts it off. The transparent image catches clicks
        // between the rows.
        var strip = new Column("Strip")
        {
            Anchor = new(new(0, 0.5f), new(0, 0.5f), new(1, 0.5f)), Position = new(Seen, 0), Spacing = Look.Tiny, Stretch = true,
            Components = { new Image { Color = Color.Clear, ReceivesPointer = true } },
        };
        // Makes a row for each type from the start, in the order of the list. The meter in each
        // row knows its type and fills in the description.
        foreach (var type in BoostController.BoostPriorityList)
        {
            // Takes all spare width and doesn't wrap, which pushes the icon to the right end, the
            // part that remains visible.
            var text = new Label("Description") { Text = "", Look = TextLook.Caption, Color = Look.Text, Wraps = false, FlexibleWidth = 1 };
            strip.Children.Add(new Row($"{type}")
            {
                Height = Seen, Padding = new(Look.Large, Look.Small, Look.Small, Look.Small), Spacing = Look.Huge,
                Components = { new Image { Color = Look.Panel, Radius = Look.Radius, EdgeColor = Look.TopLight },
                    new BoostMeter { Type = type, Description = text } },
                Children = { text, Pieces.Icon(looks[type].Icon, Look.Text) },
            });
        }
        // Moves the strip that it sits on. The meters get it twice, as their slide and as a visual
        // effect.
        var slide = strip.Add(new SlideOnClick { RectTransform = strip.Rect });
        return new("Boosts") { Size = new(Seen), Children = { strip },
            Components = { new Mask(), new BoostMeters { Strip = strip.Rect, Slide = slide, GameMeterVisualEffects = [slide] } } };
    }

    /// <summary>Reminds the player of a booster with an icon that rises over the meters.</summary>
    static Box Reminder(bool touch)
    {
        var (icon, group) = (Icon(72, Color.White), new CanvasGroup());
        icon.Rect.Anchor = Anchor.Center;
        var light = new Picture("Light") { Anchor = Anchor.Center, Size = new(220), Sprite = Assets.Texture("effects/rays") };
        // Keeps it readable against the sky.
        var shade = new Picture("Shade") { Anchor = Anchor.Center, Size = new(180), Sprite = Assets.Texture("effects/soft"),
            Color = Look.Inset };
        var bubbles = new InterfaceParticles
        {
            Picture = Assets.Texture("effects/bubble"), Lifetime = new(0.5f, 1), Speed = new(60, 260), Size = new(14, 36),
            Gravity = -260, Radius = 20,
        };
        // Children are drawn in this order, from the dark shade at the back to the icon in front.
        // The group covers all of them, so that they can fade together.
        var rising = new Box("RisingBoost")
            {
                Anchor = Anchor.Center, Components = { group },
                Children = { shade, light, new Box("Bubbles") { Anchor = Anchor.Center, Components = { bubbles } }, icon.Object },
            }
            .Add(new RisingBoost { Picture = icon, Light = (Image)light, Bubbles = bubbles, Group = group,
                Colors = looks.ToDictionary(look => look.Key, look => look.Value.Light) });
        // Only marks the point where the icon rises, hence the size of 1. On touch screens it is
        // measured from the top left, 230 down, and otherwise from the bottom left, 330 up.
        return new("BoostReminder")
        {
            Anchor = touch ? Anchor.TopLeft : Anchor.BottomLeft, Position = touch ? new(640, -230) : new(Look.Large + 90, 330),
            Size = new(1), Components = { new BoostReminder { Template = rising.Object } },
        };
    }
}
