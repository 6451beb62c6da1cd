/*
 * Answers whether a feature is on for this client, from flags and numbers kept in SessionState.
 * The simple properties test one flag with IsFlagSet; others combine several flags with the kind
 * of session, the player's subscription or the owner's rules. Some build on each other, so a
 * change to InterstitialsAdsEnabled or RewardedAdsEnabled also affects the properties that use
 * them.
 */
namespace Pavuro.Client.Session;

/// <summary>
/// Features that the server has enabled for this client. If each platform has its own flag, the desktop uses the one for phones.
/// </summary>
public static class QBClientSettings
{
    /// <summary>
    /// Separate bits of ReviveFlags: 5 allows both kinds of session, 4 guests alone, and 0 neither.
    /// </summary>
    const int ReviveForRegistered = 1, ReviveForGuests = 4;

    /// <summary>Set when the client has joined.</summary>
    public static ClientSettingFlags ClientSettingFlags
    {
        // Before the flags are set this reads as None, so features tested by a flag are off.
        get => Present.Flags ?? ClientSettingFlags.None;
        set => Present.Flags = value;
    }

    public static int PostGameInterstitialIntervalInSeconds
    {
        get => Present.PostGameInterstitialIntervalInSeconds;
        set => Present.PostGameInterstitialIntervalInSeconds = value;
    }

    public static int ReviveFlags
    {
        get => Present.ReviveFlags;
        set => Present.ReviveFlags = value;
    }

    public static bool TouristChatAllowed => IsFlagSet(ClientSettingFlags.TouristChatAllowed);

    public static bool EnableErrorReport => IsFlagSet(ClientSettingFlags.EnableClientErrorReport);

    public static bool ShowTouristPromotion => IsFlagSet(ClientSettingFlags.ShowTouristPromotion);

    public static bool SpinEnabled => IsFlagSet(ClientSettingFlags.SpinEnabled);

    public static bool PostGameInterstitialEnabled => IsFlagSet(ClientSettingFlags.PostGameInterstitialEnabled);

    public static bool SeekAdConsent => IsFlagSet(ClientSettingFlags.SeekAdConsent);

    public static bool RewardedAdsEnabled => IsFlagSet(ClientSettingFlags.RewardedAdsEnabledAndroid);

    public static bool WebAdSDKsEnabled => IsFlagSet(ClientSettingFlags.WebAdSDKSEnabled);

    public static bool PlayButtonAdsRegisteredUsers => IsFlagSet(ClientSettingFlags.PlayButtonAdsRegisteredUsers);

    public static bool GameDistributionAdsEnabled => IsFlagSet(ClientSettingFlags.GameDistributionAdSDKEnabled);

    public static bool PokiAdsEnabled => IsFlagSet(ClientSettingFlags.PokiAdsEnabled);

    public static bool FirstPreviewTierFreeEnabled => IsFlagSet(ClientSettingFlags.FirstPreviewTierFreeEnabled);

    /// <summary>Also true until the server has sent the flags.</summary>
    public static bool EnableStats => Present.Flags is null || IsFlagSet(ClientSettingFlags.StatsEnabled);

    /// <summary>
    /// Subscribers don't get these ads. In a first session a second flag is needed as well; in
    /// later sessions that flag has no effect.
    /// </summary>
    public static bool InterstitialsAdsEnabled =>
        IsFlagSet(ClientSettingFlags.InterstitalAdsEnabledAndroid) && !IsSubscriber
        && (!PlayerPrefsManager.IsFirstTimeSession || IsFlagSet(ClientSettingFlags.AdEnabledForFirstTimeUsers));

    public static bool JoinFlowAdsEnabled => IsFlagSet(ClientSettingFlags.JoinFlowAdsEnabled) && InterstitialsAdsEnabled;

    /// <summary>
    /// Guests pass the first condition at once, while registered players need their own flag. The
    /// exceptions for subscribers and first sessions come in through InterstitialsAdsEnabled.
    /// </summary>
    public static bool PlayButtonAdsEnabled =>
        (QBGameControllerBase.IsTouristSession || PlayButtonAdsRegisteredUsers) && IsFlagSet(ClientSettingFlags.PlayButtonAdsEnabledMobile)
        && InterstitialsAdsEnabled;

    public static bool BoostersEnabled => IsFlagSet(ClientSettingFlags.BoostersEnabledAndroid) && RewardedAdsEnabled;

    /// <summary>
    /// Picks the bit for the kind of session and tests it: with ReviveFlags 4, a guest gets true
    /// and a registered player false.
    /// </summary>
    public static bool IsReviveFlagEnabledForSessionType =>
        (ReviveFlags & (QBGameControllerBase.IsTouristSession ? ReviveForGuests : ReviveForRegistered)) != 0;

    /// <summary>
    /// The server's bit, rewarded ads and the owner's rule must all agree; any one of them can turn
    /// reviving off.
    /// </summary>
    public static bool ReviveEnabled => IsReviveFlagEnabledForSessionType && RewardedAdsEnabled && GameSetupOptions.IsReviveEnabled;

    /// <summary>
    /// False while there is no local player, so a subscriber counts as one only once the player
    /// exists.
    /// </summary>
    public static bool IsSubscriber =>
        QBGameControllerBase.LocalPlayerOrNull is { } player && player.SubscriptionRules.SubscriptionType != SubscriptionType.None;

    /// <summary>Whether all given flags are set.</summary>
    public static bool IsFlagSet(ClientSettingFlags flag) => (ClientSettingFlags & flag) == flag;

    /// <summary>
    /// Looked up at each access instead of being kept in a static field, so the values belong to
    /// the session and not to the process.
    /// </summary>
    static PerSession Present => SessionState.Get<PerSession>();

    sealed class PerSession
    {
        /// <summary>
        /// Null means that no flags have been set yet, which differs from None: EnableStats is true
        /// for null but false for None.
        /// </summary>
        public ClientSettingFlags? Flags;
        public int PostGameInterstitialIntervalInSeconds, ReviveFlags;
    }
}
