using Pavuro.Client.World;

namespace Pavuro.Client.GameModes;

/// <summary>A coin for this round.</summary>
[Kind(WorldObjectType.GameCoin)]
public sealed class QBGameCoin(WorldObjectTable data, WorldObjectMap worldObjects) : QBLogicObject(data, worldObjects);
