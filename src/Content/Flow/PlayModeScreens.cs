using System.Diagnostics.CodeAnalysis;
using Pavuro.Client.Flow;
using Pavuro.Client.GameModes;
using Pavuro.Client.Session;
using Pavuro.Client.TouchControls;
using Pavuro.Foundation;

namespace Pavuro.Content;

/// <summary>The screens of play mode: a display over the world, and the lobby or the menu between rounds of play.</summary>
sealed class PlayModeScreens : ModeScreens
{
    /// <summary>Visible during play and in between. The display is at 10, lobby and menu at 50.</summary>
    internal ScreenSlot Main { get; }

    /// <summary>Visible only during play. Each element sets its position with its anchor.</summary>
    internal ScreenSlot Display { get; }

    /// <summary>
    /// The state of the game, side by side at the top. For <see cref="GameMeterBase"/>, which any element of the display may have.
    /// </summary>
    internal ScreenSlot GameMeters { get; }

    /// <summary>The state of the player, stacked in a corner.</summary>
    internal ScreenSlot PlayerMeters { get; }

    /// <summary>
    /// Shown before the player plays for the first time. Touch screens use the menu instead, and have neither this nor its buttons.
    /// </summary>
    internal ScreenSlot? Lobby { get; }

    /// <summary>Side by side below "Play". "Leave" is at 100.</summary>
    internal ScreenSlot? LobbyButtons { get; }

    /// <summary>Shown whenever the player pauses.</summary>
    internal ScreenSlot Menu { get; }

    /// <summary>
    /// In pairs between "Continue" and "Leave", from "Controls" at 10 to "Clothes" at 60. Buttons that aren't always available implement
    /// <see cref="Client.UI.IConditionalButton"/>.
    /// </summary>
    internal ScreenSlot MenuButtons { get; }

    /// <summary>In pairs at the bottom of the menu, where nothing moves when they appear and disappear.</summary>
    internal ScreenSlot MenuRewards { get; }

    /// <summary>Shown below the cause of death: for <see cref="IDeathNews"/>.</summary>
    internal ScreenSlot DeathNews { get; } = new(new Column("News") { Spacing = Look.Normal, Align = Align.Center });

    /// <summary>
    /// Shown to dead players before they continue, one after the other: for <see cref="IDeathStep"/> and <see cref="IDeathOffer"/>.
    /// </summary>
    internal ScreenSlot DeathSteps { get; } = new(new Box("Steps") { Anchor = Anchor.Fill });

    /// <summary>The panel for respawning, from the start position at 0 to the buttons at 100.</summary>
    internal ScreenSlot Death { get; }

    [SetsRequiredMembers]
    internal PlayModeScreens(bool touch = false) : base("PlayMode")
    {
        IsTouch = touch;
        (GameMeters, PlayerMeters) = MeterScreens.Places(touch);
        var display = touch ? TouchScreens.Controls() : PlayScreens.Display(GameMeters.Holder.Rect, Notices.Hints.Area);
        // A fifth above the sound of the hit that caused the kill.
        var kill = new AudioSource { Clip = Assets.Sound("player/pling"), PlaysOnStart = false, Pitch = 1.5f };
        display.Components.Add(kill);
        display.Components.Add(new GameMeterHandler { KillSound = kill });
        (var menu, MenuButtons, MenuRewards) = LobbyScreens.Menu(touch);
        (Display, Menu, Death) = (new(display), new(menu), DeathScreens.Respawn());
        Display.Add(GameMeters.Holder, at: -10);
        // On touch screens in front of the thumb pads, because boosters can be tapped.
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
            // Waits beside the windows until the mode puts it on their stack.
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

    /// <summary>Includes the elements of all modules.</summary>
    internal static PlayModeScreens Whole(bool touch = false)
    {
        var screens = new PlayModeScreens(touch);
        screens.Fill(ModuleContents.Create());
        return screens;
    }

    private protected override void FillFrom(ModuleContent area)
    {
        base.FillFrom(area);
        area.FillPlay(this);
    }
}
