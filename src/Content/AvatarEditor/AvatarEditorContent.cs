/*
 * Adds the ways into the accessory shop to the lobby, the menu and the avatar editor. Each place
 * gets a button of its own from ShopScreens.
 */
using Pavuro.Client.AvatarEditor;

namespace Pavuro.Content;

sealed class AvatarEditorContent : ModuleContent
{
    internal override void FillScreens(ModeScreens screens) => ShopScreens.AddTo(screens);

    internal override void FillPlay(PlayModeScreens screens)
    {
        screens.Add(new ShopOpener());
        var clothes = ShopScreens.Button();
        clothes.Height = 56;
        screens.LobbyButtons?.Add(clothes, at: 30);
        // In a mode without a lobby, the null check skips the call and NewThings isn't even built.
        screens.Lobby?.Add(ShopScreens.NewThings(), at: 70);
        screens.MenuButtons.Add(LobbyScreens.Wide(ShopScreens.Button(), "accessories"), at: 60);
    }

    internal override void FillAvatarEditor(AvatarEditorScreens screens)
    {
        var clothes = AvatarEditorScreens.Wish(ShopScreens.Button(), "accessories");
        clothes.Look = ButtonLook.Accent;
        // Comes before the editor's own buttons, which start at 20.
        screens.Wishes.Add(clothes, at: 0);
    }

    internal override IEnumerable<Sample> Samples => AvatarEditorScreens.Samples;
}
