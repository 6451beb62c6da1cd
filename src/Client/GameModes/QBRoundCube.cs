using Pavuro.Client.World;

namespace Pavuro.Client.GameModes;

/// <summary>Limits the time of a round.</summary>
[Kind(WorldObjectType.RoundCube)]
public sealed class QBRoundCube(WorldObjectTable data, WorldObjectMap worldObjects) : QBLogicObject(data, worldObjects);
