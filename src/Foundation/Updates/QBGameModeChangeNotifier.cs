/*
 * Compares the game's mode with the last known one in each frame and tells the subscribers when it
 * differs. The constructor registers the object with UpdateController, and Dispose ends that.
 */
namespace Pavuro.Foundation;

/// <summary>Notifies its subscribers when a builder starts or ends a playtest.</summary>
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

    /// <summary>Immediately calls the new subscriber with the current state.</summary>
    public void AddUpdateObject(IGameStateControllerSubscriber subscriber)
    {
        subscribers.Add(subscriber);
        // This is the present state, not the stored one: a subscriber added after a change but
        // before the next update hears of the same state twice.
        subscriber.GameStateChanged(PresentState);
    }

    public void RemoveObject(IGameStateControllerSubscriber subscriber) =>
        subscribers.RemoveAll(other => ReferenceEquals(other, subscriber));

    public void UpdateControllerUpdate()
    {
        var state = PresentState;
        if (state == currentState)
            return;
        subscribers.RemoveAll(static subscriber => subscriber is EngineObject { IsDestroyed: true });
        // By index, because a subscriber may add another during its call, which would break a
        // foreach. The new one is then called in this loop, too.
        for (int i = 0; i < subscribers.Count; i++)
            subscribers[i].GameStateChanged(state);
        currentState = state;
    }

    public void Dispose() => UpdateController.RemoveUpdateObject(this);
}

public interface IGameStateControllerSubscriber
{
    /// <summary>Called when the player switches between building, playing and playtesting.</summary>
    void GameStateChanged(UpdateCondition state);
}
