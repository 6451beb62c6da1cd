using Pavuro.Client.World;

namespace Pavuro.Client.GameModes;

/// <summary>A crystal: game points for who takes it.</summary>
[Kind(WorldObjectType.GamePoint)]
public sealed class QBGamePoint(WorldObjectTable data, WorldObjectMap worldObjects) : QBLogicObject(data, worldObjects);
