using Pavuro.Client.World;

namespace Pavuro.Client.Goals;

/// <summary>A goal gate. It has an input but no effect of its own.</summary>
[Kind(WorldObjectType.Goal)]
public sealed class QBGoal(WorldObjectTable data, WorldObjectMap worldObjects) : QBLogicObject(data, worldObjects);
