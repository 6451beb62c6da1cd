using Pavuro.Client.Progression;
using Pavuro.Client.Session;

namespace Pavuro.Client.Onboarding;

/// <summary>What the player has done for the first time. So far only the state; hints are being built here.</summary>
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
