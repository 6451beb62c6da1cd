namespace Pavuro.Client.Session;

/// <summary>A player with an account, at this machine.</summary>
public class QBLocalPlayerRegistered(int actorNr, int profileId, string regionCode, int planetOwnershipTypeId, UserProfileData userProfileData)
    : QBLocalPlayer(actorNr, profileId, regionCode, planetOwnershipTypeId, userProfileData);
