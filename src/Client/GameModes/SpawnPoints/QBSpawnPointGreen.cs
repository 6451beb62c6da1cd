using Pavuro.Client.World;

namespace Pavuro.Client.GameModes;

/// <summary>Where the green team starts.</summary>
[Kind(WorldObjectType.SpawnPointGreen)]
public sealed class QBSpawnPointGreen(WorldObjectTable data, WorldObjectMap worldObjects) : QBSpawnPoint(data, worldObjects);
