using Pavuro.Client.World;

namespace Pavuro.Client.GameModes;

/// <summary>Who has killed so many others wins the round.</summary>
[Kind(WorldObjectType.KillLimit)]
public sealed class QBKillLimit(WorldObjectTable data, WorldObjectMap worldObjects) : QBKillLimitBase(data, worldObjects);

/// <summary>Who has beaten the Oculi so many times wins the round.</summary>
[Kind(WorldObjectType.OculusKillLimit)]
public sealed class QBOculusKillLimit(WorldObjectTable data, WorldObjectMap worldObjects) : QBKillLimitBase(data, worldObjects);

/// <summary>The round is won after so many of something.</summary>
public abstract class QBKillLimitBase(WorldObjectTable data, WorldObjectMap worldObjects) : QBGamePointRewardLogicObject(data, worldObjects)
{
    public int KillLimit => ModeObjects.KillLimitOf(this);

    protected override bool HasVisualsInPlaymode => false;
}
