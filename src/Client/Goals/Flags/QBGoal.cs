using Pavuro.Client.World;

namespace Pavuro.Client.Goals;

/// <summary>A gate of victory. It takes a signal and does nothing by itself.</summary>
[Kind(WorldObjectType.Goal)]
public sealed class QBGoal(WorldObjectTable data, WorldObjectMap worldObjects) : QBLogicObject(data, worldObjects);
