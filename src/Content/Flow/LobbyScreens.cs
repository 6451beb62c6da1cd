using Pavuro.Client.Cameras;
using Pavuro.Client.Flow;
using Pavuro.Client.UI;
using Pavuro.Foundation;

namespace Pavuro.Content;

/// <summary>The screens over the world while the player isn't playing.</summary>
static class LobbyScreens
{
    /// <summary>Width of the panels that lead into play.</summary>
    internal const float StartWidth = 640;

    const float MenuWidth = 560;

    internal static IEnumerable<Sample> Samples =>
    [
        new("Lobby", () => PlayModeScreens.Whole().Lobby!.Holder), new("Menu", () => PlayModeScreens.Whole().Menu.Holder),
        new("Menu for fingers", () => PlayModeScreens.Whole(touch: true).Menu.Holder),
    ];

    /// <summary>
    /// Shown before the player plays for the first time. A click anywhere in the world starts. The buttons are at the bottom.
    /// </summary>
    internal static (SceneObject Screen, ScreenSlot Buttons) Lobby()
    {
        var (play, leave, buttons) = (Leading(Play(TM.N_("Play"))), Leave(),
            new ScreenSlot(new Row("Buttons") { Spacing = Look.Normal, Stretch = true }));
        play.Add(new LobbyStateButton { Button = play, CountdownFill = Ring(play), AdSign = AdScreens.Sign(play) });
        buttons.Add(BackToBuilding(), at: 0);
        buttons.Add(leave, at: 100);
        return (Hidden(new Box("Lobby")
        {
            Anchor = Anchor.Fill,
            Components = { new LobbyStateController(), new ConditionalButtons(), QuitQuestion(),
                new BackButtonHandler { InvokedButton = leave } },
            Children =
            {
                World(new PointerDownController(), new LobbyStateButton()),
                new Panel("Start")
                {
                    Anchor = Anchor.Bottom, Position = new(0, Look.Huge), Look = PanelLook.Dialog, Spacing = Look.Normal,
                    Components = { new AvatarPedestal() }, Children = { play, buttons.Holder },
                },
            },
        }), buttons);
    }

    /// <summary>Shown whenever the player pauses. Escape returns to the game. The chat is below.</summary>
    /// <param name="touch">On touch screens, the menu is also the lobby, and needs neither mouse speed nor keys.</param>
    internal static (SceneObject Screen, ScreenSlot Buttons, ScreenSlot Rewards) Menu(bool touch = false)
    {
        var play = Play(touch ? TM.N_("Play") : TM.N_("Continue"));
        (play.Height, play.FlexibleWidth) = (72, 1);
        play.Add<Component>(touch
            ? new LobbyStateButton { Button = play, CountdownFill = Ring(play), AdSign = AdScreens.Sign(play) }
            : new PlayButton { Button = play, CountdownFill = Ring(play), AdSign = AdScreens.Sign(play),
                ContinueButtonTemplate = PlayScreens.ReadyToPlay() });
        var respawn = Wide(Buttons.Normal("Respawn").Calls<RespawnButton>(button => button.Respawn()), "restart");
        respawn.Add(new RespawnButton());
        var (pairs, rewards) = (Pairs("Buttons"), Pairs("Rewards"));
        // On touch screens, buttons can appear while the player waits in the lobby.
        pairs.Add(new ConditionalButtons { KeepPlaces = !touch });
        rewards.Add(new ConditionalButtons());
        var buttons = new ScreenSlot(pairs);
        buttons.Add(respawn, at: 20);
        buttons.Add(BackToBuilding(), at: 0);
        var menu = new Panel("Menu")
        {
            Anchor = Anchor.TopLeft, Position = new(Look.Large, -Look.Large), Width = MenuWidth, Look = PanelLook.Dialog,
            Spacing = Look.Medium,
            Children =
            {
                LevelScreens.MeCard(), play, pairs, Settings(touch), Wide(Leave(), "exit"), rewards,
            },
        };
        var screen = new Box("InGameMenu")
        {
            Anchor = Anchor.Fill,
            Components = { new InGameMenu(), QuitQuestion(), new BackButtonHandler { InvokedButton = play } },
            Children =
            {
                touch ? World(new PointerDownController(), new LobbyStateButton())
                    : World(new Button { IsForPointerOnly = true,
                        OnClick = clicked => clicked.Object.Parent!.GetBelow<PlayButton>()?.Play() }), menu,
                new Label("Version") { Anchor = Anchor.BottomRight, Position = new(-Look.Large, Look.Normal), Text = "",
                    Look = TextLook.Caption, Color = Look.Text, Plain = true, Align = Align.Right,
                    Components = { new VersionTextSetter(), new DropShadow { Distance = new(0, -2) } } },
            },
        };
        // On touch screens, this is also the lobby.
        if (touch)
            screen.Components.Add(new LobbyStateController());
        return (Hidden(screen), buttons, new(rewards));

        static Grid Pairs(string name) => new(name) { FlexibleWidth = 1, Columns = 2, FillsRows = true,
            CellSize = new((MenuWidth - 2 * Look.Large - Look.Medium) / 2, Look.ControlHeight), Spacing = new(Look.Medium) };
    }

    internal static void AddTo(PlayModeScreens screens)
    {
        // Touch screens have no keys to list.
        if (!screens.IsTouch)
            screens.MenuButtons.Add(KeyScreens.ShownBy(Wide(Buttons.Normal("Controls"), "movement-keys"), forBuilding: false), at: 10);
    }

    static Panel Settings(bool touch)
    {
        var settings = new Panel("Settings") { Look = PanelLook.Inset, FlexibleWidth = 1, Spacing = Look.Medium };
        if (!touch)
        {
            var slider = new SliderBar("MouseSpeed") { Max = 100, Value = 50, Width = 140, FlexibleWidth = 1 };
            var field = new TextField("MouseSpeedValue") { Content = FieldContent.Integer, CharacterLimit = 3, Width = 84 };
            settings.Children.Add(new Row("MouseSpeed")
            {
                FlexibleWidth = 1, Spacing = Look.Medium,
                Components = { new MouseSensitivitySettings { Slider = slider, InputField = field } },
                Children = { new Label { Text = "Mouse speed", Look = TextLook.Caption, Wraps = false }, slider, field },
            });
        }
        var (sound, screen) = (Buttons.Normal("Sound"), Buttons.Normal("Full screen"));
        (sound.Icon, screen.Icon) = (Assets.Texture("icons/sound"), Assets.Texture("icons/fullscreen"));
        (sound.FlexibleWidth, screen.FlexibleWidth, sound.MinWidth, screen.MinWidth) = (1, 1, 0, 0);
        sound.Padding = screen.Padding = new(Look.Medium, Look.Small);
        var mute = new MuteToggleExecute();
        sound.Add(mute);
        sound.Add(new ToggleStateHandler
        {
            Button = sound, ToggleHandler = mute, Image = sound.Find("Icon")!.Get<Image>()!, ToggleOn = Assets.Texture("icons/muted"),
            ToggleOff = Assets.Texture("icons/sound"),
        });
        var switching = new FullscreenToggleExecute();
        var state = new ToggleStateHandlerTransparent { Button = screen, ToggleHandler = switching,
            Image = screen.Find("Icon")!.Get<Image>()!, NotToggled = 0.5f };
        switching.ToggleStateHandler = state;
        screen.Add(state);
        screen.Add(switching);
        // On other devices, a key does this.
        if (touch)
            settings.Children.Add(Wide(Buttons.Normal("Picture quality").Calls<InGameMenu>(static _ => PictureQuality.Toggle()),
                "picture"));
        settings.Children.Add(new Row("Switches") { FlexibleWidth = 1, Spacing = Look.Medium, Children = { sound, screen } });
        return settings;
    }

    internal static PushButton Play(string text)
    {
        var button = Buttons.Accent(text);
        button.Icon = Assets.Texture("icons/play");
        return button;
    }

    /// <summary>
    /// A button that leads on from one of the screens between lobby and play. On all of them it has the same position, above a row of
    /// buttons with the usual height, so that players can click through without moving the mouse.
    /// </summary>
    internal static PushButton Leading(PushButton button)
    {
        (button.MinWidth, button.FlexibleWidth, button.Height, button.GetBelow<Text>()!.Size) = (480, 1, 88, 32);
        return button;
    }

    /// <summary>Only visible in playtests.</summary>
    static PushButton BackToBuilding()
    {
        var build = Wide(Buttons.Normal("Back to building").Calls<LeavePlayModeButton>(static button => button.Execute()), "edit");
        build.Add(new LeavePlayModeButton());
        return build;
    }

    internal static PushButton Leave()
    {
        var button = Buttons.Normal("Leave").Calls<CloseApp>(app => app.Close());
        button.Icon = Assets.Texture("icons/exit");
        return button;
    }

    internal static CloseApp QuitQuestion() =>
        new() { CloseAppPopupTemplate = PopupScreens.Confirmation(Buttons.Warning("Quit"), Buttons.Cancel("Stay")) };

    /// <summary>The style of all menu buttons.</summary>
    internal static PushButton Wide(PushButton button, string icon)
    {
        (button.Icon, button.FlexibleWidth, button.Padding) = (Assets.Texture("icons/" + icon), 1, new(Look.Medium, Look.Small));
        return button;
    }

    /// <summary>Shows on a button how long the player has to wait.</summary>
    internal static Picture Ring(PushButton button)
    {
        var ring = new Picture("Wait") { Anchor = Anchor.Right, Position = new(-Look.Normal, 0), Size = new(36), Radius = 18,
            BorderWidth = 5, Color = Color.Clear, EdgeColor = Look.OnAccent, Fill = FillKind.Radial };
        button.Children.Add(ring);
        return ring;
    }

    /// <summary>
    /// Fills the screen behind the buttons: a click beside them, and beside clickable notifications, returns to the world.
    /// </summary>
    static Picture World(params ReadOnlySpan<Component> handlers)
    {
        var world = new Picture("World") { Anchor = Anchor.Fill, Color = Color.Clear, KeepAspect = false, ReceivesPointer = true };
        foreach (var handler in handlers)
            world.Components.Add(handler);
        ((Image)world).GivesWay = true;
        return world;
    }

    static SceneObject Hidden(SceneObject screen)
    {
        screen.SetActive(false);
        return screen;
    }
}
