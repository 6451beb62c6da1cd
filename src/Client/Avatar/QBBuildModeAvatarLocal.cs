namespace Pavuro.Client.Avatar;

/// <summary>The flying builder at this machine. So far he only looks; flying is being built here.</summary>
public sealed class QBBuildModeAvatarLocal(WorldObjectTable data, WorldObjectMap worldObjects)
    : QBBuildModeAvatar(data, TemplatePool.Instance.QBAvatarLocalBuildModeTemplate, worldObjects)
{
    public override void Initialize()
    {
        base.Initialize();
        if (SceneObject.Get<AvatarLocalBuildMode>() is not { } builder)
            return;
        builder.Initialize(this);
        builder.Activate();
        builder.AvatarCamerasDesktopBuildMode.SetCamera(CameraType.EditorCamera);
        MainCameraManager.Instance.FieldOfView = MainCameraManager.Instance.CurrentCamera!.FieldOfView;
    }
}
