using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.Progression;

/// <summary>The player's progress in this game, and the tiers that they can use.</summary>
public static class GamePassesManager
{
    /// <summary>Called when the player's progress has been updated.</summary>
    public static ref Listeners<Action> OnPlayerPlanetDataUpdated => ref Present.PlayerPlanetDataUpdated;

    /// <summary>Whether this game has tiers and the player may see them.</summary>
    public static bool GamePassesActive => Present.GamePassesActive;

    /// <summary>Null until the server has sent it.</summary>
    public static PlayerPlanetData? PlayerPlanetData
    {
        get => Present.PlayerPlanetData;
        set
        {
            Present.PlayerPlanetData = value;
            BeginRound();
            Present.GamePassesActive = value is not null && !QBClientSettings.IsFlagSet(ClientSettingFlags.GamePassSilentReleaseEnabled);
        }
    }

    /// <summary>The number of crystals that the player has collected since the start of the round, or since they joined it.</summary>
    public static int GainedInRound => Collected - Present.CollectedBefore;

    static int Collected => PlayerPlanetData?.HighScoreGamePoints ?? 0;

    /// <summary>Computes the requirements of the tiers. Null until the server has sent it.</summary>
    public static PlayerTierStateCalculator? PlayerTierStateCalculator
    {
        get => Present.PlayerTierStateCalculator;
        set => Present.PlayerTierStateCalculator = value;
    }

    /// <summary>The player's current state for each tier. Only available if <see cref="GamePassesActive"/> is true.</summary>
    public static Dictionary<GamePassTier, PlayerTierState> TierStates =>
        PlayerTierStateCalculator!.GetTierPricingState(PlayerPlanetData!.ProgressionGamePoints, PlayerPlanetData.GamePassTier);

    /// <summary>The tier that the player owns, or a higher one that they are trying.</summary>
    public static GamePassTier UsableTier => PlayerPlanetData?.GetGamePassTierWithPreview() ?? GamePassTier.Tier0;

    /// <summary>Null if there are no tiers: check <see cref="GamePassesActive"/> first.</summary>
    public static TogglePreviewState? TogglePreviewState
    {
        get
        {
            if (GamePassesActive && PlayerPlanetData is { } own)
                return new(own.PreviewGamePassTier, own.GamePassTier);
            Log.Warning("GamePassesActive is false. Returning null here results in null reference.");
            return null;
        }
    }

    /// <summary>For testers: whether to show the server's updates of the player's progress in the console.</summary>
    public static bool ShowGamePassDataInConsole
    {
        get => Present.ShowsDataInConsole;
        set
        {
            if (value && !Present.ShowsDataInConsole)
                SendCompleteStatus();
            Present.ShowsDataInConsole = value;
        }
    }

    /// <summary>Crystals collected until now belong to the previous rounds.</summary>
    public static void BeginRound() => Present.CollectedBefore = Collected;

    /// <summary>Applies an update from the server.</summary>
    public static void UpdatePlayerPlanetData(PlayerPlanetData data)
    {
        if (QBGameControllerBase.GameMode != QBGameMode.Edit && data.GamePassTier > PlayerPlanetData?.GamePassTier)
            SendTierUnlockedNotification(data.GamePassTier);
        Present.PlayerPlanetData = data;
        if (ShowGamePassDataInConsole)
        {
            Tell($"{data}");
            if (PlayerTierStateCalculator is not null
                && TierStates.FirstOrDefault(static tier => tier.Value.TierLockState == TierLockState.PurchaseUnlock)
                    is { Value: not null } next)
                Tell($"{next.Key}. {next.Value}");
        }
        Present.PlayerPlanetDataUpdated.All?.Invoke();
    }

    public static void SendTierUnlockedNotification(GamePassTier tier)
    {
        if (GamePassesActive)
            NotificationController.PushNotification(NotificationType.TierUnlocked,
                new ParameterTable { [NotificationKey.Amount] = (int)tier }, NotificationLifetime.High);
    }

    public static void SendCompleteStatus()
    {
        Tell("/rgp for reset player data\n");
        Tell(PlayerPlanetData?.ToString() ?? "none");
        Tell(PlayerTierStateCalculator?.ToString() ?? "none");
    }

    static void Tell(string text) => QBGameControllerBase.PostGameMsg(QBGameMsgType.AdminMsg, text);

    static PerSession Present => SessionState.Get<PerSession>();

    sealed class PerSession
    {
        public PlayerPlanetData? PlayerPlanetData;
        public PlayerTierStateCalculator? PlayerTierStateCalculator;
        public int CollectedBefore;
        public bool GamePassesActive, ShowsDataInConsole;
        public Listeners<Action> PlayerPlanetDataUpdated;
    }
}
