using Pavuro.Client.World;

namespace Pavuro.Client.Cameras;

/// <summary>A set of cameras and the stack that decides which one is active.</summary>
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

    /// <summary>Gets the set's camera of exactly this class.</summary>
    protected T GetCamera<T>() where T : QBCameraBase => cameraController.GetCamera<T>()!;

    /// <summary>The first set of a session is activated immediately, later ones when their avatar requests it.</summary>
    protected void Register(IEnumerable<QBCameraBase> cameras)
    {
        this.cameras = [.. cameras];
        cameraController.Initialize(this.cameras);
        if (!MainCameraManager.Instance.IsCameraControllerSet)
            ActivateCameraController();
    }
}

/// <summary>The cameras of a builder, found among the object's descendants.</summary>
public sealed class AvatarCamerasDesktopBuildMode : AvatarCameras
{
    public JetPackCamera JetPackCamera => GetCamera<JetPackCamera>();

    public void Initialize(QBWorldObjectClient avatarLocal)
    {
        var cameras = Object.GetAllBelow<JetPackCamera>(includeInactive: true);
        foreach (var camera in cameras)
            camera.Initialize(avatarLocal);
        Register(cameras);
    }
}
