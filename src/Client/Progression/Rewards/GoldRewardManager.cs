using Pavuro.Client.Session;

namespace Pavuro.Client.Progression;

/// <summary>Gold for players who are new to a game: they have to play for some time and then watch an ad.</summary>
public sealed class GoldRewardManager
{
    /// <summary>The amount that screens show.</summary>
    public const int Gold = 2;

    /// <summary>The required playing time in seconds.</summary>
    const float Countdown = 120;

    SubscribableVariableBase<SpawnRoleModeType>? awaited;
    float startTime;

    /// <summary>Called with whether the server has granted the gold.</summary>
    public event Action<bool>? ClaimAnswered;

    /// <summary>Whether this game offers the reward.</summary>
    public bool IsGoldRewardGame { get; private set; }

    public bool IsCountingDownGoldReward { get; private set; }

    /// <summary>Whether the player has received or declined the gold.</summary>
    public bool IsGoldRewardDone { get; private set; }

    /// <summary>Whether the player has already seen the offer. They can claim the gold at any time.</summary>
    public bool HasOffered { get; set; }

    public bool CanGetGoldReward => QBClientSettings.RewardedAdsEnabled && IsGoldRewardGame && !IsGoldRewardDone
        && QBGameControllerBase.GameMode == QBGameMode.Play && !QBGameControllerBase.IsTouristSession;

    /// <summary>From 0 to 1, but can exceed 1.</summary>
    public float GetGoldRewardCountdownProgressPercentage => IsCountingDownGoldReward ? (Time.Now - startTime) / Countdown : 0;

    /// <summary>In seconds.</summary>
    public float GetGoldRewardTimeLeft => IsCountingDownGoldReward ? Math.Max(0, Countdown - (Time.Now - startTime)) : Countdown;

    public void Initialize(bool isGoldRewardGame) => IsGoldRewardGame = isGoldRewardGame;

    /// <summary>Starts the countdown when the player starts playing.</summary>
    /// <param name="mode">The mode of the player's avatar.</param>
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
