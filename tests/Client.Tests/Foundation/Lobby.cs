using Pavuro.Client.Items;
using Pavuro.Client.UI;

namespace Pavuro.Client.Tests.Foundation;

/// <summary>The player is in the lobby until the test changes it.</summary>
sealed class Lobby : IPlayModeUI
{
    public bool InLobbyState { get; set; } = true;

    public void ShowEUseIcon(ShowUseOption option, int woId)
    {
    }

    public void HideEUseIcon()
    {
    }

    public IGUICrossHair? GetCrossHair() => null;
}
