/*
 * Builds the lobby: a transparent surface over the whole screen, and in front of it a panel with
 * the buttons and key hints. The surface and the play button each carry their own
 * LobbyStateButton, so both lead through the same kind of component. The leave button relies on
 * the CloseApp component of the outermost box.
 */
using Pavuro.Client.Flow;
using Pavuro.Foundation;

namespace Pavuro.Content;

/// <summary>What lies over the world while the player doesn't play.</summary>
static class LobbyScreens
{
    /// <summary>A click anywhere in the world begins to play; below stand the buttons, and which keys there are.</summary>
    internal static SceneObject Lobby()
    {
        // Invisible, but it still catches the pointer. It has to be the first child, so that the
        // panel lies in front of it and its buttons can be clicked.
        var world = new Picture("World") { Anchor = Anchor.Fill, Color = Color.Clear, KeepAspect = false, CatchesPointer = true };
        world.Add(new LobbyStateButton());
        var lobby = new Box("Lobby")
        {
            Anchor = Anchor.Fill, Components = { new CloseApp { CloseAppPopupTemplate = PopupScreens.Confirmation(Buttons.Warning("Quit"), Buttons.Cancel("Stay")) } },
            Children =
            {
                world,
                new Panel("Start")
                {
                    Anchor = Anchor.Bottom, Position = new(0, Look.Huge), Look = PanelLook.Dialog,
                    Children =
                    {
                        new Row("Buttons") { Spacing = Look.Normal, Children = { Play(), Leave() } },
                        new Row("Keys")
                        {
                            Spacing = Look.Huge,
                            Children = { Hint("movement-keys", TM.N_("Walk")), Hint("mouse", TM.N_("Look around")), Hint("jump", TM.N_("Space: jump")), Hint("menu", TM.N_("Esc: menu")) },
                        },
                    },
                },
            },
        };
        // Starts hidden; whoever receives it has to activate it.
        lobby.SetActive(false);
        return lobby;
    }

    static PushButton Play()
    {
        var button = Buttons.Accent("Play");
        (button.Icon, button.MinWidth, button.Height) = (Assets.Texture("icons/play"), 320, 72);
        button.Add(new LobbyStateButton());
        return button;
    }

    /// <summary>
    /// Works only inside an element with CloseApp, as in Lobby, which also sets the confirmation
    /// popup.
    /// </summary>
    static PushButton Leave()
    {
        var button = Buttons.Normal("Leave").Calls<CloseApp>(app => app.Close());
        (button.Icon, button.Height) = (Assets.Texture("icons/exit"), 72);
        return button;
    }

    /// <summary>
    /// The text is both the name of the row and its label. The icon name is completed to a path:
    /// "mouse" loads "icons/mouse".
    /// </summary>
    static Row Hint(string icon, string text) => new(text)
    {
        Spacing = Look.Small,
        Children = { new Picture("Icon") { Sprite = Assets.Texture("icons/" + icon), Size = new(32), Color = Look.FaintText }, new Label { Text = text, Look = TextLook.Caption } },
    };
}
