namespace Pavuro.Client.Avatar;

public sealed partial class QBAvatarLocal : IFollowedAvatar
{
    /// <summary>None for a figure whose template brings no cameras.</summary>
    public IAvatarCameraController? CameraController => SceneObject.Get<AvatarLocal>()?.CameraController;

    /// <summary>Metres a second. It can't walk yet.</summary>
    public Vector3 VelocityRelative => Vector3.Zero;

    /// <summary>So far it is either seen or not.</summary>
    public void SetTransparency(float factor)
    {
        foreach (var renderer in SceneObject.GetAllBelow<Renderer>())
            renderer.Shadows = factor < 0.5f ? ShadowMode.ShadowOnly : ShadowMode.CastAndReceive;
    }

    /// <summary>The view goes behind this avatar.</summary>
    void ShowWorld()
    {
        if (CameraController is not { } cameras)
            return;
        cameras.ActivateCameraController();
        cameras.SetCamera(CameraType.ThirdPerson);
        MainCameraManager.Instance.CurrentCamera?.Reset();
    }
}
