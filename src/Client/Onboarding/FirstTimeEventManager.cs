using Pavuro.Client.Progression;
using Pavuro.Client.Session;

namespace Pavuro.Client.Onboarding;

/// <summary>Tracks what the player has done for the first time. Stored in the player's account.</summary>
public static class FirstTimeEventManager
{
    /// <summary>The player got experience for doing something for the first time.</summary>
    public static ref Listeners<Action<FirstTimeEvent, XPRewardType>> XPRewarded => ref Present.XPRewarded;

    /// <summary>Null until the server has sent it, or if it can't be read.</summary>
    public static FirstTimeState? State => Present.State;

    static PerSession Present => SessionState.Get<PerSession>();

    /// <summary>Notifies subscribers immediately, or as soon as the player's level is known.</summary>
    public static void Initialize(FirstTimeState state)
    {
        Present.State = state;
        if (LevelingManager.IsInitialized)
            Tell(FirstTimeEvent.NoEvent);
        else
            LevelingManager.OnLevelingInitialized += static () => Tell(FirstTimeEvent.NoEvent);
    }

    /// <summary>
    /// Notifies the listener of each change. If everything has changed, the event is <see cref="FirstTimeEvent.NoEvent"/>.
    /// </summary>
    /// <param name="listener">Also called immediately, if the state is known.</param>
    public static void SubscribeToFirstTimeState(Action<FirstTimeState, FirstTimeEvent> listener)
    {
        if (State is { } state)
            listener(state, FirstTimeEvent.NoEvent);
        Present.StatePublisher += listener;
    }

    public static void UnSubscribeToFirstTimeState(Action<FirstTimeState, FirstTimeEvent> listener) => Present.StatePublisher -= listener;

    /// <summary>Called when the player does something. Only sent to the server if it is the first time.</summary>
    public static void Note(FirstTimeEvent happening)
    {
        if (State?.HasFirstTimeEventOccured(happening) == false)
            SetFirstTimeEvent(happening);
    }

    /// <summary>Sends the event even if it isn't the first time. Throws before the server has sent the state.</summary>
    public static void SetFirstTimeEvent(FirstTimeEvent happening)
    {
        Known().SetFirstTimeEvent(happening);
        Tell(happening);
        QBGameControllerBase.OperationRequests.SetFirstTimeEvent(happening);
    }

    /// <summary>Changes whether something counts as done. Rewards aren't taken back.</summary>
    public static void OverrideFirstTimeEvent(FirstTimeEvent happening, bool value)
    {
        Known().OverrideFirstTimeEvent(happening, value);
        QBGameControllerBase.OperationRequests.OverrideFirstTimeEvent(happening, value);
        Tell(FirstTimeEvent.NoEvent);
    }

    /// <inheritdoc cref="OverrideFirstTimeEvent"/>
    public static void ResetFirstTimeEvents(bool value)
    {
        Known().Reset(value);
        QBGameControllerBase.OperationRequests.ResetFirstTimeEvents(value);
        Tell(FirstTimeEvent.NoEvent);
    }

    /// <summary>Also false while the state is unknown.</summary>
    public static bool HasFirstTimeEventOccured(FirstTimeEvent happening) => State?.HasFirstTimeEventOccured(happening) == true;

    /// <summary>The server has stored the event.</summary>
    public static void OnFirstTimeEventResponse(FirstTimeEvent happened, XPRewardType reward)
    {
        if (reward != XPRewardType.None && LevelingManager.IsInitialized)
            Present.XPRewarded.All?.Invoke(happened, reward);
    }

    static FirstTimeState Known() => State ?? throw new InvalidOperationException("The player's first-time events aren't known yet.");

    static void Tell(FirstTimeEvent happened) => Present.StatePublisher.All?.Invoke(State!, happened);

    sealed class PerSession
    {
        public Listeners<Action<FirstTimeEvent, XPRewardType>> XPRewarded;
        public Listeners<Action<FirstTimeState, FirstTimeEvent>> StatePublisher;
        public FirstTimeState? State;
    }
}
