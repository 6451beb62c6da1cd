using Pavuro.Client.World;

namespace Pavuro.Client.Logic;

/// <summary>Gives a signal while somebody is inside.</summary>
[Kind(WorldObjectType.TriggerBox)]
public sealed class QBTriggerBox(WorldObjectTable data, WorldObjectMap worldObjects) : QBLogicObject(data, worldObjects);
