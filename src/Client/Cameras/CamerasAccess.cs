using Pavuro.Client.Session;

namespace Pavuro.Client.Cameras;

/// <summary>How everybody reaches the camera.</summary>
public static class CamerasAccess
{
    extension(QBGameControllerBase)
    {
        public static MainCameraManager MainCameraManager =>
            Cameras.MainCameraManager.Instance.OrNone() ?? throw new InvalidOperationException("The scene has no main camera.");
    }
}
