using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>What a client learns when it is let in, besides what the areas tell it.</summary>
static class Admission
{
    // Boosters cost gold: where nobody has to watch anything for them, they would be free.
    const ClientSettingFlags Features = ClientSettingFlags.RewardedAdsEnabledAndroid | ClientSettingFlags.FirstPreviewTierFreeEnabled;

    // Nobody sees them on his first evening.
    const ClientSettingFlags Ads = ClientSettingFlags.InterstitalAdsEnabledAndroid | ClientSettingFlags.PostGameInterstitialEnabled
        | ClientSettingFlags.PlayButtonAdsEnabledMobile | ClientSettingFlags.PlayButtonAdsRegisteredUsers
        | ClientSettingFlags.BoostersEnabledAndroid;

    // In seconds: nobody sees one after the other.
    const int AdPause = 180;

    // In percent: so many guests are invited to the sister site, and not to have an account.
    const int SisterShare = 30;

    // Registered players and guests alike.
    const int ReviveAllowed = 1 | 4;

    public static JoinAnswer Of(Player player, ServerOptions options, string web) => new()
    {
        Actor = player.Actor,
        Ownership = player.Ownership,
        UserProfile = player.Profile.User,
        GameType = QBGameType.Classic,
        Region = Region.dev,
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
