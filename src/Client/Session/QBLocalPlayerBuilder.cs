namespace Pavuro.Client.Session;

/// <summary>A player at this machine who builds.</summary>
public sealed class QBLocalPlayerBuilder(int actorNr, int profileId, string regionCode, int planetOwnershipTypeId, UserProfileData userProfileData)
    : QBLocalPlayerRegistered(actorNr, profileId, regionCode, planetOwnershipTypeId, userProfileData);
