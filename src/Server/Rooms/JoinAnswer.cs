using Pavuro.Model;
using Pavuro.Network;

namespace Pavuro.Server;

/// <summary>All that a client learns with the answer to its join. It needs every one of these, with exactly these types.</summary>
static class JoinAnswer
{
    const int MarketPlaceLevel = 5;
    const int PublishLevel = 1;

    const ClientSettingFlags Features = ClientSettingFlags.TouristChatAllowed | ClientSettingFlags.RewardedAdsEnabledAndroid
        | ClientSettingFlags.BoostersEnabledAndroid | ClientSettingFlags.FirstPreviewTierFreeEnabled;

    // Registered players and guests alike.
    const int ReviveAllowed = 1 | 4;

    public static ParameterTable For(Player player) => new()
    {
        { 182, new DataDictionary() },
        { 181, MarketPlaceLevel },
        { 184, PublishLevel },
        { 170, (int)QBGameType.Classic },
        { 16, (byte)Region.dev },
        { 254, player.Actor },
        { 14, (int)player.Ownership },
        { 224, JsonText.Of(player.Profile.User) },
        { 212, true },
        { 89, (int)player.Team },
        { 168, (int)Features },
        { 215, 0 },
        { 233, ReviveAllowed },
        { 225, "" },
        { 226, "" },
        { 228, 0 },
        { 229, "" },
        { 230, false },
        { 231, false },
        { 232, 180 },
        { 236, true },
        { 234, 30 },
        { 239, 0 },
        { 82, player.Room.Record.IsPublished },
        { 174, player.Room.Server.WebAddress + "api/" },
        { 104, player.Room.Server.WebAddress + "files/" },
    };
}
