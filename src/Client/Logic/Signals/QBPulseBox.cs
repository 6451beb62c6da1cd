using Pavuro.Client.World;

namespace Pavuro.Client.Logic;

/// <summary>Gives a signal again and again while it gets one.</summary>
[Kind(WorldObjectType.PulseBox)]
public sealed class QBPulseBox(WorldObjectTable data, WorldObjectMap worldObjects) : QBGate(data, worldObjects);
