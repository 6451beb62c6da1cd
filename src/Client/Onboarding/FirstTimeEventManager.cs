using Pavuro.Client.Progression;
using Pavuro.Client.Session;

namespace Pavuro.Client.Onboarding;

/// <summary>What the player has done for the first time. His account remembers it.</summary>
public static class FirstTimeEventManager
{
    /// <summary>Something done for the first time was rewarded with experience.</summary>
    public static ref Listeners<Action<FirstTimeEvent, XPRewardType>> XPRewarded => ref Present.XPRewarded;

    /// <summary>Null before the server has sent it, and when it can't be read.</summary>
    public static FirstTimeState? State => Present.State;

    static Kept Present => SessionState.Get<Kept>();

    /// <summary>Whoever listens is told at once, unless the player's level isn't known yet: then as soon as it is.</summary>
    public static void Initialize(FirstTimeState state)
    {
        Present.State = state;
        if (LevelingManager.IsInitialized)
            Tell(FirstTimeEvent.NoEvent);
        else
            LevelingManager.OnLevelingInitialized += static () => Tell(FirstTimeEvent.NoEvent);
    }

    /// <summary>Told of every change with what has just happened, <see cref="FirstTimeEvent.NoEvent"/> when it is all of it.</summary>
    /// <param name="listener">Called now, too, if anything is known.</param>
    public static void SubscribeToFirstTimeState(Action<FirstTimeState, FirstTimeEvent> listener)
    {
        if (State is { } state)
            listener(state, FirstTimeEvent.NoEvent);
        Present.StatePublisher += listener;
    }

    public static void UnSubscribeToFirstTimeState(Action<FirstTimeState, FirstTimeEvent> listener) => Present.StatePublisher -= listener;

    /// <summary>The player does something; the server hears of it if it is for the first time.</summary>
    public static void Note(FirstTimeEvent happening)
    {
        if (State?.HasFirstTimeEventOccured(happening) == false)
            SetFirstTimeEvent(happening);
    }

    /// <summary>Whether for the first time or not. Nothing can be noted before the server has told what there was.</summary>
    public static void SetFirstTimeEvent(FirstTimeEvent happening)
    {
        Known().SetFirstTimeEvent(happening);
        Tell(happening);
        QBGameControllerBase.OperationRequests.SetFirstTimeEvent(happening);
    }

    /// <summary>As if he had done it, or not yet. What he was rewarded for stays rewarded.</summary>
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

    /// <summary>False as long as nobody knows.</summary>
    public static bool HasFirstTimeEventOccured(FirstTimeEvent happening) => State?.HasFirstTimeEventOccured(happening) == true;

    /// <summary>The server has noted it.</summary>
    public static void OnFirstTimeEventResponse(FirstTimeEvent happened, XPRewardType reward)
    {
        if (reward != XPRewardType.None && LevelingManager.IsInitialized)
            Present.XPRewarded.All?.Invoke(happened, reward);
    }

    static FirstTimeState Known() => State ?? throw new InvalidOperationException("What the player has done so far isn't known yet.");

    static void Tell(FirstTimeEvent happened) => Present.StatePublisher.All?.Invoke(State!, happened);

    sealed class Kept
    {
        public Listeners<Action<FirstTimeEvent, XPRewardType>> XPRewarded;
        public Listeners<Action<FirstTimeState, FirstTimeEvent>> StatePublisher;
        public FirstTimeState? State;
    }
}
