using Pavuro.Client.World;

namespace Pavuro.Client.Logic;

/// <summary>Hands a signal on to one of its outputs by chance.</summary>
[Kind(WorldObjectType.RandomBox)]
public sealed class QBRandomBox(WorldObjectTable data, WorldObjectMap worldObjects) : QBGate(data, worldObjects);
