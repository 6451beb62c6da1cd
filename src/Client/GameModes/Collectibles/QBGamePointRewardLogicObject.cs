using Pavuro.Client.World;

namespace Pavuro.Client.GameModes;

/// <summary>An aim of the game that earns game points.</summary>
public abstract class QBGamePointRewardLogicObject(WorldObjectTable data, WorldObjectMap worldObjects) : QBLogicObject(data, worldObjects);
