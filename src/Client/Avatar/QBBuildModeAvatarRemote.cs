using Pavuro.Client.World;

namespace Pavuro.Client.Avatar;

/// <summary>Another builder.</summary>
[Kind(WorldObjectType.BuildModeAvatar)]
public sealed class QBBuildModeAvatarRemote(WorldObjectTable data, WorldObjectMap worldObjects) : QBBuildModeAvatar(data, worldObjects);
