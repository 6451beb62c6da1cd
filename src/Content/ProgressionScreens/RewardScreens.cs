/*
 * Builds the offers of free gold and XP: notifications, menu buttons, a countdown meter and the
 * popups they open. The two AddTo methods register them, one for notifications and one for play
 * mode. Gold for a new game runs through several of them: NewGame explains the offer with
 * StartGold, Countdown shows the progress, and ClaimGold hands over to GoldClaimed. Popups are
 * built in advance and given to the components as templates. Most buttons only forward a click to
 * a component on themselves or above them, which does the work.
 */
using Pavuro.Client.Flow;
using Pavuro.Client.Progression;
using Pavuro.Client.ProgressionScreens;
using Pavuro.Client.UI;
using Pavuro.Foundation;
using Pavuro.Model;

namespace Pavuro.Content;

/// <summary>The rewards for playing a while, for trying a new game, and for watching an ad.</summary>
static class RewardScreens
{
    /// <summary>
    /// The lambdas are needed because a method with a parameter, even an optional one, doesn't
    /// convert to a delegate without parameters.
    /// </summary>
    internal static IEnumerable<Sample> Samples =>
    [
        new("Gold in this game", StartGold, UIPushOption.Blocking), new("Claim gold", static () => ClaimGold(), UIPushOption.Blocking),
        new("Gold claimed", static () => GoldClaimed(isDead: false), UIPushOption.Blocking),
    ];

    internal static void AddTo(NotificationSlots notices)
    {
        // The click handler looks upward for the notification and does nothing if there is none.
        notices.Earned.Add(Waiting("GoldRewardReady", "gift", TM.N_("Your reward is ready!"),
            new GoldRewardNotification { Type = NotificationType.GoldRewardReady },
            static button => button.FindAbove<GoldRewardNotification>()?.RewardClicked()),
            static show => show.Post(NotificationType.GoldRewardReady));
        notices.Earned.Add(Waiting("AdReady", "gift", TM.N_("Free XP for you!"),
            new AdReadyNotification { Type = NotificationType.AdReady },
            static button => button.FindAbove<AdReadyNotification>()?.OnClick()),
            static show => show.Post(NotificationType.AdReady));
    }

    /// <summary>
    /// Where there are no lobby buttons, the offer for new games joins the menu's rewards instead,
    /// with 50 as its position after 10 to 40. Only the death step uses the claim popup for dead
    /// players.
    /// </summary>
    internal static void AddTo(PlayModeScreens screens)
    {
        screens.PlayerMeters.Add(Countdown(screens.IsTouch), at: 10);
        screens.MenuRewards.Add(Timed(), at: 10);
        screens.MenuRewards.Add(FreeXP(), at: 20);
        screens.MenuRewards.Add(PageGold(), at: 30);
        screens.MenuRewards.Add(WaitingGold(), at: 40);
        screens.MenuButtons.Add(Membership(), at: 45);
        screens.DeathSteps.Add(new Box("Gold") { Components = { new GoldRewardDeathStep { ClaimPopupTemplate = ClaimGold(isDead: true) } } });
        (screens.LobbyButtons ?? screens.MenuRewards).Add(NewGame(), at: 50);
    }

    static PushButton NewGame()
    {
        // The amount is read once, when the button is built.
        var button = new PushButton("Gold") { Text = $"+{GoldRewardManager.Gold}", Icon = Assets.Texture("icons/gold"),
            Components = { new ToolTip { Text = TM.N_("Earn gold!") } } };
        button.Add(new GoldRewardLobbyOffer { StartPopupTemplate = StartGold() });
        return button.Calls<GoldRewardLobbyOffer>(static offer => offer.Explain());
    }

    /// <summary>A notification of a reward. A click claims it.</summary>
    static Row Waiting(string name, string icon, string text, Notification notice, Action<Button> take)
    {
        // Notification and button end up on the same card, so the upward search of the click
        // handler has to include the object it starts from.
        var card = Notice.Card(name, notice, Pieces.Icon(icon, size: 44), new Label("Text") { Text = text, Look = TextLook.Header });
        // The card's image has to receive the pointer, or the button added next would get no
        // clicks.
        card.Get<Image>()!.ReceivesPointer = true;
        card.Components.Add(new Button { OnClick = take });
        return card;
    }

    static PushButton Timed()
    {
        // Half of 32 as radius makes a circle. The component fills the ring radially, and the
        // faint full circle inside shows the way that remains.
        var ring = new Picture("Ring") { Size = new(32), Radius = 16, BorderWidth = 6, Color = Color.Clear, Fill = FillKind.Radial };
        ring.Children.Add(new Picture("Way") { Anchor = Anchor.Fill, Radius = 16, BorderWidth = 6, Color = Color.Clear,
            EdgeColor = Color.White.WithAlpha(0.2f) });
        var text = new Label("Text") { Text = "", Plain = true, Wraps = false };
        // While it only shows the time, it doesn't look clickable.
        var button = new PushButton("Reward") { FlexibleWidth = 1, Children = { ring, text },
            Look = ButtonLook.Normal with { Edge = Color.Clear, Colors = ButtonColors.Default with { Disabled = "#4A5058" } } };
        ((Button)button).DisabledAlpha = 1;
        // The component gets the button as well, so it can disable it while the time runs. A
        // DisabledAlpha of 1 keeps the time fully legible then.
        button.Add(new TimedPlayRewardButton { Button = button, RadialFill = ring, Label = text });
        return button;
    }

    static PushButton FreeXP()
    {
        // The click is set up before the FreeXPOffer exists, which works because the component is
        // looked up only when clicked. The other offers below do the same.
        var button = LobbyScreens.Wide(Buttons.Confirm("Free XP").Calls<FreeXPOffer>(static offer => offer.OnClick()), "film");
        button.Add(new FreeXPOffer());
        return button;
    }

    static PushButton PageGold()
    {
        var button = LobbyScreens.Wide(Buttons.Confirm("Free gold").Calls<AdOfferGold>(static offer => offer.OnClick()), "film");
        button.Add(new AdOfferGold());
        return button;
    }

    static PushButton WaitingGold()
    {
        var button = LobbyScreens.Wide(Buttons.Confirm("Claim gold").Calls<GoldRewardMenuOffer>(static offer => offer.Open()), "film");
        // Uses the popup for living players, with a single answer and no key.
        button.Add(new GoldRewardMenuOffer { ClaimPopupTemplate = ClaimGold() });
        return button;
    }

    static PushButton Membership()
    {
        var button = LobbyScreens.Wide(Buttons.Normal("Membership")
            .Calls<GotoSubscriptionURL>(static offer => offer.OnGotoSubscription()), "crown");
        button.Add(new GotoSubscriptionURL());
        return button;
    }

    static Row Countdown(bool touch)
    {
        // The component gets the bar, the time and the gift icon, so it can replace the time with
        // the icon once the gold can be claimed.
        var (time, claim, bar) = (Pieces.Number(), Pieces.Icon("gift", Look.Confirm), AccountPieces.Bar(12, Look.Accent));
        // At the right end of the meter, whatever its width, but not in the middle of the screen, where other elements are. It extends
        // downward, because divers read beside the meter above how to get up. On touch screens, the round's meters are there, so the tip is
        // below the player's meters.
        var tip = RoleScreens.Bubble(0, mostWidth: 320);
        // The tip is a child of the meter's row, so it must ignore the layout, or it would take
        // width from the bar. Its top left corner is its pivot in both cases, which makes it grow
        // to the right and down.
        var place = tip.Object.Rect;
        (place.Anchor, place.IgnoreLayout) = ((touch ? Anchor.BottomLeft : Anchor.TopRight) with { Pivot = Anchor.TopLeft.Pivot }, true);
        // On touch screens, 120 below the meter's lower left corner; otherwise Look.Medium to the
        // right of its upper right corner.
        place.AnchoredPosition = touch ? new(0, -120) : new(Look.Medium, 0);
        // The whole meter is clickable through its own image. TryShowClaimGoldRewardPopup decides
        // whether a click opens anything.
        return new("NewGameGold")
        {
            Padding = new(Look.Normal, Look.Small), Spacing = Look.Medium, Width = MeterScreens.PlayerWidth, Height = 56,
            Components = { new Image { Color = Look.Panel, Radius = Look.Radius, EdgeColor = Look.TopLight, ReceivesPointer = true },
                new GoldRewardCountdownMeter { ProgressBar = bar.Bar, TimeText = time, ClaimableUI = claim, Tip = tip,
                    ClaimPopupTemplate = ClaimGold() },
                new Button { OnClick = static button => button.Get<GoldRewardCountdownMeter>()?.TryShowClaimGoldRewardPopup() } },
            Children = { Pieces.Icon("gold", size: 36), bar.Way, time, claim, tip.Object },
        };
    }

    static Panel StartGold()
    {
        // Serves as the answer and as the button that closes the popup, so nothing else happens on
        // OK. The two minutes in the text are fixed words and don't follow a changed duration.
        var go = Buttons.Accent("OK");
        return Question("StartGold", TM.N_("Earn gold!"),
            TM.N_("This game is new to you. Play for two minutes, and gold waits for you in the menu."), go).ClosedBy(go);
    }

    /// <param name="isDead">The respawn key also works here, and leaves the gold for later.</param>
    internal static Panel ClaimGold(bool isDead = false)
    {
        // Dead players get the look of the other offers on the death screen. The call is the same
        // in both cases.
        var claim = (isDead ? DeathScreens.Offer("Claim") : Buttons.Accent("Claim"))
            .Calls<ClaimGoldRewardPopup>(static popup => popup.TryClaimGold());
        claim.Icon = Assets.Texture("icons/film");
        // Declared as the base type, because it holds either the button alone or a row of two.
        SceneObject answer = claim;
        if (isDead)
        {
            // Keep leaves the gold for later, unlike Decline on the close button. The key is bound
            // to this answer and not to the claim, so a hasty respawn doesn't start a claim.
            var goOn = Answer("Continue", isDead).Calls<ClaimGoldRewardPopup>(static popup => popup.Keep());
            goOn.FlexibleWidth = 1;
            answer = new Row("Answers") { Spacing = Look.Normal, FlexibleWidth = 1, Children = { goOn, claim } };
        }
        var close = Buttons.Close().Calls<ClaimGoldRewardPopup>(static popup => popup.Decline());
        // ClosedBy isn't used here: each button calls the popup component, which decides when to
        // close. Going back invokes the close button, so it counts as declining, for which the
        // component has a confirmation as its template.
        var panel = Question("ClaimGold", TM.N_("Your gold is here!"),
            TM.N_("Thank you for trying a new game. Take it now, or later in the menu."), answer,
            new ClaimGoldRewardPopup { ClaimButton = claim, UnlockedTemplate = GoldClaimed(isDead),
                GiveUpTemplate = PopupScreens.Confirmation(Buttons.Warning("Give it up"), Buttons.Cancel("Keep it")) },
            new BackButtonHandler { InvokedButton = close });
        panel.Children.Add(close);
        return panel;
    }

    static Panel GoldClaimed(bool isDead)
    {
        var (title, picture) = (new Label("Header") { Text = "", Look = TextLook.Title }, Gold());
        // The sparks become a child of the gold picture, so they stay at its center when the
        // component moves or scales it.
        var sparks = new InterfaceParticles { Colors = LevelNotices.Confetti, Speed = new(200, 900), Gravity = 600 };
        picture.Children.Add(new Box("Sparks") { Anchor = Anchor.Center, Components = { sparks } });
        var close = Answer("OK", isDead);
        return new Panel("GoldClaimed")
        {
            Anchor = Anchor.Center, Look = PanelLook.Dialog, MinWidth = 600,
            Components = { new GoldRewardUnlockedPopup { Title = title, Content = picture.Rect, Sparks = sparks } },
            Children = { title, picture, close },
        }.ClosedBy(close);
    }

    static PushButton Answer(string text, bool isDead)
    {
        // For living players, this remains a plain button without a key.
        var button = Buttons.Accent(text);
        // Ignores the key at first, because the player may still be pressing it for the previous bar.
        if (isDead)
            DeathScreens.Keyed(button, PavuroControls.Jump, Look.OnAccent).Add(new JumpKeyButton { Unheard = 0.6f });
        return button;
    }

    static Panel Question(string name, string header, string text, SceneObject answer, params ReadOnlySpan<Component> components)
    {
        // Like the button in the lobby, this shows the amount at the time of building.
        var amount = new Label("Amount") { Text = $"{GoldRewardManager.Gold}", Plain = true, Look = TextLook.Title, TextSize = 56,
            Color = Look.Accent };
        var panel = new Panel(name)
        {
            Anchor = Anchor.Center, Look = PanelLook.Dialog, MinWidth = 600,
            Children =
            {
                new Label("Header") { Text = header, Look = TextLook.Title },
                new Row("Gold") { Spacing = Look.Normal, Children = { Gold(), amount } },
                new Label("Text") { Text = text, Align = Align.Center, MaxWidth = 560 }, answer,
            },
        };
        // The components go on the root, where the buttons in the answer find them. They are added
        // before the caller adds anything else, such as the close button.
        foreach (var component in components)
            panel.Components.Add(component);
        return panel;
    }

    /// <summary>
    /// A new picture for each call, because an object can have only one parent, and GoldClaimed
    /// adds sparks to its own.
    /// </summary>
    static Picture Gold() => new("Gold") { Sprite = Assets.Texture("interface/gold"), Size = new(160) };
}
