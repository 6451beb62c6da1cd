/*
 * Builds the widgets that lie over the world during play and hands them to the components that
 * drive them. Display creates the sign for usable objects, two pictures and the leave button once,
 * then uses the same objects as children on screen and as fields of DesktopInGameGUIController.
 * These four start inactive, so nothing is visible until other code activates them. ReadyToPlay is
 * a screen of its own that leads a click anywhere to one button.
 */
using Pavuro.Client.Editor;
using Pavuro.Client.Flow;
using Pavuro.Client.GameModes;
using Pavuro.Client.Roles;
using Pavuro.Client.UI;
using Pavuro.Foundation;

namespace Pavuro.Content;

/// <summary>The display over the world during play.</summary>
static class PlayScreens
{
    internal static IEnumerable<Sample> Samples =>
        [new("Using", show => Use(show, ShowUseOption.Normal)),
            new("Using what the player can't", show => Use(show, ShowUseOption.UsingLevels | ShowUseOption.LevelInsufficient)),
            new("Ready to play", ReadyToPlay, UIPushOption.Blocking)];

    /// <param name="meters">The game's meters.</param>
    internal static Box Display(Rect meters, NotificationArea hints)
    {
        // The local variables are needed because each widget appears twice below, as a child and
        // as a field. Calling the builders again there would give the controller objects that
        // aren't on screen.
        var (use, logo, leave) = (UseSign(hints), GuestLogo(), LeaveTrial(meters));
        // Starts to the right of the logo: the logo begins at Look.Large and is 72 wide, and one
        // more Look.Large is the gap between them.
        var site = new Picture("Site") { Anchor = Anchor.TopLeft, Position = new(72 + 2 * Look.Large, -Look.Large), Size = new(144, 72) };
        site.SetActive(false);
        return new("InGame")
        {
            Anchor = Anchor.Fill,
            Components = { new DesktopInGameGUIController { Use = use, TouristLogo = logo, LeaveEditPlayModeButton = leave,
                Logo = site } },
            Children = { use, logo, site, leave },
        };
    }

    /// <summary>Shown after an ad. A click anywhere continues.</summary>
    internal static Picture ReadyToPlay()
    {
        var go = DeathScreens.Main(TM.N_("Click to continue"));
        (go.Anchor, go.Icon, go.MinWidth) = (Anchor.Center, Assets.Texture("icons/play"), 460);
        // The picture is transparent but receives the pointer over the whole screen, which is how
        // it catches clicks beside the button. Its handler passes them on to the button, as the
        // back key does, so the button's own click is the only place that decides what happens.
        return new("ReadyToPlay")
        {
            Anchor = Anchor.Fill, Color = Color.Clear, KeepAspect = false, ReceivesPointer = true,
            Components =
            {
                new ContinueButtonLockCursor { Button = go }, new BackButtonHandler { InvokedButton = go },
                new Button { OnClick = static clicked => clicked.Get<ContinueButtonLockCursor>()?.Button.Click() },
            },
            Children = { go },
        };
    }

    /// <summary>
    /// Opens a copy of the display's holder, and the callback changes that copy only.
    /// </summary>
    static void Use(ScreenShow show, ShowUseOption option) =>
        show.Open(PlayModeScreens.Whole().Display.Holder.Copy(), UIPushOption.None, display =>
        {
            // This sample has no player.
            display.GetBelow<EnableOnlyInPlayMode>(includeInactive: true)!.Enabled = false;
            display.Get<DesktopInGameGUIController>()!.ShowEUseIcon(option, 0);
        });

    /// <summary>Shows the key and its effect beside the object that the player can use.</summary>
    static Column UseSign(NotificationArea hints)
    {
        // An object has one parent, so each of the two lines needs its own label.
        // InteractionPrompt gets both as Deeds.
        var (deed, refused) = (new Label("Deed") { Text = "" }, new Label("Deed") { Text = "", Color = Look.FaintText });
        var (can, cannot) = (Sign("Can", Pieces.KeyCap(KeyNames.Of(PavuroControls.Use)), deed),
            Sign("Cannot", Pieces.Icon("lock", Look.Warning), refused));
        // With the pivot in the middle, the position is that of the sign's center, which stays 180
        // above the bottom edge however long the text gets.
        var sign = new Column("Use")
        {
            Anchor = Anchor.Bottom with { Pivot = new(0.5f) }, Position = new(0, 180),
            Components = { new ShowUse3D { CanAfford = can, CanNotAfford = cannot },
                new InteractionPrompt { Deeds = [deed, refused], Hints = hints }, new EnableOnlyInPlayMode() },
            Children = { can, cannot },
        };
        sign.SetActive(false);
        return sign;
    }

    static Panel Sign(string name, SceneObject key, Label deed) => new(name)
    {
        Look = PanelLook.Bar, Padding = new(Look.Medium, Look.Small),
        Children = { new Row("Line") { Spacing = Look.Medium, Children = { key, deed } } },
    };

    static Picture GuestLogo()
    {
        var logo = new Picture("Logo") { Anchor = Anchor.TopLeft, Position = new(Look.Large, -Look.Large), Size = new(72),
            Sprite = Assets.Texture("interface/logo"), Alpha = 0.8f };
        logo.SetActive(false);
        return logo;
    }

    /// <summary>For builders who playtest their world. The goal of the game is at the top in the middle.</summary>
    static PushButton LeaveTrial(Rect meters)
    {
        // The handler captures nothing and looks up LeavePlayModeButton on the clicked button, so
        // that component must be added below.
        var button = Buttons.Accent("Back to building");
        // The key also works while a window hides the button, for example after dying.
        button.OnClick = static clicked => clicked.Get<LeavePlayModeButton>()!.Execute();
        (button.Anchor, button.Position, button.Icon) = (Anchor.TopLeft, new(Look.Large, -Look.Large), Assets.Texture("icons/edit"));
        // Shows the same control that the ShortcutHandler listens to. Change both together, or the
        // label names the wrong key.
        button.Children.Add(new Label("Key") { Text = KeyNames.Of(PavuroControls.TogglePlayInEditor), Plain = true, Look = TextLook.Number,
            Color = Look.OnAccent });
        button.Add(new ShortcutHandler { Control = PavuroControls.TogglePlayInEditor });
        button.Add(new LeavePlayModeButton());
        button.Add(new BesideMeters { Meters = meters });
        button.SetActive(false);
        return button;
    }
}
