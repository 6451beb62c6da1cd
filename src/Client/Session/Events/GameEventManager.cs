namespace Pavuro.Client.Session;

/// <summary>
/// Events of the game, whose senders and subscribers don't need to know each other. Late subscribers miss earlier events. Modules store
/// their own commands here.
/// </summary>
[OnlyInSessions("QBGameControllerBase.GameOrNull?.GameEventManager")]
public sealed class GameEventManager : AreaStore
{
    /// <summary>The player has gained the given amount of experience.</summary>
    public event Action<int>? OnXPRewarded;

    /// <summary>The player does something for the first time.</summary>
    public event Action<FirstTimeEvent>? OnFirstTimeEvent;

    public GameStateManager GameState { get; } = new();

    public void NotifyXPDeltaAmount(int amount) => OnXPRewarded?.Invoke(amount);

    public void NotifyFirstTimeEvent(FirstTimeEvent what) => OnFirstTimeEvent?.Invoke(what);
}
