using Pavuro.Client.World;

namespace Pavuro.Client.GameModes;

/// <summary>A flag to be reached in the shortest time.</summary>
[Kind(WorldObjectType.TimeAttackFlag)]
public sealed class TimeAttackFlag(WorldObjectTable data, WorldObjectMap worldObjects) : QBLogicObject(data, worldObjects);
