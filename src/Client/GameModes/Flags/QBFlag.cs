using Pavuro.Client.World;

namespace Pavuro.Client.GameModes;

/// <summary>A flag to be captured.</summary>
[Kind(WorldObjectType.Flag)]
public sealed class QBFlag(WorldObjectTable data, WorldObjectMap worldObjects) : QBLogicObject(data, worldObjects);
