namespace Pavuro.Client.Session;

/// <summary>The player at this machine.</summary>
public abstract class QBLocalPlayer(int actorNr, int profileId, string regionCode, int planetOwnershipTypeId, UserProfileData userProfileData)
    : QBPlayer(actorNr, profileId, regionCode, QBGameControllerBase.BuildTarget, userProfileData, isReady: false)
{
    public int PlanetOwnershipTypeID { get; } = planetOwnershipTypeId;

    public SpawnRoleDataMediator SpawnRoleDataMediator { get; } = new();

    public SpawnRolesMetaData SpawnRolesMetaData { get; set; } = new();
}
