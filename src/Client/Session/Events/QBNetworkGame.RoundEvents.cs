/*
 * Binds the server's round, statistics and logic-clock events to the objects that carry them out.
 * RegisterRoundEvents only stores handlers; parameters are read and managers are looked up when a
 * message arrives. Most handlers forward at once, while firing changes and item drop-offs go
 * through LogicClock, which receives the message together with the method that applies it.
 */
using Pavuro.Client.GameModes;
using Pavuro.Client.Logic;

namespace Pavuro.Client.Session;

/// <summary>What the server says about the round, its standings and the logic's clock.</summary>
public sealed partial class QBNetworkGame
{
    /// <summary>The round was won; null when it ended otherwise.</summary>
    public event Action<IWinningCondition?>? OnWinningConditionFulfilled;

    void RegisterRoundEvents()
    {
        eventHandling.On(QBEventCodes.GameStateChange, data => ChangeGameState(data, fromSnapshot: false));
        eventHandling.On(QBEventCodes.PostWinnerReport, _ => OnPostWinnerReportEvent());
        eventHandling.On(QBEventCodes.UpdateGameStat, UpdateGameStat);
        eventHandling.On(QBEventCodes.UpdateGameStatType, data => GameStatCounterManager.SetStat(data.Get<byte[]>(Param.Statistics)));
        eventHandling.On(QBEventCodes.GameBoostEvent, data => GameCoinManager.OnGameBoostChanged(data.Get<bool>(Param.IsBoosted)));

        eventHandling.On(QBEventCodes.LogicFrame, _ => LogicClock.Step());
        eventHandling.On(QBEventCodes.LogicFastForward, data =>
        {
            Log.Info("Fast forward");
            LogicClock.FastForward(data.Get<int>(Param.Time));
        });
        eventHandling.On(QBEventCodes.LogicFastForwardEventImmediate, data => LogicClock.FastForwardImmediately(data.Get<int>(Param.Time)));
        // The message is handed over with its handler instead of being applied here, so the clock
        // decides when ChangeFiringState runs relative to the logic frames. Calling the handler
        // directly would bypass that ordering.
        eventHandling.On(QBEventCodes.LogicObjectFiringStateChange, data => LogicClock.EnqueueLogicEvent(data, ChangeFiringState));
        eventHandling.On(QBEventCodes.CollectTheItemDropOff, data => LogicClock.EnqueueLogicEvent(data, DropOff));
        eventHandling.On(QBEventCodes.ResetLogicChunk, data => Model.LogicObjectManager.ResetChunk(data.Get<int>(Param.Object), WorldObjectClientManager));
    }

    /// <summary>
    /// Evaluated inside the handlers, not at registration, so events can be registered before the
    /// wrapper exists. A clock message that arrives earlier throws.
    /// </summary>
    LogicObjectManagerClientWrapper LogicClock =>
        logicObjectManagerClientWrapper ?? throw new InvalidOperationException("The logic's clock has not been set yet.");

    void ChangeGameState(ParameterTable data, bool fromSnapshot) => NetworkGameStateListener.ChangeState(
        data.Get<QBGameStateType>(Param.RoundState), data.Get<int>(Param.StartTime), data.Get<int>(Param.Duration), fromSnapshot);

    /// <summary>
    /// Raises the event with the single fulfilled condition, or with null if the manager has found
    /// none. If it reports one but the list holds zero or several, the method returns early and
    /// subscribers hear nothing.
    /// </summary>
    void OnPostWinnerReportEvent()
    {
        IWinningCondition? fulfilled = null;
        if (WinningConditionManager.WinningConditionFound)
        {
            var conditions = WinningConditionManager.GetForfilledWinningConditions();
            if (conditions.Count == 0)
            {
                Log.Info("No winning condition found even though server reported game ended.");
                return;
            }
            if (conditions.Count > 1)
            {
                Log.Error("Only 1 winning condition currently supported");
                return;
            }
            fulfilled = conditions[0];
        }
        else
        {
            // Not an early return: fulfilled stays null and the event is still raised, so
            // subscribers must accept null.
            Log.Info("Round was reset without winning condition victory, this is probably due to new winning condition object being added or removed");
        }
        OnWinningConditionFulfilled?.Invoke(fulfilled);
    }

    void UpdateGameStat(ParameterTable data)
    {
        var type = data.Get<GameStatCounterType>(Param.StatisticType);
        var team = data.Get<QBTeam>(Param.Team);
        int actorNr = data.Get<int>(Param.Actor), value = data.Get<int>(Param.Value), other = data.Get<int>(Param.OtherActor);
        bool countsForTeam = data.Get<bool>(Param.CountsForTeam);
        // The flag selects between adding to a counter and setting it. Increment takes team before
        // actorNr, Update takes actorNr before team.
        if (data.Get<bool>(Param.IsIncrement))
            GameStatCounterManager.Increment(type, team, actorNr, value, other, countsForTeam);
        else
            GameStatCounterManager.Update(type, actorNr, team, value, other, countsForTeam);
    }

    void ChangeFiringState(ParameterTable data)
    {
        int id = data.Get<int>(Param.Object);
        // The object may have gone by the time the clock runs this, so the type test covers both a
        // missing object and one that cannot fire.
        if (WorldObjectClientManager.GetWorldObjectClient(id) is IIsLogicObjectFiringEventHandler logicObject)
            logicObject.OnIsFiringChanged(data.Get<bool>(Param.IsActive));
        else
            Log.Error($"World object {id} can't fire: it is gone, or no such thing.");
    }

    void DropOff(ParameterTable data)
    {
        // Order matters: ids[0] is the object dropped, ids[1] the drop-off that receives it. For
        // [7, 12], object 12 is looked up and given 7.
        int[] ids = data.Get<int[]>(Param.Objects);
        if (WorldObjectClientManager.GetWorldObjectClient(ids[1]) is CollectTheItemDropOff dropOff)
            dropOff.DropWoId(ids[0]);
        else
            Log.Error($"Nothing can be dropped at world object {ids[1]}: it is gone, or no such place.");
    }
}
