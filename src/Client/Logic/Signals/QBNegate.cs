using Pavuro.Client.World;

namespace Pavuro.Client.Logic;

/// <summary>Gives a signal while it gets none.</summary>
[Kind(WorldObjectType.Negate)]
public sealed class QBNegate(WorldObjectTable data, WorldObjectMap worldObjects) : QBGate(data, worldObjects);
