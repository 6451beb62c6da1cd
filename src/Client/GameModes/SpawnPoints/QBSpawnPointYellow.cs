using Pavuro.Client.World;

namespace Pavuro.Client.GameModes;

/// <summary>Where the yellow team starts.</summary>
[Kind(WorldObjectType.SpawnPointYellow)]
public sealed class QBSpawnPointYellow(WorldObjectTable data, WorldObjectMap worldObjects) : QBSpawnPoint(data, worldObjects);
