using Pavuro.Client.Session;

namespace Pavuro.Client.Cameras;

/// <summary>Updates the main camera and hides the world until it has loaded.</summary>
public sealed class CamerasModule : GameModule
{
    // A half-loaded world isn't worth showing, and drawing it takes seconds on a slow machine.
    public override void Start(QBGameControllerBase root) => MainCameraManager.Instance.OrNull()?.CamMaskMode = MaskMode.SkyBoxOnly;

    public override void OnEntered() => MainCameraManager.Instance.OrNull()?.CamMaskMode = MaskMode.Default;

    public override void LateUpdate() => MainCameraManager.Instance.OrNull()?.UpdateCamera();

    public override void OnQuit() => MainCameraManager.Instance.OrNull()?.Object.SetActive(false);
}
