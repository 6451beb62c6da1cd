using Pavuro.Client.World;

namespace Pavuro.Client.Logic;

/// <summary>Blows away who stands before it.</summary>
[Kind(WorldObjectType.WindTurbine)]
public sealed class WindTurbine(WorldObjectTable data, WorldObjectMap worldObjects) : QBLogicObject(data, worldObjects);
