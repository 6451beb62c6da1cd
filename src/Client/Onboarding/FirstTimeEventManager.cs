using Pavuro.Client.Progression;

namespace Pavuro.Client.Onboarding;

/// <summary>What the player has done for the first time. So far only the state; hints are being built here.</summary>
public static class FirstTimeEventManager
{
    /// <summary>Something done for the first time was rewarded with experience.</summary>
    public static event Action<FirstTimeEvent, XPRewardType>? XPRewarded;

    /// <summary>The account's memory could be read.</summary>
    public static bool GetProfileMetaDataOk { get; set; }

    /// <summary>Null before the server has sent it.</summary>
    public static FirstTimeState? State { get; private set; }

    public static void Initialize(FirstTimeState state) => State = state;

    /// <summary>The server has noted it.</summary>
    public static void OnFirstTimeEventResponse(FirstTimeEvent happened, XPRewardType reward)
    {
        if (reward != XPRewardType.None && LevelingManager.IsInitialized)
            XPRewarded?.Invoke(happened, reward);
    }

    public static void Destroy()
    {
        GetProfileMetaDataOk = false;
        State = null;
        XPRewarded = null;
    }
}
