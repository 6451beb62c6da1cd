using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.GameModes;

/// <summary>A thing that says what the world is played for, or may do so.</summary>
public abstract class QBModeObject(WorldObjectTable data, WorldObjectMap worldObjects) : QBLogicObject(data, worldObjects)
{
    bool isInWorld;

    public override void Initialize()
    {
        base.Initialize();
        isInWorld = true;
        ChangeRules();
    }

    public override void OnDataUpdate()
    {
        base.OnDataUpdate();
        ChangeRules();
    }

    public override void Destroy()
    {
        base.Destroy();
        ChangeRules();
    }

    void ChangeRules()
    {
        if (isInWorld && ModeObjects.Types.Contains(WorldObjectType) && !QBGameControllerBase.Quitting)
            QBGameControllerBase.Game.WinningConditionManager.Follow(WorldObjectType,
                QBGameControllerBase.WOCM.GetWorldObjectsByType(WorldObjectType));
    }
}

/// <summary>What there is to earn in a world.</summary>
public static class GamePointAmountManager
{
    /// <summary>All game points together, if everything is achieved as far as it can be.</summary>
    public static int GetTotalGamePointAmount() =>
        QBGameControllerBase.WOCM.WorldObjects.Values.OfType<QBGamePointRewardLogicObject>().Sum(thing => thing.GamePointRewardAmount);
}

/// <summary>What earns game points.</summary>
public abstract class QBGamePointRewardLogicObject(WorldObjectTable data, WorldObjectMap worldObjects) : QBModeObject(data, worldObjects)
{
    /// <summary>How many, if it is achieved as far as it can be.</summary>
    public int GamePointRewardAmount => ModeObjects.GamePointsOf(this);
}
