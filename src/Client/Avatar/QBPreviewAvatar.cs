using Pavuro.Client.World;

namespace Pavuro.Client.Avatar;

/// <summary>A figure that nobody plays: it shows builders what a role looks like.</summary>
[Kind(WorldObjectType.PlayModeAvatar, FigureOf.Nobody)]
public sealed class QBPreviewAvatar(WorldObjectTable data, WorldObjectMap worldObjects) : QBGroup(data, worldObjects);
