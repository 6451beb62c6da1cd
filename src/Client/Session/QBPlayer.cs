/*
 * Holds one player's identity, fixed at construction, and the state that changes during the game.
 * QBPlayerContainer sorts players by IsReady into pending ones and those in the world, and calls
 * SetReady when it moves one across.
 */
namespace Pavuro.Client.Session;

/// <summary>Somebody who takes part in the game.</summary>
public class QBPlayer(int actorNr, int profileId, string regionCode, BuildTarget buildTarget, UserProfileData userProfileData, bool isReady)
{
    /// <summary>The number of the connection in this session.</summary>
    public int ActorNr { get; } = actorNr;

    /// <summary>0 for a guest.</summary>
    public int ProfileID { get; } = profileId;

    public string RegionCode { get; } = regionCode;

    public BuildTarget BuildTarget { get; } = buildTarget;

    public UserProfileData UserProfileData { get; } = userProfileData;

    public SubscriptionRulesWrapper SubscriptionRules { get; } = new(userProfileData.SubscriptionData.SubscriptionType);

    /// <summary>In the world.</summary>
    public bool IsReady { get; private set; } = isReady;

    public bool IsTourist => ProfileID < 1;

    public int Level { get; set; } = 1;

    public QBTeam Team { get; set; } = QBTeam.None;

    /// <summary>
    /// Null until SetupSpawnRoleManager has run; another call replaces the manager.
    /// </summary>
    public SpawnRolesManager SpawnRolesManager { get; private set; } = null!;

    public void SetupSpawnRoleManager(ISpawnRoleChangeHandler changeHandler, SpawnRolesRuntimeData roles) => SpawnRolesManager = new(changeHandler, roles);

    /// <summary>
    /// Leaves the player among the container's pending ones if called directly, so go through
    /// QBPlayerContainer.SetPlayerReady.
    /// </summary>
    public void SetReady() => IsReady = true;
}
