/*
 * Reports the player's levels to the server, announces level-ups and relays XP gains. Initialize
 * creates the XPProgress, whose event leads back here. XP beyond the level's limits isn't relayed
 * but causes a request for the level, and a higher answer is assigned to the player.
 */
using System.Globalization;
using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.Progression;

/// <summary>The local player's level and XP.</summary>
sealed class PlayerLeveling
{
    readonly QBLocalPlayer player;
    /// <summary>
    /// 0 until the first level has been handled, so that one is reported to the server without a
    /// notification.
    /// </summary>
    int oldLevel;

    public PlayerLeveling(QBLocalPlayer player)
    {
        this.player = player;
        player.OnLevelChanged += OnLevelChanged;
    }

    public Listeners<Action> OnInitialized;
    public Listeners<Action<XPProgressData>> OnProgress;

    public XPProgress? Progress { get; private set; }

    public void Initialize(InitialLevelData data)
    {
        player.SetInitialLevel(data.Level);
        Progress = new(player, data);
        OnInitialized.All?.Invoke();
        if (player is not QBLocalPlayerRegistered)
            return;
        Progress.OnXPProgressData += OnXPProgressData;
        OnLevelChanged(data.Level);
        QBGameControllerBase.OperationRequests.JoinNotification();
    }

    /// <summary>Notifies the server and the player. The initial level causes no notification.</summary>
    void OnLevelChanged(int level)
    {
        QBGameControllerBase.OperationRequests.LocalPlayerLevelChanged(level);
        if (oldLevel != 0)
            NotificationController.OnNotificationReceived(NotificationType.LevelUp,
                new Dictionary<byte, object?> { [NotificationKey.Amount] = level });
        oldLevel = level;
    }

    void OnXPProgressData(XPProgressData data)
    {
        if (data.XPLimitExceeded)
        {
            // The gain is held back, not lost: when the new level's limits arrive, XPProgress
            // raises its event again with the latest XPDelta.
            AsyncWWWManager.WWWRequest(new GetRequest($"{Urls.Level}{player.ProfileID}", OnLevelReceived,
                WWWRequestPriority.ExecuteWhileSyncronizing));
            return;
        }
        OnProgress.All?.Invoke(data);
        QBGameControllerBase.GameEventManager.NotifyXPDeltaAmount(data.XPDelta);
    }

    /// <summary>
    /// If the answer isn't higher, the limits may still lag behind: with the player at level 6 and
    /// limits for 5, UpdateLevel requests those for 6.
    /// </summary>
    void OnLevelReceived(WebRequest request)
    {
        // If the request fails, the level doesn't change.
        if (request.Error.Length > 0 || !int.TryParse(request.Text, NumberStyles.Integer, CultureInfo.InvariantCulture, out int level))
            return;
        // Levels only rise, but a request that was retried can arrive after later ones.
        if (level > player.Level)
            player.Level = level;
        else
            Progress!.UpdateLevel(player.Level);
    }
}
