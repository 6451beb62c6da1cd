using Pavuro.Client.World;

namespace Pavuro.Client.Logic;

/// <summary>One end of a way that takes no time.</summary>
[Kind(WorldObjectType.Teleporter)]
public sealed class QBTeleporter(WorldObjectTable data, WorldObjectMap worldObjects) : QBLogicObject(data, worldObjects);
