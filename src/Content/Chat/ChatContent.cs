/*
 * Adds the chat and the list of players to the screens of play and edit mode. Both modes share
 * AddPlayers and the bubbles, but differ in the console: play mode has one for touch and one that
 * sits below the player's meters.
 */
using Pavuro.Client.Chat;
using Pavuro.Client.UI;

namespace Pavuro.Content;

sealed class ChatContent : AreaContent
{
    internal override void FillScreens(ModeScreens screens) => ChatScreens.AddTo(screens.Notices);

    internal override void FillPlay(PlayModeScreens screens)
    {
        AddPlayers(screens, screens.Main);
        screens.Main.Add(ChatScreens.Bubbles(), at: 5);
        // In front of lobby and menu, where a click beside the buttons goes back into the world.
        var chat = screens.IsTouch ? ChatScreens.TouchConsole() : ChatScreens.Console(below: screens.PlayerMeters.Holder.Rect);
        // Who has just died has something to say.
        if (!screens.IsTouch)
            chat.Components.Add(new StaysBesideBars());
        screens.Main.Add(chat, at: 60);
    }

    internal override void FillBuilding(EditModeScreens screens)
    {
        AddPlayers(screens, screens.Bottom);
        screens.Bottom.Add(ChatScreens.Bubbles());
        screens.Bottom.Add(ChatScreens.Console(forBuilding: true));
    }

    internal override IEnumerable<Sample> Samples => [.. ChatScreens.Samples, .. PlayerListScreens.Samples];

    /// <summary>
    /// The caller picks the place of the button, Main in play mode and Bottom in edit mode, while
    /// the window belongs to the screens. The hotkey is left out on touch screens.
    /// </summary>
    static void AddPlayers(ModeScreens screens, Place place)
    {
        place.Add(PlayerListScreens.Button(), at: 60);
        screens.AddWindow(PlayerListScreens.Window(screens.IsTouch));
        if (!screens.IsTouch)
            screens.Add(new PlayerListHoldHotkey { PlayerListsTemplate = PlayerListScreens.Lists(),
                PlayerStatusTemplate = PlayerListScreens.Status() });
    }
}
