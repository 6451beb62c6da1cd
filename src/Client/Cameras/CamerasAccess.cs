using Pavuro.Client.Session;

namespace Pavuro.Client.Cameras;

/// <summary>Gives other modules access to the main camera.</summary>
public static class CamerasAccess
{
    extension(QBGameControllerBase)
    {
        public static MainCameraManager MainCameraManager =>
            Cameras.MainCameraManager.Instance.OrNull() ?? throw new InvalidOperationException("The scene has no main camera.");
    }
}
