using Pavuro.Client.Avatar;
using Pavuro.Client.Progression;
using Pavuro.Client.SpawnRoles;
using Pavuro.Client.UI;

namespace Pavuro.Client.Session;

/// <summary>The player at this machine.</summary>
public abstract class QBLocalPlayer : QBPlayer
{
    /// <summary>Seconds from death until the player may start again.</summary>
    public const float RespawnDuration = 4;

    /// <summary>Seconds in which the player can still be revived.</summary>
    public const float ReviveTimeout = 10;

    readonly int planetOwnershipTypeId;
    PlayerPlanetData? playerPlanetData;
    int oldLevel;

    protected QBLocalPlayer(int actorNr, int profileId, string regionCode, int planetOwnershipTypeId, UserProfileData userProfileData)
        : base(actorNr, profileId, regionCode, QBGameControllerBase.BuildTarget, userProfileData, isReady: false)
    {
        this.planetOwnershipTypeId = planetOwnershipTypeId;
        OnLevelChanged += OnLevelChangedLocal;
    }

    /// <summary>The player's level and experience are known.</summary>
    public event Action? OnInitializeLeveling;

    /// <summary>Experience was gained, and may be shown.</summary>
    public event Action<XPProgressData>? OnXPProgressData;

    /// <summary>What the player may do to the world. Only known where worlds are built.</summary>
    public PlanetOwnershipType PlanetOwnership => QBGameControllerBase.GameMode == QBGameMode.Edit
        ? (PlanetOwnershipType)planetOwnershipTypeId
        : throw new InvalidOperationException("There are currently no way to access QBLocalPlayer:PlanetOwnership in play mode. "
            + "Server side refactoring is required to fix this.");

    /// <summary>How the player is, whichever role he is in.</summary>
    public SpawnRoleDataMediator SpawnRoleDataMediator { get; } = new();

    public SpawnRolesMetaData SpawnRolesMetaData { get; set; } = new();

    /// <summary>The avatar that everybody has in this game.</summary>
    public int DefaultSpawnRoleId => SpawnRolesMetaData.spawnRolesDefaultTypeWoIDMap[DefaultSpawnRoleType.DefaultPlayModeSpawnRole];

    public BoostController BoostController { get; set; } = new();

    /// <summary>In ms of the server's clock.</summary>
    public int JoinTime { get; } = QBNetworkGame.ServerTimeInMilliSeconds;

    /// <summary>From when on the player may start again, in seconds of <see cref="Time.Now"/>.</summary>
    public float RespawnTime { get; set; }

    /// <summary>The body that the player has without choosing another.</summary>
    public int DefaultBodyWoId { get; private set; } = -1;

    /// <summary>Null when it isn't there.</summary>
    public QBBody? Body => QBGameControllerBase.WOCM.GetWorldObjectClient<QBBody>(DefaultBodyWoId);

    /// <summary>How far the player has come in this game. Null before it is known.</summary>
    public PlayerPlanetData? PlayerPlanetData
    {
        get => playerPlanetData;
        set
        {
            playerPlanetData = value;
            PlayerPlanetDataRemote = value is null ? null : new(value.HighScoreGamePoints, value.GamePassTier);
        }
    }

    /// <summary>Null before <see cref="OnInitializeLeveling"/>.</summary>
    public XPProgressData? XPProgressData => XPProgress?.XPProgressData;

    protected XPProgress? XPProgress { get; private set; }

    public void SetupPlayerWorldObjects(int defaultBodyWoId, SpawnRolesRuntimeData roles)
    {
        DefaultBodyWoId = defaultBodyWoId;
        SetupSpawnRoleManager(new SpawnRoleChangeHandlerLocal(SpawnRoleDataMediator), roles);
        SpawnRoleDataMediator.SpawnRoleMode.OnChange += ReportFirstEntry;
    }

    /// <summary>Asks to become another of the player's avatars. The change follows with the server's answer.</summary>
    public void SetActiveSpawnRole(int avatarId)
    {
        if (avatarId == WoId)
            throw new InvalidOperationException("Trying to set active spawn role to already active spawnRole");
        SuspendCurrentSpawnRole();
        QBGameControllerBase.OperationRequests.SetActiveSpawnRole(avatarId);
    }

    /// <summary>Asks for an avatar of the role that an object of the world describes, and to become it.</summary>
    public void CreateSpawnRole(int spawnerId)
    {
        Log.Warning("If this fails then remember to un-suspend. This can happen in build mode if the avatar spawner is removed by another player.");
        SuspendCurrentSpawnRole();
        QBGameControllerBase.OperationRequests.CreateSpawnRole(spawnerId);
    }

    /// <summary>The player stays who he is.</summary>
    public void CreateSpawnRoleFailed() => UnSuspendCurrentSpawnRole();

    public void SuspendCurrentSpawnRole() => CurrentSpawnRole?.Suspend();

    public void UnSuspendCurrentSpawnRole() => CurrentSpawnRole?.UnSuspend();

    public virtual void InitializeLeveling(InitialLevelData data)
    {
        SetInitialLevel(data.Level);
        XPProgress = new(this, data);
        OnInitializeLeveling?.Invoke();
    }

    /// <summary>The server has given experience.</summary>
    public void AddXp(int currentXp, XPRewardType type, int delta, int memberCount)
    {
        if (LevelingManager.IsInitialized)
            XPProgress!.Update(currentXp, type, delta, memberCount);
    }

    /// <summary>The session ends.</summary>
    public virtual void Destroy() => XPProgress?.Destroy();

    /// <summary>Shows a gain of experience.</summary>
    protected void SendXpProgressEvent(XPProgressData data)
    {
        OnXPProgressData?.Invoke(data);
        NotificationController.PushNotification(TM._("You gained {0} XP!").Replace("{0}", $"{data.XPDelta}"), null, noticeLifetime);
        QBGameControllerBase.GameEventManager.NotifyXPDeltaAmount(data.XPDelta);
    }

    /// <summary>Tells the server; the player is told too, except of the level with which he came.</summary>
    protected void OnLevelChangedLocal(int level)
    {
        QBGameControllerBase.OperationRequests.LocalPlayerLevelChanged(level);
        if (oldLevel != 0)
            NotificationController.OnNotificationReceived(NotificationType.LevelUp, new Dictionary<byte, object?> { [4] = level });
        oldLevel = level;
    }

    ISpawnRoleLocal? CurrentSpawnRole => QBGameControllerBase.WOCM.GetWorldObjectClient(WoId) as ISpawnRoleLocal;

    void ReportFirstEntry(SpawnRoleModeType mode)
    {
        if (mode != SpawnRoleModeType.Playing)
            return;
        SpawnRoleDataMediator.SpawnRoleMode.OnChange -= ReportFirstEntry;
        QBGameControllerBase.OperationRequests.IncrementStatRequest(IncrementStatRequestType.PlayerHasEnteredWorldFirstTime, 0);
    }
}
