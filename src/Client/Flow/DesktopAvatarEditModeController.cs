namespace Pavuro.Client.Flow;

/// <summary>The root of the screens on which avatars are dressed. So far they only exist.</summary>
public sealed class DesktopAvatarEditModeController : ModeControllerBase
{
    protected override void OnCreate()
    {
        base.OnCreate();
        QBGameControllerDesktop.RegisterAvaterEditModeController(this);
    }
}
