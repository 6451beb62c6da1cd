using Pavuro.Client.World;

namespace Pavuro.Client.GameModes;

/// <summary>A chest of coins for this round.</summary>
[Kind(WorldObjectType.GameCoinChest)]
public sealed class QBGameCoinChest(WorldObjectTable data, WorldObjectMap worldObjects) : QBLogicObject(data, worldObjects);
