using Pavuro.Client.World;

namespace Pavuro.Client.Logic;

/// <summary>Gives a signal when it is hit.</summary>
[Kind(WorldObjectType.ShootableButton)]
public sealed class ShootableButton(WorldObjectTable data, WorldObjectMap worldObjects) : QBLogicObject(data, worldObjects);
