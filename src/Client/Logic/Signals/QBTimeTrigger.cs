using Pavuro.Client.World;

namespace Pavuro.Client.Logic;

/// <summary>Hands a signal on after a while.</summary>
[Kind(WorldObjectType.TimeTrigger)]
public sealed class QBTimeTrigger(WorldObjectTable data, WorldObjectMap worldObjects) : QBGate(data, worldObjects);
