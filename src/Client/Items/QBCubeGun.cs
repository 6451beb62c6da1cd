using Pavuro.Client.World;

namespace Pavuro.Client.Items;

/// <summary>A cube gun that lies in the world to be picked up.</summary>
[Kind(WorldObjectType.PickupCubeGun)]
public sealed class QBCubeGun(WorldObjectTable data, WorldObjectMap worldObjects) : QBPickupItemBase(data, worldObjects);
