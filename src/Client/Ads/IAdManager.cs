namespace Pavuro.Client.Ads;

/// <summary>
/// Shows ads, one at a time. Each callback is called exactly once, even if there is no ad, so that the game can always continue. Check
/// whether an ad is available before offering it.
/// </summary>
public interface IAdManager
{
    /// <summary>Shown to players who didn't get a reward.</summary>
    string RewardedAdNotAvailableText { get; }

    /// <summary>The time since any ad ended.</summary>
    TimeSpan TimeSinceLastAd { get; }

    TimeSpan TimeSinceLastInterstitial { get; }

    TimeSpan TimeSinceLastRewarded { get; }

    bool ReadyForRewardedAdRequest { get; }

    /// <summary>Also false for a while after a rewarded ad.</summary>
    bool ReadyForInterstitialAdRequest { get; }

    void InitializeAdConfigSettings(AdConfigSettings settings);

    /// <summary>Shows an ad with a reward.</summary>
    void RequestRewardedAd(Action<RewardedAdResult> callback, AdContext context);

    /// <summary>Shows an ad between two parts of the game, which continues whatever the result is.</summary>
    void RequestInterstitial(Action<InterstitialAdResult> callback, AdContext context);
}

/// <summary>The result of an ad with a reward.</summary>
public enum RewardedAdResult
{
    /// <summary>Another ad was running.</summary>
    ErrorClient,
    /// <summary>There was no ad.</summary>
    ErrorInternal,
    /// <summary>The player skipped it.</summary>
    ErrorTimeout,
    RewardUnlocked,
    RewardNotUnlocked,
}

/// <summary>The result of an ad without a reward. The errors are the same.</summary>
public enum InterstitialAdResult
{
    ErrorClient,
    ErrorInternal,
    ErrorTimeout,
    Done,
}

/// <summary>The purpose of an ad, also used in statistics.</summary>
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
