using Pavuro.Client.World;

namespace Pavuro.Client.Logic;

/// <summary>Gives a signal after it got a number of them.</summary>
[Kind(WorldObjectType.CountingCube)]
public sealed class QBCountingCube(WorldObjectTable data, WorldObjectMap worldObjects) : QBLogicObject(data, worldObjects);
