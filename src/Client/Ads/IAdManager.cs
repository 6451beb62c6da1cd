namespace Pavuro.Client.Ads;

/// <summary>
/// Shows advertisements, one at a time. Whoever asks for one is told exactly once how it ended, also when there was none: nothing may wait
/// for ever. Whether it is the moment for one he asks before he offers it.
/// </summary>
public interface IAdManager
{
    /// <summary>For players who got nothing for one.</summary>
    string RewardedAdNotAvailableText { get; }

    /// <summary>Since any of them ended.</summary>
    TimeSpan TimeSinceLastAd { get; }

    TimeSpan TimeSinceLastInterstitial { get; }

    TimeSpan TimeSinceLastRewarded { get; }

    bool ReadyForRewardedAdRequest { get; }

    /// <summary>False also for a while after one that the player has watched for a reward.</summary>
    bool ReadyForInterstitialAdRequest { get; }

    void InitializeAdConfigSettings(AdConfigSettings settings);

    /// <summary>Shows one for which the player gets something.</summary>
    void RequestRewardedAd(Action<RewardedAdResult> callback, AdContext context);

    /// <summary>Shows one between two steps of the game, which goes on however that ended.</summary>
    void RequestInterstitial(Action<InterstitialAdResult> callback, AdContext context);
}

/// <summary>How an advertisement ended for which there is a reward.</summary>
public enum RewardedAdResult
{
    /// <summary>Another one was running.</summary>
    ErrorClient,
    /// <summary>There was none.</summary>
    ErrorInternal,
    /// <summary>The player had no time for it.</summary>
    ErrorTimeout,
    RewardUnlocked,
    RewardNotUnlocked,
}

/// <summary>How one ended for which there is none; the errors are the same.</summary>
public enum InterstitialAdResult
{
    ErrorClient,
    ErrorInternal,
    ErrorTimeout,
    Done,
}

/// <summary>What an advertisement is shown for. Statistics name it.</summary>
public enum AdContext
{
    None,
    Booster,
    CloseApp,
    TouristPromotion,
    JoinFlow,
    FreeXP,
    PreviewTier,
    PlayButtonAd,
    Reboost,
    RegisteredEmbeddedPromotion,
    RegisteredElitePromotion,
    GoldReward,
    Revive,
    TouristInterstitialWithoutPromotion,
}
