namespace Pavuro.Client.Session;

/// <summary>Reports whether a round is running, and which menu the lobby should show.</summary>
public sealed class GameStateManager
{
    readonly SubscribableVariable<QBGameStateType> gameStateType = new(QBGameStateType.None);

    /// <summary>Raised to make the lobby start with its first page, or to skip that page.</summary>
    public Listeners<Action> OnEnableLobbyState, OnDisableLobbyState;

    public SubscribableVariableBase<QBGameStateType> GameStateType => gameStateType;

    public void NotifyGameStateType(QBGameStateType state) => gameStateType.ValueSet = state;
}
