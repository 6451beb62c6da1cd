using System.Diagnostics.CodeAnalysis;
using Pavuro.Client.Flow;
using Pavuro.Client.GameModes;
using Pavuro.Client.Session;
using Pavuro.Client.TouchControls;
using Pavuro.Foundation;

namespace Pavuro.Content;

/// <summary>The screens of play: a display over the world, and between times the lobby or the menu.</summary>
sealed class PlayModeScreens : ModeScreens
{
    /// <summary>Seen while one plays and between times. The display stands at 10, lobby and menu at 50.</summary>
    internal Place Main { get; }

    /// <summary>Seen only while one plays. Each part says by its anchor where it lies.</summary>
    internal Place Display { get; }

    /// <summary>
    /// How the game stands, side by side at the top. For <see cref="GameMeterBase"/>, of which any part of the display may carry one.
    /// </summary>
    internal Place GameMeters { get; }

    /// <summary>How the player is, one above the other in a corner.</summary>
    internal Place PlayerMeters { get; }

    /// <summary>Seen before one plays for the first time. Fingers have the menu instead, and neither this nor its buttons.</summary>
    internal Place? Lobby { get; }

    /// <summary>Side by side below "Play", to 100 "Leave".</summary>
    internal Place? LobbyButtons { get; }

    /// <summary>Seen whenever one pauses.</summary>
    internal Place Menu { get; }

    /// <summary>
    /// In pairs between "Continue" and "Leave", from 10 "Controls" to 60 "Clothes". What isn't always there is
    /// <see cref="Client.UI.IOffered"/>.
    /// </summary>
    internal Place MenuButtons { get; }

    /// <summary>In pairs at the lower end of the menu, where they move nothing when they come and go.</summary>
    internal Place MenuRewards { get; }

    /// <summary>Told with what the player has died of, below it: for <see cref="IDeathNews"/>.</summary>
    internal Place DeathNews { get; } = new(new Column("News") { Spacing = Look.Normal, Align = Align.Centre });

    /// <summary>
    /// What the dead see or are offered before they go on, one after the other: for <see cref="IDeathStep"/> and <see cref="IDeathOffer"/>.
    /// </summary>
    internal Place DeathSteps { get; } = new(new Box("Steps") { Anchor = Anchor.Fill });

    /// <summary>What leads the dead back, from 0, where he will begin, to 100, the buttons.</summary>
    internal Place Death { get; }

    [SetsRequiredMembers]
    internal PlayModeScreens(bool touch = false) : base("PlayMode")
    {
        IsTouch = touch;
        var display = touch ? TouchScreens.Controls() : PlayScreens.Display();
        // A fifth over the sound of the hit that led to it.
        var kill = new AudioSource { Clip = Assets.Sound("player/pling"), PlaysOnStart = false, Pitch = 1.5f };
        display.Components.Add(kill);
        display.Components.Add(new GameMeterHandler { KillSound = kill });
        (var menu, MenuButtons, MenuRewards) = LobbyScreens.Menu(touch);
        (Display, Menu, Death) = (new(display), new(menu), DeathScreens.Respawn());
        (GameMeters, PlayerMeters) = MeterScreens.Places(touch);
        Display.Add(GameMeters.Holder, at: -10);
        // Over the pads for thumbs: what is to be had can be pressed.
        Display.Add(PlayerMeters.Holder, at: touch ? 10 : -10);
        if (touch)
        {
            Main = Bottom;
            Controller = new PlayModeController { PlayModeControls = display.Get<PlayModeControlsBase>()!, InGameMenu = menu };
        }
        else
        {
            var (main, cursor) = (new Box("Play") { Anchor = Anchor.Fill }, new LockCursorManager3DMode());
            (var lobby, LobbyButtons) = LobbyScreens.Lobby();
            (Main, Lobby) = (new(main), new(lobby));
            // It waits beside the windows until the mode puts it on their stack.
            Root.Children.Add(main);
            Main.Add(lobby, at: 50);
            Controller = new DesktopPlayModeController { LockCursorManager = cursor, PlayModeState = main,
                InGameController = display.Get<DesktopInGameGUIController>()!, LobbyState = lobby, InGameMenu = menu };
            Add(cursor);
            Add(new ShortcutManager());
        }
        Main.Add(display, at: 10);
        Main.Add(menu, at: 50);
        Add(new FPSDistributionManager());
        Add(new SessionTimeDistributionManager());
    }

    /// <summary>With all that the areas put there.</summary>
    internal static PlayModeScreens Whole(bool touch = false)
    {
        var screens = new PlayModeScreens(touch);
        screens.Fill(AreaContents.Create());
        return screens;
    }

    private protected override void FillFrom(AreaContent area)
    {
        base.FillFrom(area);
        area.FillPlay(this);
    }
}
