using Pavuro.Client.World;

namespace Pavuro.Client.Vehicles;

/// <summary>Floats over ground and water.</summary>
[Kind(WorldObjectType.HoverCraft)]
public sealed class QBHoverCraft(WorldObjectTable data, WorldObjectMap worldObjects) : QBSimpleOneSeatVehicle(data, worldObjects);
