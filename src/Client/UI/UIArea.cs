using Pavuro.Client.Session;

namespace Pavuro.Client.UI;

/// <summary>Features that all screens share: mouse sensitivity and the back key.</summary>
public sealed class UIArea : GameArea
{
    public override void OnProfile(ProfileMetaDataTold profile) => QBInputWrapper.MouseSensitivityModifier = profile.MetaData!.MS;

    public override void Update()
    {
        if (QBGameControllerBase.JoinState == QBJoinState.Playing)
            BackButtonManager.Update();
    }
}
