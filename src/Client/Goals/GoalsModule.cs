/*
 * Passes messages about goals on to the world objects whose ids they carry, and resets
 * collectibles when a round starts. Register binds the handlers: pickups and earlier crystal takes
 * are applied directly, while deliveries go through the logic clock's queue. Objects are looked up
 * only when the effect runs, so an id may no longer resolve.
 */
using Pavuro.Client.Logic;
using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Goals;

/// <summary>Handles objects that players reach, collect and deliver.</summary>
public sealed class GoalsModule : GameModule
{
    public override void Register(MessageDispatcher messages)
    {
        messages.On<CollectiblePickedUp>(OnCollectiblePickedUp);
        messages.On<CrystalsTaken>(static earlier =>
        {
            foreach (int id in earlier.Objects)
                (Game.WorldObjectClientManager.GetWorldObjectClient(id) as QBGamePoints)?.ShowEarlierTake();
        });
        // Objects holds the item first, then the target: [7, 12] calls DropWoId(7) on object 12.
        messages.On<CollectTheItemDroppedOff>(drop =>
            Game.LogicClock.EnqueueLogicEvent(drop.Time, () => DropOff(drop.Objects[0], drop.Objects[1])));
    }

    /// <summary>Each playtest begins a new round, too, even if nobody has won the last one.</summary>
    public override void OnRound(QBGameStateType state)
    {
        if (state != QBGameStateType.Round)
            return;
        foreach (var star in Game.WorldObjectClientManager.GetWorldObjectsByType(WorldObjectType.CollectibleItem))
            (star as QBCollectible)?.Forget();
    }

    /// <summary>
    /// An id without an object is ignored silently; only an existing object of another type is
    /// logged.
    /// </summary>
    static void OnCollectiblePickedUp(CollectiblePickedUp message)
    {
        var wo = Game.WorldObjectClientManager.GetWorldObjectClient(message.Object);
        if (wo is QBCollectible collectible)
            collectible.OnPickup(message.Actor);
        else if (wo is not null)
            Log.Error("Attempt to call WO that is not collectible, OnCollectiblePickedUpEvent");
    }

    static void DropOff(int item, int place)
    {
        if (Game.WorldObjectClientManager.GetWorldObjectClient(place) is CollectTheItemDropOff dropOff)
            dropOff.DropWoId(item);
        else
            Log.Error($"Can't deliver an item to world object {place}: it doesn't exist or isn't a target");
    }
}
