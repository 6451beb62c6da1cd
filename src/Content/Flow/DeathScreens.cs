using Pavuro.Client.Editor;
using Pavuro.Client.Flow;
using Pavuro.Client.UI;
using Pavuro.Foundation;

namespace Pavuro.Content;

/// <summary>What a player sees from his death until he plays again.</summary>
static class DeathScreens
{
    /// <summary>Seconds. The question that follows still says it.</summary>
    const float MessageSeconds = 1.5f;

    internal static IEnumerable<Sample> Samples => [new("Revive", Revive), new("Respawn", () => PlayModeScreens.Whole().Death.Holder)];

    internal static void AddTo(PlayModeScreens screens) => screens.Main.Add(Death(screens), at: 20);

    /// <summary>Waits among the screens of play until somebody dies.</summary>
    static Box Death(PlayModeScreens screens)
    {
        var (text, group) = (new Label("Reason") { Text = "", TextSize = TextLook.Header.Size, Align = Align.Centre, MaxWidth = 900 },
            new CanvasGroup());
        var fader = new NotificationFade { Group = group, Duration = MessageSeconds,
            TextVisibilityCurve = Curve.Linear((0, 0), (0.1f, 1), (0.95f, 1), (1, 0)) };
        var message = new Panel("Message")
        {
            Anchor = Anchor.Centre, Position = new(0, 180), Look = PanelLook.Bar, Padding = new(Look.Huge, Look.Large),
            Components = { group, fader }, Children = { text, screens.DeathNews.Holder },
        };
        message.SetActive(false);
        return new("Death")
        {
            Anchor = Anchor.Fill,
            Components =
            {
                new DeathUIController { Message = message, DeathReason = text, Fader = fader, InvisibleBlocker = new Box("Silence"),
                    ReviveHandler = Revive(), BoostMenuTemplate = screens.Death.Holder },
            },
            Children = { message, screens.DeathSteps.Holder },
        };
    }

    /// <summary>Shows where he could go on.</summary>
    static Panel Revive()
    {
        const float Width = 640;
        var (here, anew) = (Main("Continue here"), Buttons.Normal("Respawn"));
        (here.Icon, here.FlexibleWidth, anew.Height) = (Assets.Texture("icons/play"), 1, 72);
        var (place, ring, seconds) = (new TextureView("Place") { Size = new(Width, Width * 9 / 16), Radius = Look.Radius }, Ring(),
            new Label("Seconds") { Text = "", Look = TextLook.Number, Plain = true, Anchor = Anchor.Centre });
        return new("Revive")
        {
            Anchor = Anchor.Centre, Look = PanelLook.Dialog, Spacing = Look.Normal,
            Components =
            {
                new ReviveUIHandler { ContinueButton = anew, WatchAdButton = here, AdSign = AdScreens.Sign(here), TimerFill = ring,
                    TimerText = seconds, TargetTexture = place, ContinuePopup = PlayScreens.ReadyToPlay() },
                new BackButtonHandler { InvokedButton = anew },
            },
            Children =
            {
                new Row("Head")
                {
                    Spacing = Look.Normal, FlexibleWidth = 1,
                    Children = { new Label("Header") { Text = "Get back up?", Look = TextLook.Title, FlexibleWidth = 1 },
                        new Box("Timer") { Size = new(64), Children = { ring, seconds } } },
                },
                Reason(Width), place,
                new Row("Answers") { Spacing = Look.Normal, FlexibleWidth = 1, Children = { here, anew } },
            },
        };
    }

    /// <summary>Leads back to where he starts.</summary>
    internal static Place Respawn()
    {
        var (play, reset, menu) = (Main("Respawn"), Buttons.Normal("Back to the start"), new PushButton("Menu") { Height = 72,
            Padding = new(Look.Normal, 0), Components = { new ToolTip { Text = "Menu" } }, Children = { Pieces.Icon("menu", Look.Text) } });
        (play.Icon, play.MinWidth, play.FlexibleWidth, reset.Height) = (Assets.Texture("icons/play"), 460, 1, 72);
        play.Add<PointerDownController>();
        reset.Add<PointerDownController>();
        var ring = LobbyScreens.Ring(play);
        var text = new Label("Place") { Text = "", Plain = true, Align = Align.Centre };
        var parts = new Place(new Panel("Respawn")
        {
            Anchor = Anchor.Bottom, Position = new(0, Look.Huge), Look = PanelLook.Dialog,
            Components = { new DeathUIBoostMenuController { TimerFill = ring, RestartText = text, RespawnButton = play,
                AdSign = AdScreens.Sign(play), ResetButton = reset, MenuButton = menu, TimeUntilGhostMode = 1 },
                new BackButtonHandler { InvokedButton = menu } },
        });
        parts.Add(new Column("Where") { Spacing = Look.Small, Align = Align.Centre, Children = { Reason(640), text } }, at: 0);
        parts.Add(new Row("Buttons") { Spacing = Look.Normal, FlexibleWidth = 1, Children = { play, reset, menu } }, at: 100);
        return parts;
    }

    internal static Label Reason(float width)
    {
        var text = new Label("Reason") { Text = "", TextSize = TextLook.Caption.Size, MaxWidth = width };
        text.Add(new Obituary { Text = text });
        return text;
    }

    /// <summary>What nearly everybody wants: the thumb lies on its key already.</summary>
    internal static PushButton Main(string text)
    {
        var button = Buttons.Accent(text);
        button.Height = 72;
        var key = Pieces.KeyCap(KeyNames.Of(PavuroControls.Jump), Look.OnAccent);
        button.Children.Add(key);
        button.Add(new PressedByJumping { KeyCap = key });
        return button;
    }

    internal static Picture Ring() =>
        new("Ring") { Anchor = Anchor.Centre, Size = new(64), Radius = 32, BorderWidth = 6, Color = Color.Clear, EdgeColor = Look.Accent,
            Fill = FillKind.Radial };
}
