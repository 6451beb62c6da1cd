namespace Pavuro.Client.Session;

/// <summary>The player at this machine.</summary>
public abstract class QBLocalPlayer(int actorNr, int profileId, string regionCode, int planetOwnershipTypeId, UserProfileData userProfileData)
    : QBPlayer(actorNr, profileId, regionCode, QBGameControllerBase.BuildTarget, userProfileData, isReady: false)
{
    /// <summary>What the player may do to the world. Only known where worlds are built.</summary>
    public PlanetOwnershipType PlanetOwnership => QBGameControllerBase.GameMode == QBGameMode.Edit
        ? (PlanetOwnershipType)planetOwnershipTypeId
        : throw new InvalidOperationException("There are currently no way to access QBLocalPlayer:PlanetOwnership in play mode. "
            + "Server side refactoring is required to fix this.");

    public SpawnRoleDataMediator SpawnRoleDataMediator { get; } = new();

    public SpawnRolesMetaData SpawnRolesMetaData { get; set; } = new();

    /// <summary>The body that the player has without choosing another.</summary>
    public int DefaultBodyWoId { get; private set; } = -1;

    public void SetupPlayerWorldObjects(int defaultBodyWoId, SpawnRolesRuntimeData roles)
    {
        DefaultBodyWoId = defaultBodyWoId;
        SetupSpawnRoleManager(new SpawnRoleChangeHandlerLocal(SpawnRoleDataMediator), roles);
    }
}
