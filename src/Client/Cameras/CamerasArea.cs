using Pavuro.Client.Session;

namespace Pavuro.Client.Cameras;

/// <summary>How the world is seen.</summary>
public sealed class CamerasArea : GameArea
{
    // A world that is still being built is no sight, and costs a slow machine seconds to draw.
    public override void Start(QBGameControllerBase root) => MainCameraManager.Instance.OrNone()?.CamMaskMode = MaskMode.SkyBoxOnly;

    public override void OnEntered() => MainCameraManager.Instance.OrNone()?.CamMaskMode = MaskMode.Default;

    public override void LateUpdate() => MainCameraManager.Instance.OrNone()?.UpdateCamera();

    public override void OnQuit() => MainCameraManager.Instance.OrNone()?.Object.SetActive(false);
}
