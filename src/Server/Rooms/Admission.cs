using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>What a client learns when it is let in, besides what the areas tell it.</summary>
static class Admission
{
    const ClientSettingFlags Features = ClientSettingFlags.RewardedAdsEnabledAndroid | ClientSettingFlags.BoostersEnabledAndroid
        | ClientSettingFlags.FirstPreviewTierFreeEnabled;

    // Registered players and guests alike.
    const int ReviveAllowed = 1 | 4;

    public static JoinAnswer Of(Player player) => new()
    {
        Actor = player.Actor,
        Ownership = player.Ownership,
        UserProfile = player.Profile.User,
        GameType = QBGameType.Classic,
        Region = Region.dev,
        ClientSettings = Features,
        ReviveFlags = ReviveAllowed,
        ThemesEnabled = true,
        ElitePromotionInterval = 180,
        AdTimeoutCounts = true,
        AdTimeout = 30,
        ApiAddress = player.Room.Server.WebAddress + "api/",
        StreamedFilesAddress = player.Room.Server.WebAddress + "files/",
    };
}
