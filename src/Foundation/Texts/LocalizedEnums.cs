/*
 * Turns values of four enumerations into texts in the player's language. The tables hold only
 * English keys, under which the session's catalog stores its translations. Each public overload
 * hands the table for its type to one generic lookup, which translates at the moment of the call.
 * So the static tables stay valid when the language changes, while a string that was already
 * returned keeps its language.
 */
namespace Pavuro.Foundation;

/// <summary>The texts that players read for some enumerations.</summary>
public static class LocalizedEnums
{
    /// <summary>
    /// TM.N_ returns its argument unchanged. Calling TM._ here instead would fix the texts to the
    /// language in use when this class is initialized. A key must match the catalog's entry
    /// exactly; without a match, players read the key itself.
    /// </summary>
    static readonly Dictionary<QBConnState, string> connectionStates = new()
    {
        [QBConnState.Disconnected] = TM.N_("Disconnected"),
        [QBConnState.DisconnectedByUser] = TM.N_("DisconnectedByUser"),
        [QBConnState.Connecting] = TM.N_("Connecting"),
        [QBConnState.Joining] = TM.N_("Joining"),
        [QBConnState.Joined] = TM.N_("Joined"),
        [QBConnState.Disconnecting] = TM.N_("Disconnecting"),
        [QBConnState.Exception] = TM.N_("Exception"),
        [QBConnState.TimeoutDisconnect] = TM.N_("TimeoutDisconnect"),
        [QBConnState.SendError] = TM.N_("SendError"),
        [QBConnState.HandlingException] = TM.N_("HandlingException"),
    };

    /// <summary>Texts for the progress of joining, by the event that has arrived.</summary>
    static readonly Dictionary<QBEventCodes, string> joinProgress = new()
    {
        [QBEventCodes.Join] = TM.N_("Joining"),
        [QBEventCodes.RequestMaterials] = TM.N_("Fetching Materials"),
        [QBEventCodes.GetPlanetOwnershipTypes] = TM.N_("Fetching Ownership Types"),
        [QBEventCodes.GetItemCategories] = TM.N_("Fetching Item Types"),
        [QBEventCodes.SetupUserPlayMode] = TM.N_("Setup User Play mode"),
        [QBEventCodes.GameSnapshotData] = TM.N_("Fetching Game Snapshot"),
        [QBEventCodes.SetActorReady] = TM.N_("Setting Actor Ready"),
        [QBEventCodes.RequestFriends] = TM.N_("Fetching Friends"),
        [QBEventCodes.GetItemInventory] = TM.N_("Fetching Inventory"),
        [QBEventCodes.GetItemShopInventory] = TM.N_("Fetching Shop Inventory"),
        [QBEventCodes.GetBuiltInItemBusinessData] = TM.N_("Fetching BuiltIn Items"),
        [QBEventCodes.LargeDBQueryAvatarShopInventory] = TM.N_("Fetching Avatar Shop Inventory"),
        [QBEventCodes.InitializeAvatarEdit] = TM.N_("Initialize Avatar Edit"),
        [QBEventCodes.GetActiveAvatar] = TM.N_("Fetching Active Avatar"),
        [QBEventCodes.GetProfileMetaData] = TM.N_("Getting Profile Meta Data"),
        [QBEventCodes.GetPublishedPlanetProfileData] = TM.N_("Getting Planet Profile Data"),
        [QBEventCodes.GetProjectEarnings] = TM.N_("Getting Project Earnings"),
        [QBEventCodes.TopHighScores] = TM.N_("Getting Top High Scores"),
        [QBEventCodes.GetPavuroVat] = TM.N_("Getting Pavuro VAT"),
        [QBEventCodes.GetSubscriptionPerksData] = TM.N_("Getting Subscription Perk Data"),
        [QBEventCodes.SetupUserAvatarEdit] = TM.N_("Setting Up User"),
        [QBEventCodes.SetupUserBuildMode] = TM.N_("Setting Up User"),
    };

    /// <summary>
    /// These entries are assigned one by one, so listing a value twice would keep the later text
    /// without an exception.
    /// </summary>
    static readonly Dictionary<XPRewardType, string> rewards = new()
    {
        [XPRewardType.PlayModeRepeatPlayTime] = TM.N_("Play mode reward!"),
        [XPRewardType.EditModeRepeatPlayTime] = TM.N_("Build mode reward!"),
        [XPRewardType.AvatarEditModeRepeatPlayTime] = TM.N_("Avatar mode reward!"),
        [XPRewardType.SmallFirstTimeReward] = TM.N_("Cool!"),
        [XPRewardType.MediumFirstTimeReward] = TM.N_("Nice!"),
        [XPRewardType.HugeFirstTimeReward] = TM.N_("Awesome!"),
        [XPRewardType.RewardedAd] = TM.N_("Ad completed!"),
    };

    /// <summary>
    /// Catalog lookups are case-sensitive: an entry for "Hats" wouldn't translate "HATS".
    /// </summary>
    static readonly Dictionary<AccessoryCategoryClient, string> accessoryCategories = new()
    {
        [AccessoryCategoryClient.Hats] = TM.N_("HATS"),
        [AccessoryCategoryClient.Particles] = TM.N_("PARTICLES"),
        [AccessoryCategoryClient.BackAccessories] = TM.N_("BACK ACCESSORIES"),
        [AccessoryCategoryClient.LevelUnlocks] = TM.N_("LEVEL UNLOCKS"),
        [AccessoryCategoryClient.Bundles] = TM.N_("BUNDLE"),
        [AccessoryCategoryClient.Featured] = TM.N_("FEATURED"),
    };

    public static string _(QBConnState state) => Find(connectionStates, state);

    /// <summary>
    /// Two of the codes share "Setting Up User", so one catalog entry serves both.
    /// </summary>
    public static string _(QBEventCodes code) => Find(joinProgress, code);

    public static string _(XPRewardType type) => Find(rewards, type);

    public static string _(AccessoryCategoryClient category) => Find(accessoryCategories, category);

    static string Find<T>(Dictionary<T, string> texts, T value) where T : struct, Enum
    {
        if (texts.TryGetValue(value, out string? text))
            return TM._(text);
        // A value without an entry, such as one newly added to the enumeration, becomes its
        // decimal number, even if it has a name: 42 gives "42". Callers get a readable string
        // instead of an exception.
        string number = value.ToString("D");
        // Nothing remembers which values were reported, so the warning repeats with every call for
        // such a value.
        Log.Warning($"No localized string found for: {number}");
        return number;
    }
}
