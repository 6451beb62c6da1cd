using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>What a client learns when it is let in.</summary>
static class Admission
{
    const ClientSettingFlags Features = ClientSettingFlags.TouristChatAllowed | ClientSettingFlags.RewardedAdsEnabledAndroid
        | ClientSettingFlags.BoostersEnabledAndroid | ClientSettingFlags.FirstPreviewTierFreeEnabled;

    // Registered players and guests alike.
    const int ReviveAllowed = 1 | 4;

    public static JoinAnswer Of(Player player) => new(
        Prices: [],
        ItemArea.MarketPlaceLevel,
        PublishLevel: 1,
        QBGameType.Classic,
        Region.dev,
        player.Actor,
        player.Ownership,
        player.Profile.User,
        ThemesEnabled: true,
        player.Team,
        Features,
        PostGameAdInterval: 0,
        ReviveAllowed,
        AdConsentAddress: "",
        MainPageAddress: "",
        GuestPromotionInterval: 0,
        GuestPromotionAddress: "",
        GuestPromotionRedirects: false,
        ElitePromotionEnabled: false,
        ElitePromotionInterval: 180,
        AdTimeoutCounts: true,
        AdTimeout: 30,
        AdPause: 0,
        player.Room.Record.IsPublished,
        ApiAddress: player.Room.Server.WebAddress + "api/",
        StreamedFilesAddress: player.Room.Server.WebAddress + "files/");
}
