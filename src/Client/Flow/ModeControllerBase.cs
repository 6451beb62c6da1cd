using Pavuro.Client.Cameras;
using Pavuro.Client.Session;

namespace Pavuro.Client.Flow;

/// <summary>The root of the screens of one mode. So far it only wakes the main camera and gives the player his keys.</summary>
public abstract class ModeControllerBase : Component
{
    /// <summary>In the first frame in the world.</summary>
    public virtual void Initialize()
    {
        QBInputWrapper.SetInputMap(new DesktopPlayMode());
        QBGameControllerBase.MainCameraManager.Init();
    }
}
