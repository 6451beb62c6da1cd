using Pavuro.Client.World;

namespace Pavuro.Client.GameModes;

/// <summary>The round ends after so many kills.</summary>
[Kind(WorldObjectType.KillLimit)]
public sealed class QBKillLimit(WorldObjectTable data, WorldObjectMap worldObjects) : QBGamePointRewardLogicObject(data, worldObjects);

/// <summary>The round ends when the Oculus is beaten.</summary>
[Kind(WorldObjectType.OculusKillLimit)]
public sealed class QBOculusKillLimit(WorldObjectTable data, WorldObjectMap worldObjects) : QBGamePointRewardLogicObject(data, worldObjects);
