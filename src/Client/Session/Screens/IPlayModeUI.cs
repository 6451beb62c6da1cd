namespace Pavuro.Client.Session;

/// <summary>The root of the screens in play mode.</summary>
public interface IPlayModeUI
{
    /// <summary>The lobby lies over the world: the player neither moves nor acts.</summary>
    bool InLobbyState { get; }
}
