using Pavuro.Client.World;

namespace Pavuro.Client.Avatar;

/// <summary>Another builder.</summary>
public sealed class QBBuildModeAvatarRemote(WorldObjectTable data, WorldObjectMap worldObjects)
    : QBBuildModeAvatar(data, TemplatePool.Instance.QBAvatarRemoteBuildModeTemplate, worldObjects);
