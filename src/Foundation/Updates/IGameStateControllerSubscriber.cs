namespace Pavuro.Foundation;

public interface IGameStateControllerSubscriber
{
    /// <summary>The player went over to building, playing or trying out.</summary>
    void GameStateChanged(UpdateCondition state);
}
