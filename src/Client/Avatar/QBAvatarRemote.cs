namespace Pavuro.Client.Avatar;

/// <summary>The figure of another player.</summary>
public sealed class QBAvatarRemote(WorldObjectTable data, WorldObjectMap worldObjects)
    : QBAvatar(data, TemplatePool.Instance.QBRemoteAvatarTemplate, worldObjects);
