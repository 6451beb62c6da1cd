using Pavuro.Client.World;

namespace Pavuro.Client.GameModes;

/// <summary>Where the blue team starts.</summary>
[Kind(WorldObjectType.SpawnPointBlue)]
public sealed class QBSpawnPointBlue(WorldObjectTable data, WorldObjectMap worldObjects) : QBSpawnPoint(data, worldObjects);
