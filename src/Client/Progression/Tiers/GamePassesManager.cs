using Pavuro.Client.Session;

namespace Pavuro.Client.Progression;

/// <summary>How far the player has come in this game, and which tiers he may use.</summary>
public static class GamePassesManager
{
    static PlayerPlanetData? playerPlanetData;
    static bool isFreeTrySpent;

    public static event Action? OnPlayerPlanetDataUpdated;

    /// <summary>This game has tiers, and the player may know of them.</summary>
    public static bool GamePassesActive { get; private set; }

    /// <summary>Null before the server has sent it.</summary>
    public static PlayerPlanetData? PlayerPlanetData
    {
        get => playerPlanetData;
        set
        {
            playerPlanetData = value;
            GamePassesActive = value is not null && !QBClientSettings.IsFlagSet(ClientSettingFlags.GamePassSilentReleaseEnabled);
        }
    }

    /// <summary>His own, or a higher one that he tries for a while. All of them where there are none.</summary>
    public static GamePassTier UsableTier => playerPlanetData?.HighestTier ?? GamePassTier.Tier3;

    /// <summary>He can try a higher tier, or give back the one that he tries.</summary>
    public static bool CanTogglePreview => GamePassesActive && playerPlanetData is { } own && (own.PreviewGamePassTier != GamePassTier.Tier0 || own.GamePassTier != GamePassTier.Tier3);

    /// <summary>The next try takes no advertisement: once in a run of the game.</summary>
    public static bool FreeTryWithoutAdAvailable
    {
        get => QBClientSettings.FirstPreviewTierFreeEnabled && !isFreeTrySpent;
        set => isFreeTrySpent = !value;
    }

    /// <summary>What the tiers take; null before the server has sent it.</summary>
    public static PlayerTierStateCalculator? PlayerTierStateCalculator { get; set; }

    public static void UpdatePlayerPlanetData(PlayerPlanetData data)
    {
        playerPlanetData = data;
        OnPlayerPlanetDataUpdated?.Invoke();
    }

    public static void Reset()
    {
        PlayerPlanetData = null;
        PlayerTierStateCalculator = null;
        OnPlayerPlanetDataUpdated = null;
    }
}
