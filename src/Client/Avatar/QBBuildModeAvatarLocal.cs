using Pavuro.Client.World;

namespace Pavuro.Client.Avatar;

/// <summary>The flying builder at this machine. So far he only looks about; flying is being built here.</summary>
public sealed class QBBuildModeAvatarLocal(WorldObjectTable data, WorldObjectMap worldObjects)
    : QBBuildModeAvatar(data, TemplatePool.Instance.QBAvatarLocalBuildModeTemplate, worldObjects)
{
    public override void Initialize()
    {
        base.Initialize();
        SetNetworkObject(true);
        var builder = SceneObject.Get<AvatarLocalBuildMode>();
        builder?.Initialize(this);
        builder?.Activate();
    }
}
