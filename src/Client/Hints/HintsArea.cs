using Pavuro.Client.Onboarding;
using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.Hints;

/// <summary>What leads newcomers: one hint at a time, until they have done it themselves.</summary>
public sealed class HintsArea : GameArea
{
    /// <summary>During play the experience itself is told, and that is enough.</summary>
    public override void OnEntered() => FirstTimeEventManager.XPRewarded += static (_, _) =>
    {
        if (SessionState.GameMode != QBGameMode.Play)
            NotificationController.PushNoticationInstruction(TM._("Great job! XP rewarded!"), NotificationLifetime.Low);
    };

    public override void LateUpdate() => HintChooser.Present.Update();
}
