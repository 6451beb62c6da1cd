namespace Pavuro.Client.Ads;

/// <summary>Shows advertisements, or none.</summary>
public interface IAdManager
{
    /// <summary>For players who got nothing for one.</summary>
    string RewardedAdNotAvailableText { get; }

    void InitializeAdConfigSettings(AdConfigSettings settings);

    /// <summary>Shows one for which the player gets something.</summary>
    /// <param name="callback">Told once how it ended.</param>
    void RequestRewardedAd(Action<RewardedAdResult> callback, AdContext context);
}

/// <summary>How an advertisement ended for which there is a reward.</summary>
public enum RewardedAdResult
{
    /// <summary>It wasn't the moment for one.</summary>
    ErrorClient,
    /// <summary>There was none.</summary>
    ErrorInternal,
    /// <summary>The player had no time for it.</summary>
    ErrorTimeout,
    RewardUnlocked,
    RewardNotUnlocked,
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
