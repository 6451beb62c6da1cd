namespace Pavuro.Client.Avatar;

/// <summary>The flying builder at this machine.</summary>
public sealed class QBBuildModeAvatarLocal(WorldObjectTable data, WorldObjectMap worldObjects)
    : QBBuildModeAvatar(data, TemplatePool.Instance.QBAvatarLocalBuildModeTemplate, worldObjects)
{
    public override void Initialize()
    {
        base.Initialize();
        SetNetworkObject(true);
    }
}
