using Pavuro.Client.World;

namespace Pavuro.Client.GameModes;

/// <summary>Who has touched it starts here again.</summary>
[Kind(WorldObjectType.CheckPoint)]
public sealed class QBCheckpoint(WorldObjectTable data, WorldObjectMap worldObjects) : QBLogicObject(data, worldObjects);
