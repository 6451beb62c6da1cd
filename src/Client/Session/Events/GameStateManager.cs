namespace Pavuro.Client.Session;

/// <summary>Whether a round runs, for those who want to hear of it, and where the lobby belongs.</summary>
public sealed class GameStateManager
{
    readonly SubscribableVariable<QBGameStateType> gameStateType = new(QBGameStateType.None);

    /// <summary>Raised by whoever wants the lobby to begin with its first page, or not to.</summary>
    public Listeners<Action> OnEnableLobbyState, OnDisableLobbyState;

    public SubscribableVariableBase<QBGameStateType> GameStateType => gameStateType;

    public void NotifyGameStateType(QBGameStateType state) => gameStateType.ValueSet = state;
}
