using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.Progression;

/// <summary>How far the player has come in this game, and which tiers he may use.</summary>
public static class GamePassesManager
{
    /// <summary>His progress is there, anew.</summary>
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
            BeginRound();
            Present.GamePassesActive = value is not null && !QBClientSettings.IsFlagSet(ClientSettingFlags.GamePassSilentReleaseEnabled);
        }
    }

    /// <summary>The crystals that he has collected since the round began, or since he came into it.</summary>
    public static int GainedInRound => Collected - Present.CollectedBefore;

    static int Collected => PlayerPlanetData?.HighScoreGamePoints ?? 0;

    /// <summary>What the tiers take; null before the server has sent it.</summary>
    public static PlayerTierStateCalculator? PlayerTierStateCalculator
    {
        get => Present.PlayerTierStateCalculator;
        set => Present.PlayerTierStateCalculator = value;
    }

    /// <summary>How each tier stands for him now. Only while <see cref="GamePassesActive"/>.</summary>
    public static Dictionary<GamePassTier, PlayerTierState> TierStates =>
        PlayerTierStateCalculator!.GetTierPricingState(PlayerPlanetData!.ProgressionGamePoints, PlayerPlanetData.GamePassTier);

    /// <summary>His own, or a higher one that he tries for a while.</summary>
    public static GamePassTier UsableTier => PlayerPlanetData?.GetGamePassTierWithPreview() ?? GamePassTier.Tier0;

    /// <summary>Null where there are no tiers: ask <see cref="GamePassesActive"/> first.</summary>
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

    /// <summary>Whoever tests a game reads in the console what the server tells of his progress.</summary>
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

    /// <summary>What he has collected by now belongs to the rounds before.</summary>
    public static void BeginRound() => Present.CollectedBefore = Collected;

    /// <summary>The server tells what has become of it.</summary>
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

    static Kept Present => SessionState.Get<Kept>();

    sealed class Kept
    {
        public PlayerPlanetData? PlayerPlanetData;
        public PlayerTierStateCalculator? PlayerTierStateCalculator;
        public int CollectedBefore;
        public bool GamePassesActive, ShowsDataInConsole;
        public Listeners<Action> PlayerPlanetDataUpdated;
    }
}
