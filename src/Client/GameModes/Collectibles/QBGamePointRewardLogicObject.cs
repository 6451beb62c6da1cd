using Pavuro.Client.Logic;
using Pavuro.Client.World;

namespace Pavuro.Client.GameModes;

/// <summary>An aim of the game that earns game points.</summary>
public abstract class QBGamePointRewardLogicObject(WorldObjectTable data, ObjectTemplate template, WorldObjectMap worldObjects)
    : QBLogicObject(data, template, worldObjects);
