using Pavuro.Client.World;

namespace Pavuro.Client.Logic;

/// <summary>Writing in the world.</summary>
[Kind(WorldObjectType.TextMsg)]
public sealed class QBTextMsg(WorldObjectTable data, WorldObjectMap worldObjects) : QBLogicObject(data, worldObjects);
