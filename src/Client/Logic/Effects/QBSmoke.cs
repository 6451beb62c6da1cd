using Pavuro.Client.World;

namespace Pavuro.Client.Logic;

/// <summary>Smokes.</summary>
[Kind(WorldObjectType.Smoke)]
public sealed class QBSmoke(WorldObjectTable data, WorldObjectMap worldObjects) : QBLogicObject(data, worldObjects);
