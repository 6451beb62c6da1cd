using Pavuro.Client.World;

namespace Pavuro.Client.Logic;

/// <summary>Gives a signal while all of its inputs have one.</summary>
[Kind(WorldObjectType.And)]
public sealed class QBAnd(WorldObjectTable data, WorldObjectMap worldObjects) : QBGate(data, worldObjects);
