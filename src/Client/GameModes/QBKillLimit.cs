using Pavuro.Client.World;

namespace Pavuro.Client.GameModes;

/// <summary>The first player with the given number of kills wins the round.</summary>
[Kind(WorldObjectType.KillLimit)]
public sealed class QBKillLimit(WorldObjectTable data, WorldObjectMap worldObjects) : QBKillLimitBase(data, worldObjects);

/// <summary>The first player who has defeated the given number of Oculi wins the round.</summary>
[Kind(WorldObjectType.OculusKillLimit)]
public sealed class QBOculusKillLimit(WorldObjectTable data, WorldObjectMap worldObjects) : QBKillLimitBase(data, worldObjects);

/// <summary>A round is won by reaching a given number.</summary>
public abstract class QBKillLimitBase(WorldObjectTable data, WorldObjectMap worldObjects) : QBGamePointRewardLogicObject(data, worldObjects)
{
    public int KillLimit => ModeObjects.KillLimitOf(this);

    protected override bool HasVisualsInPlaymode => false;
}
