using Pavuro.Client.Session;

namespace Pavuro.Client.Progression;

/// <summary>How far the player has come in this game. So far only what the server tells; tiers to try are being built here.</summary>
public static class GamePassesManager
{
    static PlayerPlanetData? playerPlanetData;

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
