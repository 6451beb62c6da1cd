/*
 * Builds the parameter table that answers a join, from the player, its room's record and the
 * server's web address. Ads and promotions are off here, yet their keys are still filled in,
 * because the client expects them all.
 */
using Pavuro.Model;
using Pavuro.Network;

namespace Pavuro.Server;

/// <summary>All that a client learns with the answer to its join. It needs every one of these, with exactly these types.</summary>
static class JoinAnswer
{
    /// <summary>
    /// Declared as int because the value goes into the table with the type it has here; another
    /// type would change what the client receives.
    /// </summary>
    const int MarketPlaceLevel = 5;
    const int PublishLevel = 1;

    const ClientSettingFlags Features = ClientSettingFlags.TouristChatAllowed | ClientSettingFlags.RewardedAdsEnabledAndroid
        | ClientSettingFlags.BoostersEnabledAndroid | ClientSettingFlags.FirstPreviewTierFreeEnabled;

    // Registered players and guests alike.
    const int ReviveAllowed = 1 | 4;

    /// <summary>
    /// The casts settle the type of each enum value: the region goes out as a byte, while game
    /// type, ownership, team and settings go out as ints. The profile travels as JSON text.
    /// </summary>
    public static ParameterTable For(Player player) => new()
    {
        { Param.Prices, new DataDictionary() },
        { Param.MarketPlaceLevel, MarketPlaceLevel },
        { Param.PublishLevel, PublishLevel },
        { Param.GameType, (int)QBGameType.Classic },
        { Param.Region, (byte)Region.dev },
        { Param.Actor, player.Actor },
        { Param.Ownership, (int)player.Ownership },
        { Param.UserProfile, JsonText.Of(player.Profile.User) },
        { Param.ThemesEnabled, true },
        { Param.Team, (int)player.Team },
        { Param.ClientSettings, (int)Features },
        { Param.PostGameAdInterval, 0 },
        { Param.ReviveFlags, ReviveAllowed },
        { Param.AdConsentAddress, "" },
        { Param.MainPageAddress, "" },
        { Param.GuestPromotionInterval, 0 },
        { Param.GuestPromotionAddress, "" },
        { Param.GuestPromotionRedirects, false },
        { Param.ElitePromotionEnabled, false },
        { Param.ElitePromotionInterval, 180 },
        { Param.AdTimeoutCounts, true },
        { Param.AdTimeout, 30 },
        { Param.AdPause, 0 },
        { Param.IsPublished, player.Room.Record.IsPublished },
        { Param.ApiAddress, player.Room.Server.WebAddress + "api/" },
        { Param.StreamedFilesAddress, player.Room.Server.WebAddress + "files/" },
    };
}
