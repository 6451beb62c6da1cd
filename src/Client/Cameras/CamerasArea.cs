using Pavuro.Client.Session;

namespace Pavuro.Client.Cameras;

/// <summary>How the world is seen.</summary>
public sealed class CamerasArea : GameArea
{
    static MainCameraManager? Manager => MainCameraManager.Instance.OrNone();

    // A world that is still being built is no sight, and costs a slow machine seconds to draw.
    public override void Start(QBGameControllerBase root) => Manager?.CamMaskMode = MaskMode.SkyBoxOnly;

    public override void OnEntered() => Manager?.CamMaskMode = MaskMode.Default;

    public override void LateUpdate() => Manager?.UpdateCamera();

    public override void OnQuit() => Manager?.Object.SetActive(false);
}

/// <summary>How everybody reaches the camera.</summary>
public static class CamerasAccess
{
    extension(QBGameControllerBase)
    {
        public static MainCameraManager MainCameraManager =>
            Cameras.MainCameraManager.Instance ?? throw new InvalidOperationException("The scene has no main camera.");
    }
}
