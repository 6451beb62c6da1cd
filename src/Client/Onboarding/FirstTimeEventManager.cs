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

    public static void Initialize(FirstTimeState state) => Present.State = state;

    /// <summary>The player does something; the server hears of it if it is for the first time.</summary>
    public static void Note(FirstTimeEvent happening)
    {
        if (State is not { } state || state.HasFirstTimeEventOccured(happening))
            return;
        state.SetFirstTimeEvent(happening);
        QBGameControllerBase.OperationRequests.SetFirstTimeEvent(happening);
    }

    /// <summary>False as long as nobody knows.</summary>
    public static bool HasFirstTimeEventOccured(FirstTimeEvent happening) => State?.HasFirstTimeEventOccured(happening) == true;

    /// <summary>As if he had done all of it, or nothing yet. What he was rewarded for stays rewarded.</summary>
    public static void ResetFirstTimeEvents(bool value)
    {
        State?.Reset(value);
        QBGameControllerBase.OperationRequests.ResetFirstTimeEvents(value);
    }

    /// <summary>The server has noted it.</summary>
    public static void OnFirstTimeEventResponse(FirstTimeEvent happened, XPRewardType reward)
    {
        if (reward != XPRewardType.None && LevelingManager.IsInitialized)
            Present.XPRewarded.All?.Invoke(happened, reward);
    }

    sealed class Kept
    {
        public Listeners<Action<FirstTimeEvent, XPRewardType>> XPRewarded;
        public FirstTimeState? State;
    }
}
