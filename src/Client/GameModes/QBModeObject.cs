using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.GameModes;

/// <summary>An object that defines how to win in this world, or affects it.</summary>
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

/// <summary>The crystals that players can earn in a world.</summary>
public static class GamePointAmountManager
{
    /// <summary>The total of the world, if everything is completed as often as possible.</summary>
    public static int GetTotalGamePointAmount() =>
        QBGameControllerBase.WOCM.WorldObjects.Values.OfType<QBGamePointRewardLogicObject>().Sum(thing => thing.GamePointRewardAmount);
}

/// <summary>An object that rewards players with crystals.</summary>
public abstract class QBGamePointRewardLogicObject(WorldObjectTable data, WorldObjectMap worldObjects) : QBModeObject(data, worldObjects)
{
    /// <summary>The number of crystals, if it is completed as often as possible.</summary>
    public int GamePointRewardAmount => ModeObjects.GamePointsOf(this);
}
