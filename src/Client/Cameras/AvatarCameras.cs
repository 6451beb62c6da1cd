using Pavuro.Client.World;

namespace Pavuro.Client.Cameras;

/// <summary>A set of cameras, and the stack on which they take turns.</summary>
public abstract class AvatarCameras : Component
{
    readonly QBCameraController cameraController = new();
    List<QBCameraBase> cameras = [];

    public void ActivateCameraController() => MainCameraManager.Instance.SetCameraController(cameraController);

    public void SetCamera(CameraType cameraType) => cameraController.SetCamera(cameraType);

    public void SetCamera(QBCameraBase cameraBase) => cameraController.SetCamera(cameraBase);

    public void PushCamera(CameraType cameraType) => cameraController.PushCamera(cameraType);

    public void PushCamera(QBCameraBase cameraBase) => cameraController.PushCamera(cameraBase);

    public void RemoveCamera(CameraType cameraType) => cameraController.RemoveCamera(cameraType);

    public void RemoveCamera(QBCameraBase cameraBase) => cameraController.RemoveCamera(cameraBase);

    public List<QBCameraBase> GetCameraBases() => [.. cameras];

    /// <summary>The first set of a session shows the world at once; a later one when its avatar asks for it.</summary>
    protected void Register(IEnumerable<QBCameraBase> cameras)
    {
        this.cameras = [.. cameras];
        cameraController.Initialize(this.cameras);
        if (!MainCameraManager.Instance.IsCameraControllerSet)
            ActivateCameraController();
    }
}

/// <summary>The cameras of a builder.</summary>
public sealed class AvatarCamerasDesktopBuildMode : AvatarCameras
{
    public JetPackCamera JetPackCamera { get; set; } = null!;

    public AvatarEditModeCamera AvatarEditModeCamera { get; set; } = null!;

    public void Initialize(QBWorldObjectClient avatarLocal)
    {
        JetPackCamera[] cameras = [JetPackCamera, AvatarEditModeCamera];
        foreach (var camera in cameras)
            camera.Initialize(avatarLocal);
        Register(cameras);
    }
}
