using Pavuro.Client.Session;

namespace Pavuro.Client.UI;

/// <summary>Features that all screens share: mouse sensitivity and the back key.</summary>
public sealed class UIModule : GameModule
{
    public override void OnProfile(ProfileMetaDataSent profile) => QBInputWrapper.MouseSensitivityModifier = profile.MetaData!.MS;

    public override void Update()
    {
        if (QBGameControllerBase.JoinState == QBJoinState.Playing)
            BackButtonManager.Update();
    }
}
