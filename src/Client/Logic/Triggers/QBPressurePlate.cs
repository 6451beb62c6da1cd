using Pavuro.Client.World;

namespace Pavuro.Client.Logic;

/// <summary>Gives a signal while somebody stands on it.</summary>
[Kind(WorldObjectType.PressurePlate)]
public sealed class QBPressurePlate(WorldObjectTable data, WorldObjectMap worldObjects) : QBLogicObject(data, worldObjects);
