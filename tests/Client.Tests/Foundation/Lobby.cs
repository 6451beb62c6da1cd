using Pavuro.Client.Items;
using Pavuro.Client.UI;

namespace Pavuro.Client.Tests.Foundation;

/// <summary>The player is in it until the test leads him out.</summary>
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
