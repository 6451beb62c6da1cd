using Pavuro.Client.Session;

namespace Pavuro.Client.Flow;

/// <summary>Whoever presses it plays. So far nothing stands between the lobby and the world: teams, briefing and roles come in here.</summary>
public sealed class LobbyStateButton : Component, IPointerDown
{
    public void OnPointerDown(PointerEvent e)
    {
        if (e.Button == PointerButton.Left)
            (QBGameControllerBase.PlayModeUI as DesktopPlayModeController).OrNone()?.InLobbyState = false;
    }
}
