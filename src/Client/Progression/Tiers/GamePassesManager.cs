using Pavuro.Client.Session;

namespace Pavuro.Client.Progression;

/// <summary>How far the player has come in this game, and which tiers he may use.</summary>
public static class GamePassesManager
{
    [OutlivesSessions("There is one in a run of the program.")]
    static bool isFreeTrySpent;

    static Kept Present => SessionState.Get<Kept>();

    public static ref Listeners<Action> OnPlayerPlanetDataUpdated => ref Present.PlayerPlanetDataUpdated;

    /// <summary>This game has tiers, and the player may know of them.</summary>
    public static bool GamePassesActive => Present.GamePassesActive;

    /// <summary>Null before the server has sent it.</summary>
    public static PlayerPlanetData? PlayerPlanetData
    {
        get => Present.PlayerPlanetData;
        set
        {
            Present.PlayerPlanetData = value;
            Present.GamePassesActive = value is not null && !QBClientSettings.IsFlagSet(ClientSettingFlags.GamePassSilentReleaseEnabled);
        }
    }

    /// <summary>His own, or a higher one that he tries for a while. Guests have none.</summary>
    public static GamePassTier UsableTier => PlayerPlanetData?.HighestTier ?? GamePassTier.Tier0;

    /// <summary>He can try a higher tier, or give back the one that he tries.</summary>
    public static bool CanTogglePreview => GamePassesActive && PlayerPlanetData is { } own && (own.PreviewGamePassTier != GamePassTier.Tier0 || own.GamePassTier != GamePassTier.Tier3);

    /// <summary>The next try takes no advertisement: once in a run of the program.</summary>
    public static bool FreeTryWithoutAdAvailable
    {
        get => QBClientSettings.FirstPreviewTierFreeEnabled && !isFreeTrySpent;
        set => isFreeTrySpent = !value;
    }

    /// <summary>What the tiers take; null before the server has sent it.</summary>
    public static PlayerTierStateCalculator? PlayerTierStateCalculator
    {
        get => Present.PlayerTierStateCalculator;
        set => Present.PlayerTierStateCalculator = value;
    }

    public static void UpdatePlayerPlanetData(PlayerPlanetData data)
    {
        Present.PlayerPlanetData = data;
        Present.PlayerPlanetDataUpdated.All?.Invoke();
    }

    sealed class Kept
    {
        public PlayerPlanetData? PlayerPlanetData;
        public PlayerTierStateCalculator? PlayerTierStateCalculator;
        public bool GamePassesActive;
        public Listeners<Action> PlayerPlanetDataUpdated;
    }
}
