using Pavuro.Client.SocialScreens;
using Pavuro.Client.UI;

namespace Pavuro.Content;

sealed class SocialScreensContent : ModuleContent
{
    internal override void FillScreens(ModeScreens screens) => ChatScreens.AddTo(screens.Notices);

    internal override void FillPlay(PlayModeScreens screens)
    {
        AddPlayers(screens, screens.Main);
        screens.Main.Add(ChatScreens.Bubbles(), at: 5);
        // In front of lobby and menu, where clicks beside the buttons return to the world, and of the winner's poster.
        var meters = screens.PlayerMeters.Holder.Rect;
        var chat = screens.IsTouch ? ChatScreens.TouchConsole(above: meters) : ChatScreens.Console(below: meters);
        // Players often write right after dying, so the chat stays visible beside the bars on death.
        if (!screens.IsTouch)
            chat.Components.Add(new StaysBesideBars());
        screens.Main.Add(chat, at: 110);
    }

    internal override void FillBuilding(EditModeScreens screens)
    {
        AddPlayers(screens, screens.Bottom);
        screens.Bottom.Add(ChatScreens.Bubbles());
        screens.Bottom.Add(ChatScreens.Console(forBuilding: true));
    }

    internal override IEnumerable<Sample> Samples => [.. ChatScreens.Samples, .. PlayerListScreens.Samples];

    static void AddPlayers(ModeScreens screens, ScreenSlot place)
    {
        place.Add(PlayerListScreens.Button(), at: 60);
        screens.AddWindow(PlayerListScreens.Window(screens.IsTouch));
        if (!screens.IsTouch)
            screens.Add(new PlayerListHoldHotkey { PlayerListsTemplate = PlayerListScreens.Lists(),
                PlayerStatusTemplate = PlayerListScreens.Status() });
    }
}
