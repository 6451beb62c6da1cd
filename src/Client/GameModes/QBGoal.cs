using Pavuro.Client.World;

namespace Pavuro.Client.GameModes;

/// <summary>Where a team wins.</summary>
[Kind(WorldObjectType.Goal)]
public sealed class QBGoal(WorldObjectTable data, WorldObjectMap worldObjects) : QBLogicObject(data, worldObjects);
