using Pavuro.Client.World;

namespace Pavuro.Client.Logic;

/// <summary>Gives a signal when a player pulls it.</summary>
[Kind(WorldObjectType.UseLever)]
public sealed class UseLever(WorldObjectTable data, WorldObjectMap worldObjects) : QBLogicObject(data, worldObjects);
