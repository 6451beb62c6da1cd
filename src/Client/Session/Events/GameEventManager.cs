namespace Pavuro.Client.Session;

/// <summary>
/// Where the game's events meet those who react to them. So far the state of the round and gains of experience; avatars' commands are
/// being built here.
/// </summary>
public sealed class GameEventManager
{
    /// <summary>The player has gained so much experience.</summary>
    public event Action<int>? OnXPRewarded;

    public GameStateManager GameStateManager { get; } = new();

    public void NotifyXPDeltaAmount(int amount) => OnXPRewarded?.Invoke(amount);
}
