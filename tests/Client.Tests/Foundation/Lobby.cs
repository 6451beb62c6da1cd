using Pavuro.Client.Session;

namespace Pavuro.Client.Tests.Foundation;

/// <summary>The player is in it until the test leads him out.</summary>
sealed class Lobby : IPlayModeUI
{
    public bool InLobbyState { get; set; } = true;
}
