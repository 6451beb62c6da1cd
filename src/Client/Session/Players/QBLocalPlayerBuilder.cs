namespace Pavuro.Client.Session;

/// <summary>A player at this machine who builds.</summary>
public sealed class QBLocalPlayerBuilder(int actorNr, int profileId, string regionCode, int planetOwnershipTypeId, UserProfileData userProfileData)
    : QBLocalPlayerRegistered(actorNr, profileId, regionCode, planetOwnershipTypeId, userProfileData)
{
    /// <summary>The avatar that he builds as.</summary>
    public int BuildModeSpawnRoleId => SpawnRolesMetaData.spawnRolesDefaultTypeWoIDMap[DefaultSpawnRoleType.BuildModeSpawnRole];

    public EnterPlayStateDataStruct EnterPlayStateData { get; set; } = new(QBTeam.None, -1, -1);

    /// <summary>How he tries his world out, and what he was before.</summary>
    public readonly record struct EnterPlayStateDataStruct(QBTeam SelectedTeam, int SelectedSpawnRoleCreator, int PreviousSpawnRoleId);
}
