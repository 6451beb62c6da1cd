namespace Pavuro.Client.Session;

/// <summary>
/// Where the game's events meet those who react to them: whoever raises one needn't know them, and nothing waits for who comes later.
/// Areas keep commands of their own here.
/// </summary>
[OnlyInSessions("QBGameControllerBase.GameOrNone?.GameEventManager")]
public sealed class GameEventManager : AreaStore
{
    /// <summary>The player has gained so much experience.</summary>
    public event Action<int>? OnXPRewarded;

    /// <summary>The player does something for the first time.</summary>
    public event Action<FirstTimeEvent>? OnFirstTimeEvent;

    public GameStateManager GameState { get; } = new();

    public void NotifyXPDeltaAmount(int amount) => OnXPRewarded?.Invoke(amount);

    public void NotifyFirstTimeEvent(FirstTimeEvent what) => OnFirstTimeEvent?.Invoke(what);
}
