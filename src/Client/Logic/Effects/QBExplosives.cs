using Pavuro.Client.World;

namespace Pavuro.Client.Logic;

/// <summary>Blows up when it gets a signal.</summary>
[Kind(WorldObjectType.Explosives)]
public sealed class QBExplosives(WorldObjectTable data, WorldObjectMap worldObjects) : QBLogicObject(data, worldObjects);
