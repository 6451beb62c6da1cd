using Pavuro.Client.GameModes;
using Pavuro.Client.Npcs;
using Pavuro.Client.SpawnRoles;
using Pavuro.Client.UI;
using Pavuro.Client.World;

namespace Pavuro.Client.Session;

/// <summary>Somebody who takes part in the game.</summary>
public class QBPlayer
{
    /// <summary>Seconds for which a notice stays.</summary>
    protected const int noticeLifetime = 5;

    const string guestName = "Tourist";

    int level = 1;

    public QBPlayer(int actorNr, int profileId, string regionCode, BuildTarget buildTarget, UserProfileData userProfileData, bool isReady)
    {
        ActorNr = actorNr;
        ProfileID = profileId;
        RegionCode = regionCode;
        BuildTarget = buildTarget;
        UserProfileData = userProfileData;
        SubscriptionRules = new(userProfileData.SubscriptionData.SubscriptionType);
        IsReady = isReady;
        if (IsTourist)
            userProfileData.UserName = userProfileData.UserName.Replace(guestName, TM._(guestName), StringComparison.Ordinal);
    }

    /// <summary>Told with the new level.</summary>
    public event Action<int>? OnLevelChanged;

    public event Action? OnCheckpointReached;

    /// <summary>Only told of the player at this machine.</summary>
    public event Action? OnGoldAmountChange;

    /// <summary>The number of the connection in this session.</summary>
    public int ActorNr { get; }

    /// <summary>0 for a guest.</summary>
    public int ProfileID { get; }

    public string RegionCode { get; }

    public BuildTarget BuildTarget { get; }

    public UserProfileData UserProfileData { get; }

    public SubscriptionRulesWrapper SubscriptionRules { get; }

    /// <summary>In the world.</summary>
    public bool IsReady { get; private set; }

    public bool IsTourist => ProfileID < 1;

    public int Level
    {
        get => level;
        set
        {
            bool hasChanged = value != level;
            level = value;
            if (hasChanged)
                OnLevelChanged?.Invoke(value);
        }
    }

    public QBTeam Team { get; set; } = QBTeam.None;

    /// <summary>How far the player has come in this game. Null before it is known.</summary>
    public PlayerPlanetDataRemote? PlayerPlanetDataRemote { get; set; }

    /// <summary>The last checkpoint that was reached; -1 for none.</summary>
    public int CheckpointWOID { get; private set; } = -1;

    public SpawnRolesManager SpawnRolesManager { get; private set; } = null!;

    /// <summary>The avatar that the player is.</summary>
    public int WoId => SpawnRolesManager.SpawnRoleId;

    public void SetupSpawnRoleManager(ISpawnRoleChangeHandler changeHandler, SpawnRolesRuntimeData roles) => SpawnRolesManager = new(changeHandler, roles);

    /// <summary>One of the player's avatars stands in the world.</summary>
    public void NotifyAvatarCreated(int avatarId) => SpawnRolesManager.OnAvatarCreated(avatarId);

    /// <summary>Nobody is where there are no teams to choose between.</summary>
    public bool IsOnSameTeam(QBPlayer other) => HasTeams && other.Team == Team;

    /// <summary>Whether an object belongs to the player's side.</summary>
    public bool IsOnSameTeam(QBWorldObjectClient wo)
    {
        if (!HasTeams)
            return false;
        if (wo is ITeamInteractorNPC npc && wo.OwnerActorNr == 0)
            return npc.IsOnSameTeam(Team);
        return QBGameControllerBase.Game.QBPlayerContainer.TryGetValue(wo.OwnerActorNr, out var owner) ? owner.Team == Team : wo.OwnerActorNr == ActorNr;
    }

    /// <summary>From here the player starts again.</summary>
    public void SetCheckpoint(int woId)
    {
        if (!QBGameControllerBase.WOCM.IsType(woId, WorldObjectType.CheckPoint))
            return;
        CheckpointWOID = woId;
        OnCheckpointReached?.Invoke();
        NotificationController.PushNotification(TM._("Reached new checkpoint!"), null, noticeLifetime);
    }

    /// <summary>Null when there is none, or none any more.</summary>
    public QBCheckpoint? GetCheckpoint()
    {
        if (CheckpointWOID == -1)
            return null;
        var checkpoint = QBGameControllerBase.WOCM.GetWorldObjectClient(CheckpointWOID);
        if (checkpoint?.WorldObjectType != WorldObjectType.CheckPoint)
            ResetCheckpoint();
        return checkpoint as QBCheckpoint;
    }

    public void ResetCheckpoint() => CheckpointWOID = -1;

    public int GetGameStat(GameStatCounterType type) => QBGameControllerBase.Game.GameStatCounterManager.GetActorCount(type, Team, ActorNr);

    public void SetGold(int gold)
    {
        UserProfileData.Gold = gold;
        OnGoldAmountChange?.Invoke();
    }

    public void SetReady()
    {
        if (IsReady)
            Log.Error("Player already ready");
        IsReady = true;
    }

    /// <summary>The level as it is found: nothing has changed.</summary>
    protected void SetInitialLevel(int initialLevel) => level = initialLevel;

    static bool HasTeams => QBGameControllerBase.Game.TeamManager.TeamCount > 1;
}
