using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>Creates the response to a join request. Modules add their own parts.</summary>
static class JoinAnswerFactory
{
    // Boosters for watching an ad aren't included: without ads they would be free.
    const ClientSettingFlags Features = ClientSettingFlags.RewardedAdsEnabledAndroid | ClientSettingFlags.FirstPreviewTierFreeEnabled;

    // Only on servers with this option, so that new players see none by default.
    const ClientSettingFlags Ads = ClientSettingFlags.InterstitalAdsEnabledAndroid | ClientSettingFlags.PostGameInterstitialEnabled
        | ClientSettingFlags.PlayButtonAdsEnabledMobile | ClientSettingFlags.PlayButtonAdsRegisteredUsers
        | ClientSettingFlags.BoostersEnabledAndroid;

    /// <summary>Minimum seconds between two ads.</summary>
    const int AdPause = 180;

    /// <summary>Percentage of guests who see a promotion for the sister site instead of one for an account.</summary>
    const int SisterShare = 30;

    /// <summary>Registered players and guests.</summary>
    const int ReviveAllowed = 1 | 4;

    public static JoinAnswer Of(Player player, ServerOptions options, string web) => new()
    {
        Actor = player.Actor,
        Ownership = player.Ownership,
        UserProfile = player.Profile.User,
        GameType = QBGameType.Classic,
        Region = Region.dev,
        HoursFromUtc = (float)TimeZoneInfo.Local.GetUtcOffset(DateTimeOffset.UtcNow).TotalHours,
        ClientSettings = Features | (options.ShowsAds ? Ads : 0) | (options.ShowsPromotions ? ClientSettingFlags.ShowTouristPromotion : 0),
        ReviveFlags = ReviveAllowed,
        ThemesEnabled = true,
        MainPageAddress = options.AddressOf(SitePage.Main),
        GuestPromotionAddress = options.AddressOf(SitePage.Sister),
        GuestPromotionShare = options.Pages.ContainsKey(SitePage.Sister) ? SisterShare : 0,
        ElitePromotionEnabled = options.ShowsPromotions,
        ElitePromotionInterval = 180,
        PostGameAdInterval = AdPause,
        AdPause = AdPause,
        AdTimeoutCounts = true,
        AdTimeout = 30,
        ApiAddress = web + "api/",
        StreamedFilesAddress = web + "files/",
        UsesExtensions = true,
    };
}
