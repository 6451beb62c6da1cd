namespace Pavuro.Client.Session;

/// <summary>A guest at this machine.</summary>
public sealed class QBLocalPlayerTourist(int actorNr, int profileId, string regionCode, int planetOwnershipTypeId, UserProfileData userProfileData)
    : QBLocalPlayer(actorNr, profileId, regionCode, planetOwnershipTypeId, userProfileData);
