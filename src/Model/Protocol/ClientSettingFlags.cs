/*
 * Packs independent switches into one int, one bit each, so they combine with | and are tested
 * with &. Both sides must agree on the positions: existing flags keep their bits, and the next
 * free one is 1 << 24.
 */
namespace Pavuro.Model;

/// <summary>The features that the server enables for a joining client.</summary>
[Flags]
public enum ClientSettingFlags
{
    None = 0,
    TouristChatAllowed = 1 << 0,
    EnableClientErrorReport = 1 << 1,
    ShowTouristPromotion = 1 << 2,
    ShowTouristAd = 1 << 3,
    SpinEnabled = 1 << 4,
    StatsEnabled = 1 << 5,
    /// <summary>
    /// Web and Android have separate bits: 64 here, 16384 for Android, 16448 for both.
    /// </summary>
    InterstitalAdsEnabledWebGL = 1 << 6,
    RewardedAdsEnabledWebGL = 1 << 7,
    GamePassSilentReleaseEnabled = 1 << 8,
    PostGameInterstitialEnabled = 1 << 9,
    BoostersEnabledWebGL = 1 << 10,
    BoostersEnabledAndroid = 1 << 11,
    SeekAdConsent = 1 << 12,
    JoinFlowAdsEnabled = 1 << 13,
    InterstitalAdsEnabledAndroid = 1 << 14,
    RewardedAdsEnabledAndroid = 1 << 15,
    WebAdSDKSEnabled = 1 << 16,
    PlayButtonAdsRegisteredUsers = 1 << 17,
    GameDistributionAdSDKEnabled = 1 << 18,
    PokiAdsEnabled = 1 << 19,
    PlayButtonAdsEnabled = 1 << 20,
    PlayButtonAdsEnabledMobile = 1 << 21,
    FirstPreviewTierFreeEnabled = 1 << 22,
    AdEnabledForFirstTimeUsers = 1 << 23,
}
