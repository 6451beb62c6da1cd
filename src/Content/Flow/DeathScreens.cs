using Pavuro.Client.Editor;
using Pavuro.Client.Flow;
using Pavuro.Client.UI;
using Pavuro.Foundation;

namespace Pavuro.Content;

/// <summary>
/// The screens between a player's death and the next respawn: bars below the world, shown one after the other. Their main buttons all have
/// the same key, which is free to press: buttons that start an ad have to be clicked.
/// </summary>
static class DeathScreens
{
    /// <summary>Size of the image on the left of a bar.</summary>
    internal const float SlotWidth = 288, SlotHeight = SlotWidth * 9 / 16;

    const float Width = 1160, ButtonHeight = 72;

    internal static IEnumerable<Sample> Samples =>
    [
        new("Killed", () => PlayModeScreens.Whole().Main.Holder.GetBelow<DeathUIController>(includeInactive: true)!.MessageTemplate,
            DeathBar.Option, static message => message.Get<DeathMessage>()!.Begin(static () => { })),
        new("Revive", Revive, DeathBar.Option), new("Ready to get up", Ready, DeathBar.Option),
        new("Respawn", () => PlayModeScreens.Whole().Death.Holder, DeathBar.Option),
    ];

    /// <summary>Hidden among the play screens until the player dies.</summary>
    internal static void AddTo(PlayModeScreens screens) => screens.Main.Add(new Box("Death")
    {
        Anchor = Anchor.Fill,
        Components = { new DeathUIController { MessageTemplate = Message(screens), ReviveHandler = Revive(),
            BoostMenuTemplate = screens.Death.Holder } },
        Children = { screens.DeathSteps.Holder },
    }, at: 20);

    /// <param name="slot">An image on the left.</param>
    /// <param name="parts">From top to bottom. The last one is the row of buttons.</param>
    internal static Panel Bar(string name, SceneObject? slot, params ReadOnlySpan<SceneObject> parts)
    {
        // All bars have the same height, and grow upward for long names. So the button stays in the same position.
        var words = new Column("Words") { FlexibleWidth = 1, MinHeight = SlotHeight, Spacing = Look.Small, Align = Align.Left };
        foreach (var part in parts[..^1])
            words.Children.Add(part);
        words.Children.Add(new Spacer());
        words.Children.Add(parts[^1]);
        var row = new Row("Parts") { FlexibleWidth = 1, Spacing = Look.Large, Align = Align.Center };
        if (slot != null)
            row.Children.Add(slot);
        row.Children.Add(words);
        return new(name) { Anchor = Anchor.Bottom, Position = new(0, Look.Huge), Width = Width, Look = PanelLook.Dialog,
            Padding = Look.Normal, Children = { row } };
    }

    /// <summary>The last row of a bar.</summary>
    internal static Row Buttons(params ReadOnlySpan<SceneObject> buttons)
    {
        var row = new Row("Buttons") { Spacing = Look.Medium, FlexibleWidth = 1 };
        foreach (var button in buttons)
            row.Children.Add(button);
        return row;
    }

    /// <summary>An image for the left of a bar.</summary>
    internal static TextureView Slot(string name) => new(name) { Size = new(SlotWidth, SlotHeight), Radius = Look.SmallRadius };

    static Panel Message(PlayModeScreens screens)
    {
        var goOn = Main("Continue");
        var news = screens.DeathNews.Holder;
        var message = Bar("Killed", news, Reason(TextLook.Body), Buttons(goOn));
        message.Add(new DeathMessage { GoOnButton = goOn, News = news });
        message.Add(new BackButtonHandler { InvokedButton = goOn });
        return message;
    }

    /// <summary>Shows the position where the player could continue.</summary>
    static Panel Revive()
    {
        var (here, anew, place, timer) = (Offer("Continue here"), Main("Not now"), Slot("Place"), Timer());
        place.Children.Add(timer);
        var bar =
            Bar("Revive", place, Reason(), new Label("Header") { Text = "Get back up?", Look = TextLook.Header }, Buttons(anew, here));
        bar.Add(new ReviveUIHandler { ContinueButton = anew, WatchAdButton = here, AdSign = AdScreens.Sign(here),
            TimerFill = timer.GetBelow<Image>()!, TimerText = timer.GetBelow<Text>()!, TargetTexture = place, ContinuePopup = Ready() });
        bar.Add(new BackButtonHandler { InvokedButton = anew });
        return bar;
    }

    /// <summary>Shown after the ad.</summary>
    internal static Panel Ready()
    {
        var go = Main("Continue");
        go.Icon = Assets.Texture("icons/play");
        var bar = Bar("ReadyToGetUp", AdScreens.Small(), new Label("Header") { Text = "Off you go!", Look = TextLook.Header }, Buttons(go));
        bar.Add(new ContinueButtonLockCursor { Button = go, Moment = 0.4f, Option = DeathBar.Option });
        bar.Add(new BackButtonHandler { InvokedButton = go });
        return bar;
    }

    /// <summary>Returns the player to the start position.</summary>
    internal static ScreenSlot Respawn()
    {
        var (play, reset, menu) = (Main("Respawn"), Engine.Buttons.Normal("Back to the start"), new PushButton("Menu")
        {
            Height = ButtonHeight, Padding = new(Look.Normal, 0), Components = { new ToolTip { Text = "Menu" } },
            Children = { Pieces.Icon("menu", Look.Text) },
        });
        (play.Icon, reset.Height) = (Assets.Texture("icons/play"), ButtonHeight);
        play.Add<PointerDownController>();
        reset.Add<PointerDownController>();
        var (ring, text) = (LobbyScreens.Ring(play),
            new Label("Place") { Text = "", Plain = true, Look = TextLook.Caption, Wraps = false });
        var parts = new ScreenSlot(new Panel("Respawn")
        {
            Anchor = Anchor.Bottom, Position = new(0, Look.Huge), Width = Width, Look = PanelLook.Dialog, Padding = Look.Normal,
            Spacing = Look.Medium,
            Components = { new DeathUIBoostMenuController { TimerFill = ring, RestartText = text, RespawnButton = play,
                AdSign = AdScreens.Sign(play), ResetButton = reset, MenuButton = menu, TimeUntilGhostMode = 5 },
                new BackButtonHandler { InvokedButton = menu } },
        });
        parts.Add(new Row("Where") { Spacing = Look.Large, FlexibleWidth = 1, Children = { Reason(), text } }, at: 0);
        parts.Add(Buttons(play, reset, menu), at: 100);
        return parts;
    }

    internal static Label Reason(TextLook? look = null)
    {
        var text = new Label("Reason") { Text = "", Look = look ?? TextLook.Caption, Color = Look.Text, MaxWidth = Width - SlotWidth };
        text.Add(new CauseOfDeathLabel { Text = text });
        return text;
    }

    /// <summary>The choice that most players want. Its key is the jump key, which their thumbs already rest on.</summary>
    internal static PushButton Main(string text)
    {
        var button = Keyed(Engine.Buttons.Accent(text), PavuroControls.Jump, Look.OnAccent);
        button.FlexibleWidth = 1;
        button.Add(new JumpKeyButton());
        return button;
    }

    /// <summary>A button for the back key.</summary>
    internal static PushButton Other(string text) => Keyed(Engine.Buttons.Normal(text), PavuroControls.Escape);

    /// <summary>A reward for watching an ad. It has no key, so that nobody presses it by mistake.</summary>
    internal static PushButton Offer(string text)
    {
        var button = Engine.Buttons.Confirm(text);
        (button.Height, button.Icon) = (ButtonHeight, Assets.Texture("icons/play"));
        return button;
    }

    /// <summary>A countdown in the corner of the image: a ring that empties, with the seconds.</summary>
    internal static Box Timer() => new("Timer")
    {
        Anchor = Anchor.TopRight, Position = new(-Look.Small, -Look.Small), Size = new(56),
        Children =
        {
            new Picture("Ring") { Anchor = Anchor.Fill, Radius = 28, BorderWidth = 6, Color = Look.Inset, EdgeColor = Look.Accent,
                Fill = FillKind.Radial },
            new Label("Seconds") { Text = "", Look = TextLook.Number, TextSize = 24, Plain = true, Anchor = Anchor.Center },
        },
    };

    /// <summary>A button that shows the key that presses it.</summary>
    internal static PushButton Keyed(PushButton button, PavuroControls control, Color? ink = null)
    {
        button.Height = ButtonHeight;
        var key = Pieces.KeyCap(KeyNames.Of(control), ink);
        button.Children.Add(key);
        button.Add(new ButtonKeyLabel { KeyCap = key });
        return button;
    }
}
