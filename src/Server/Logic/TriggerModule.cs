using System.Numerics;
using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>
/// Handles trigger volumes, pressure plates, levers and buttons. Clients report what their players touch; the server decides and notifies
/// everybody. That includes the sender, whose client may already show a change that it has to undo.
/// </summary>
sealed class TriggerModule(Room room) : RoomModule(room)
{
    /// <summary>Milliseconds between checks for visitors that left without a message.</summary>
    const int CheckInterval = 1000;

    /// <summary>The ids of the objects inside each volume.</summary>
    readonly Dictionary<WorldObjectNode, HashSet<int>> inside = [];

    /// <summary>
    /// The ids of all objects that have ever entered a volume. Most never do, so removing thousands of objects at once stays fast.
    /// </summary>
    readonly HashSet<int> pastVisitors = [];

    int lastCheck = room.Time;

    public override void Register(OperationTable operations)
    {
        operations.On<EnterTriggerBox>(Permission.Present, (sender, visit) => Visit(sender, visit.Objects, Enter));
        operations.On<ExitTriggerBox>(Permission.Present,
            (sender, visit) => Visit(sender, visit.Objects, (_, volume, visitor) => Leave(volume, visitor)));
        operations.On<LogicActivateRequest>(Permission.Present, Activate);
    }

    public override void OnRemoving(WorldObjectNode worldObject)
    {
        inside.Remove(worldObject);
        if (!pastVisitors.Remove(worldObject.Id))
            return;
        foreach (var volume in inside.Keys.ToArray())
            Leave(volume, worldObject.Id);
    }

    /// <summary>Removes visitors that no longer exist or are too far away, even if their client never reported it.</summary>
    public override void Update()
    {
        if (Room.Time - lastCheck < CheckInterval)
            return;
        lastCheck = Room.Time;
        foreach (var (volume, visitors) in inside)
            foreach (int visitor in visitors.ToArray())
                if (World.Find(visitor) is not { } own || !Room.Get<MovementCheckModule>().IsNear(own, volume, RadiusOf(volume)))
                    Leave(volume, visitor);
    }

    /// <summary>Empties all volumes, because players start the round somewhere else.</summary>
    public override void OnRoundStarting()
    {
        foreach (var (volume, visitors) in inside)
        {
            if (visitors.Count > 0)
                NotifyChange(volume, null);
            visitors.Clear();
        }
    }

    void Visit(Player sender, int[] ids, Action<Player, WorldObjectNode, int> change)
    {
        if (ids is not [int volume, int visitor])
            throw new RejectedException("Expected the ids of a volume and a visitor");
        change(sender, Find(volume), FindOwn(sender, visitor).Id);
    }

    void Enter(Player sender, WorldObjectNode volume, int visitor)
    {
        if (!MayUse(sender, volume))
            return;
        if (PickupModule.IsPickup(volume))
            Room.Get<PickupModule>().Take(sender, volume, visitor);
        // Goals and collectibles also report visits, but aren't triggers.
        if (volume.WorldObjectType != WorldObjectType.TriggerBox && volume.InputSignalReceiver is not PlayerInputLogic)
        {
            Room.Get<GoalModule>().Touch(sender, volume, visitor);
            return;
        }
        if (!IsNear(sender, Find(visitor), volume))
            return;
        if (!inside.TryGetValue(volume, out var visitors))
            inside.Add(volume, visitors = []);
        pastVisitors.Add(visitor);
        if (visitors.Add(visitor) && visitors.Count == 1)
            NotifyChange(volume, visitor);
    }

    void Leave(WorldObjectNode volume, int visitor)
    {
        if (inside.TryGetValue(volume, out var visitors) && visitors.Remove(visitor) && visitors.Count == 0)
            NotifyChange(volume, null);
    }

    /// <param name="first">The visitor that entered an empty volume; null if the last one has left.</param>
    void NotifyChange(WorldObjectNode volume, int? first)
    {
        if (volume.InputSignalReceiver is PlayerInputLogic)
            Room.Get<LogicModule>().SetFiring(volume, first != null);
        else if (first is { } visitor)
            Room.Broadcast(new TriggerBoxStayBegun(volume.Id, visitor));
        else
            Room.Broadcast(new TriggerBoxStayEnded(volume.Id));
    }

    void Activate(Player sender, LogicActivateRequest request)
    {
        var worldObject = Find(request.Object);
        // Every client that sees the hit sends this, but the hit itself has already pressed the button.
        if (worldObject.WorldObjectType == WorldObjectType.ShootableButton)
            return;
        if (worldObject.WorldObjectType != WorldObjectType.UseLever)
            throw new RejectedException($"{worldObject} isn't a lever");
        if (!Room.Get<HealthModule>().IsVisible(sender))
            Remind(sender, worldObject);
        else if (MayUse(sender, worldObject) && IsNear(sender, Find(sender.Roles.activeSpawnRole), worldObject))
            Room.Get<LogicModule>().SetFiring(worldObject, request.Activate);
    }

    /// <summary>Presses a button that was shot.</summary>
    public void Press(Player shooter, WorldObjectNode button)
    {
        if (button.InputSignalReceiver is PlayerInputLogic { IsFiring: false } && MayUse(shooter, button))
            Room.Get<LogicModule>().SetFiring(button, isFiring: true);
    }

    /// <summary>Whether a player's object is close enough to a trigger. If not, the player receives the trigger's current state.</summary>
    bool IsNear(Player sender, WorldObjectNode own, WorldObjectNode thing)
    {
        if (Room.Get<MovementCheckModule>().IsNear(own, thing, RadiusOf(thing)))
            return true;
        Remind(sender, thing);
        return false;
    }

    /// <summary>The distance from the center of a trigger cube to its corners; 0 for other triggers.</summary>
    static float RadiusOf(WorldObjectNode thing) => thing.WorldObjectType == WorldObjectType.TriggerCube
        ? new Vector3(thing.GetSetting<float>("scaleX"), thing.GetSetting<float>("scaleY"), thing.GetSetting<float>("scaleZ")).Length() / 2
        : 0;

    void Remind(Player player, WorldObjectNode thing)
    {
        if (thing.InputSignalReceiver is PlayerInputLogic input)
            Room.Get<LogicModule>().ResendState(player, thing, input.IsFiring);
    }

    /// <summary>
    /// Whether the player has the required team, level and tier. If not, the player receives the object's current state. Clients check the
    /// required coins and stars themselves.
    /// </summary>
    public bool MayUse(Player sender, WorldObjectNode worldObject)
    {
        var data = worldObject.Data ?? [];
        bool isTheirs = data.GetValueOrDefault("team") is not int team || team == (int)QBTeam.None || team == (int)sender.Team;
        if (isTheirs && !(data.GetValueOrDefault("levelAmount") is int level && sender.Profile.Level < level)
            && !(data.GetValueOrDefault("RequiredRank") is int tier and > 0
                && (int)Room.Get<TierModule>().ProgressOf(sender).GetGamePassTierWithPreview() < tier))
            return true;
        Remind(sender, worldObject);
        return false;
    }
}
