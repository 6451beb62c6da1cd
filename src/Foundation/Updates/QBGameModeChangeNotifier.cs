namespace Pavuro.Foundation;

/// <summary>Tells its subscribers when a builder begins to try the world out and when he builds on.</summary>
public sealed class QBGameModeChangeNotifier : IUpdatecontrollerSubscriberUpdate, IDisposable
{
    readonly List<IGameStateControllerSubscriber> subscribers = [];
    UpdateCondition currentState = PresentState;

    public QBGameModeChangeNotifier() => UpdateController.AddUpdateObject(this);

    static UpdateCondition PresentState => SessionState.GameMode switch
    {
        QBGameMode.Play => UpdateCondition.INGAME,
        QBGameMode.Edit => SessionState.IsPlaying ? UpdateCondition.EDITOR_PLAYMODE : UpdateCondition.EDITOR,
        _ => UpdateCondition.ALLWAYS,
    };

    /// <summary>Tells the newcomer the present state at once.</summary>
    public void AddUpdateObject(IGameStateControllerSubscriber subscriber)
    {
        subscribers.Add(subscriber);
        subscriber.GameStateChanged(PresentState);
    }

    public void RemoveObject(IGameStateControllerSubscriber subscriber) =>
        subscribers.RemoveAll(other => ReferenceEquals(other, subscriber));

    public void UpdateControllerUpdate()
    {
        var state = PresentState;
        if (state == currentState)
            return;
        subscribers.RemoveAll(static subscriber => subscriber is EngineObject { IsGone: true });
        for (int i = 0; i < subscribers.Count; i++)
            subscribers[i].GameStateChanged(state);
        currentState = state;
    }

    public void Dispose() => UpdateController.RemoveUpdateObject(this);
}

public interface IGameStateControllerSubscriber
{
    /// <summary>The player went over to building, playing or trying out.</summary>
    void GameStateChanged(UpdateCondition state);
}
