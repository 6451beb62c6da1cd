using Pavuro.Client.World;

namespace Pavuro.Client.GameModes;

/// <summary>The round ends after so many kills.</summary>
[Kind(WorldObjectType.KillLimit)]
public sealed class QBKillLimit(WorldObjectTable data, WorldObjectMap worldObjects) : QBGamePointRewardLogicObject(data, worldObjects);
