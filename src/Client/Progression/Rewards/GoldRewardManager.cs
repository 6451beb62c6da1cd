using Pavuro.Client.Session;

namespace Pavuro.Client.Progression;

/// <summary>Some gold for who plays a game that is new to him: he has to stay for a while, and then to watch an advertisement.</summary>
public sealed class GoldRewardManager
{
    /// <summary>What screens promise.</summary>
    public const int Gold = 2;

    /// <summary>Seconds to play.</summary>
    const float Countdown = 120;

    SubscribableVariableBase<SpawnRoleModeType>? awaited;
    float startTime;

    /// <summary>The server has given it, or not.</summary>
    public event Action<bool>? ClaimAnswered;

    /// <summary>This game brings gold.</summary>
    public bool IsGoldRewardGame { get; private set; }

    public bool IsCountingDownGoldReward { get; private set; }

    /// <summary>He has it, or has declined it.</summary>
    public bool IsGoldRewardDone { get; private set; }

    /// <summary>He has seen that it is ready, and claims it when he likes.</summary>
    public bool HasOffered { get; set; }

    public bool CanGetGoldReward => QBClientSettings.RewardedAdsEnabled && IsGoldRewardGame && !IsGoldRewardDone
        && QBGameControllerBase.GameMode == QBGameMode.Play && !QBGameControllerBase.IsTouristSession;

    /// <summary>From 0 to 1, and further.</summary>
    public float GetGoldRewardCountdownProgressPercentage => IsCountingDownGoldReward ? (Time.Now - startTime) / Countdown : 0;

    /// <summary>In seconds.</summary>
    public float GetGoldRewardTimeLeft => IsCountingDownGoldReward ? Math.Max(0, Countdown - (Time.Now - startTime)) : Countdown;

    public void Initialize(bool isGoldRewardGame) => IsGoldRewardGame = isGoldRewardGame;

    /// <summary>Begins to count when the player begins to play.</summary>
    /// <param name="mode">Of his role.</param>
    public void StartGoldRewardCountdownWhenReady(SubscribableVariableBase<SpawnRoleModeType> mode)
    {
        if (awaited is null)
            (awaited = mode).OnChange += OnModeChanged;
    }

    public void StartGoldRewardCountdown() => (startTime, IsCountingDownGoldReward) = (Time.Now, true);

    public void OnClaimGoldReward() => (IsCountingDownGoldReward, IsGoldRewardDone) = (false, true);

    internal void OnClaimAnswered(bool isGiven)
    {
        if (isGiven)
            OnClaimGoldReward();
        else
            Log.Warning("Failed to claim gold");
        ClaimAnswered?.Invoke(isGiven);
    }

    void OnModeChanged(SpawnRoleModeType mode)
    {
        if ((mode & SpawnRoleModeType.Playing) == 0)
            return;
        awaited!.OnChange -= OnModeChanged;
        StartGoldRewardCountdown();
    }
}
