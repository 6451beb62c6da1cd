using Pavuro.Client.Avatars;
using Pavuro.Client.Onboarding;
using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.Hints;

/// <summary>Guides new players with one hint at a time, until they have done it themselves.</summary>
public sealed class HintsModule : GameModule
{
    public override void OnEntered()
    {
        // During play, the notification about the gained XP is sufficient.
        FirstTimeEventManager.XPRewarded += static (_, _) =>
        {
            if (SessionState.GameMode != QBGameMode.Play)
                NotificationController.PushNoticationInstruction(TM._("Great job! XP rewarded!"), NotificationLifetime.Low);
        };
        QBGameControllerBase.GameEventManager.OnFirstTimeEvent += static happened =>
        {
            if (happened == FirstTimeEvent.PM_LobbyState && QBGameControllerBase.LocalPlayer.PlayAvatar is { } avatar)
                avatar.SceneObject.Add<FirstTimeAvatarJumpAnimator>().Initialize(avatar);
        };
    }
}
