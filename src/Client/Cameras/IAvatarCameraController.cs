namespace Pavuro.Client.Cameras;

/// <summary>The cameras of the player's own avatar. Its modes choose among them.</summary>
public interface IAvatarCameraController
{
    void Initialize(IFollowedAvatar avatarLocal);

    /// <summary>From now on this set shows the world, by the cameras that it had on its stack.</summary>
    void ActivateCameraController();

    /// <summary>This camera alone.</summary>
    void SetCamera(CameraType cameraType);

    /// <inheritdoc cref="SetCamera(CameraType)"/>
    void SetCamera(QBCameraBase cameraBase);

    /// <summary>This camera, until it is removed.</summary>
    void PushCamera(CameraType cameraType);

    /// <inheritdoc cref="PushCamera(CameraType)"/>
    void PushCamera(QBCameraBase cameraBase);

    void RemoveCamera(CameraType cameraType);

    void RemoveCamera(QBCameraBase cameraBase);

    List<QBCameraBase> GetCameraBases();
}
