/*
 * Turns the players' ready event into one call from the update loop: the event only sets a flag,
 * and the next update unsubscribes and runs Callbacks.
 */
namespace Pavuro.Client.Session;

/// <summary>Calls back in the first frame after the local player has entered the world.</summary>
sealed class FirstFrameUpdateActorReady : IUpdatecontrollerSubscriberUpdate, IDisposable
{
    readonly QBPlayerContainer players;
    bool localPlayerIsReady;

    public FirstFrameUpdateActorReady(QBPlayerContainer players)
    {
        this.players = players;
        players.OnLocalPlayerReady += OnLocalPlayerReady;
        UpdateController.AddUpdateObject(this);
    }

    public Action? Callbacks { get; set; }

    public void UpdateControllerUpdate()
    {
        if (!localPlayerIsReady)
            return;
        // Removed before the call, so Callbacks runs once even if it throws. If it is still null
        // now, nothing is called later.
        UpdateController.RemoveUpdateObject(this);
        Callbacks?.Invoke();
    }

    public void Dispose()
    {
        players.OnLocalPlayerReady -= OnLocalPlayerReady;
        UpdateController.RemoveUpdateObject(this);
    }

    void OnLocalPlayerReady() => localPlayerIsReady = true;
}
