using Pavuro.Client.World;

namespace Pavuro.Client.GameModes;

/// <summary>Where the blue team starts.</summary>
public sealed class QBSpawnPointBlue(WorldObjectTable data, WorldObjectMap worldObjects) : QBSpawnPoint(data, TemplatePool.Instance.QBSpawnPointBlueTemplate, worldObjects);
