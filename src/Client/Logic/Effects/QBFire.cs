using Pavuro.Client.World;

namespace Pavuro.Client.Logic;

/// <summary>Burns who comes too near.</summary>
[Kind(WorldObjectType.Fire)]
public sealed class QBFire(WorldObjectTable data, WorldObjectMap worldObjects) : QBLogicObject(data, worldObjects);
