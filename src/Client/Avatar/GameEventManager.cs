namespace Pavuro.Client.Avatar;

/// <summary>Where the game's events meet those who react to them. So far only the state of the round; avatars' commands are being built here.</summary>
public sealed class GameEventManager
{
    public GameStateManager GameStateManager { get; } = new();
}
