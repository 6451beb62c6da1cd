using System.Globalization;
using Pavuro.Client.Progression;

namespace Pavuro.Client.Session;

/// <summary>A player with an account, at this machine.</summary>
public class QBLocalPlayerRegistered(int actorNr, int profileId, string regionCode, int planetOwnershipTypeId, UserProfileData userProfileData)
    : QBLocalPlayer(actorNr, profileId, regionCode, planetOwnershipTypeId, userProfileData)
{
    public override void InitializeLeveling(InitialLevelData data)
    {
        base.InitializeLeveling(data);
        XPProgress!.OnXPProgressData += OnXPProgressDataChangeRegistered;
        OnLevelChangedLocal(data.Level);
        QBGameControllerBase.OperationRequests.JoinNotification();
    }

    public override void Destroy()
    {
        base.Destroy();
        AsyncWWWManager.UnsubscribeWWWRequest(LevelCallback);
    }

    void OnXPProgressDataChangeRegistered(XPProgressData data)
    {
        if (data.XPLimitExceeded)
            AsyncWWWManager.WWWRequest(new GetRequest($"{Urls.Level}{ProfileID}", LevelCallback, WWWRequestPriority.ExecuteWhileSyncronizing));
        else
            SendXpProgressEvent(data);
    }

    void LevelCallback(WebRequest request)
    {
        // Without an answer the level stays.
        if (request.Error.Length == 0 && int.TryParse(request.Text, NumberStyles.Integer, CultureInfo.InvariantCulture, out int level))
            Level = level;
    }
}
