using Pavuro.Client.World;

namespace Pavuro.Client.Logic;

/// <summary>Gives a signal while somebody is inside its cube.</summary>
[Kind(WorldObjectType.TriggerCube)]
public sealed class TriggerCube(WorldObjectTable data, WorldObjectMap worldObjects) : QBLogicObject(data, worldObjects);
