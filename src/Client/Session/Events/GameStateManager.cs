namespace Pavuro.Client.Session;

/// <summary>Passes on that a round begins or ends.</summary>
public sealed class GameStateManager
{
    public event Action<QBGameStateType>? OnGameStateType;

    public void NotifyGameStateType(QBGameStateType state) => OnGameStateType?.Invoke(state);
}
