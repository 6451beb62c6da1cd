using Pavuro.Client.World;

namespace Pavuro.Client.Avatar;

/// <summary>A figure that nobody plays: it shows builders what a role looks like.</summary>
public sealed class QBPreviewAvatar(WorldObjectTable data, WorldObjectMap worldObjects)
    : QBGroup(data, TemplatePool.Instance.QBPreviewAvatarTemplate, worldObjects);
