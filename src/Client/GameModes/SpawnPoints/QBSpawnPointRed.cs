using Pavuro.Client.World;

namespace Pavuro.Client.GameModes;

/// <summary>Where the red team starts.</summary>
[Kind(WorldObjectType.SpawnPointRed)]
public sealed class QBSpawnPointRed(WorldObjectTable data, WorldObjectMap worldObjects) : QBSpawnPoint(data, worldObjects);
