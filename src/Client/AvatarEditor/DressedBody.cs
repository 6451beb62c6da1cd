using Pavuro.Client.Avatars;
using Pavuro.Client.Session;

namespace Pavuro.Client.AvatarEditor;

static class DressedBody
{
    /// <summary>
    /// The body that a screen dresses: the selected one in the avatar editor, elsewhere the local player's own. Null if there is none.
    /// </summary>
    internal static QBBody? FindBody(this Component screen) =>
        screen.FindAbove<DesktopAvatarEditModeController>() is { } editor ? editor.Body : QBGameControllerBase.LocalPlayer.Body;
}
