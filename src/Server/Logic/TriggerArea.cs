using System.Numerics;
using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>
/// What players set off. Their clients say what has come into which volume, and which lever they pull; the server keeps count and tells
/// everybody, whoever asked included: what he has shown already he may have to take back.
/// </summary>
sealed class TriggerArea(Room room) : Area(room)
{
    // So often, in ms, it is looked at who is still there.
    const int LookInterval = 1000;

    /// <summary>From each volume to all that is in it.</summary>
    readonly Dictionary<WorldObjectNode, HashSet<int>> inside = [];

    /// <summary>Who has ever come into one. Most things never do, and thousands may go at once.</summary>
    readonly HashSet<int> everInside = [];

    int lookedAt = room.Time;

    public override void Register(OperationTable operations)
    {
        operations.On<EnterTriggerBox>(Right.Present, (sender, visit) => Visit(sender, visit.Objects, Enter));
        operations.On<ExitTriggerBox>(Right.Present,
            (sender, visit) => Visit(sender, visit.Objects, (_, volume, visitor) => Leave(volume, visitor)));
        operations.On<LogicActivateRequest>(Right.Present, Activate);
    }

    public override void OnRemoving(WorldObjectNode worldObject)
    {
        inside.Remove(worldObject);
        if (!everInside.Remove(worldObject.Id))
            return;
        foreach (var volume in inside.Keys.ToArray())
            Leave(volume, worldObject.Id);
    }

    /// <summary>Who has gone is let go, whether his client says so or not.</summary>
    public override void Update()
    {
        if (Room.Time - lookedAt < LookInterval)
            return;
        lookedAt = Room.Time;
        foreach (var (volume, visitors) in inside)
            foreach (int visitor in visitors.ToArray())
                if (World.Find(visitor) is not { } own || !Room.Get<PaceArea>().IsNear(own, volume, SizeOf(volume)))
                    Leave(volume, visitor);
    }

    // All begin elsewhere.
    public override void OnRoundStarting()
    {
        foreach (var (volume, visitors) in inside)
        {
            if (visitors.Count > 0)
                Tell(volume, null);
            visitors.Clear();
        }
    }

    void Visit(Player sender, int[] ids, Action<Player, WorldObjectNode, int> change)
    {
        if (ids is not [int volume, int visitor])
            throw new Refusal("Who has come where?");
        change(sender, Find(volume), FindOwn(sender, visitor).Id);
    }

    void Enter(Player sender, WorldObjectNode volume, int visitor)
    {
        if (!MayUse(sender, volume))
            return;
        if (PickupArea.IsPickup(volume))
            Room.Get<PickupArea>().Take(sender, volume, visitor);
        // Other kinds are told as well: what they make of it is up to their areas.
        if (volume.WorldObjectType != WorldObjectType.TriggerBox && volume.InputSignalReceiver is not PlayerInputLogic)
        {
            Room.Get<GoalArea>().Touch(sender, volume, visitor);
            return;
        }
        if (!IsNear(sender, Find(visitor), volume))
            return;
        if (!inside.TryGetValue(volume, out var visitors))
            inside.Add(volume, visitors = []);
        everInside.Add(visitor);
        if (visitors.Add(visitor) && visitors.Count == 1)
            Tell(volume, visitor);
    }

    void Leave(WorldObjectNode volume, int visitor)
    {
        if (inside.TryGetValue(volume, out var visitors) && visitors.Remove(visitor) && visitors.Count == 0)
            Tell(volume, null);
    }

    /// <param name="first">Who has come into an empty volume; none when the last has gone.</param>
    void Tell(WorldObjectNode volume, int? first)
    {
        if (volume.InputSignalReceiver is PlayerInputLogic)
            Room.Get<LogicArea>().SetFiring(volume, first != null);
        else if (first is { } visitor)
            Room.ToAll(new TriggerBoxStayBegun(volume.Id, visitor));
        else
            Room.ToAll(new TriggerBoxStayEnded(volume.Id));
    }

    void Activate(Player sender, LogicActivateRequest wish)
    {
        var worldObject = Find(wish.Object);
        // Everybody who sees a button hit says so, but it was pressed with the hit.
        if (worldObject.WorldObjectType == WorldObjectType.ShootableButton)
            return;
        if (worldObject.WorldObjectType != WorldObjectType.UseLever)
            throw new Refusal($"{worldObject} is set off otherwise");
        if (!Room.Get<HealthArea>().IsThere(sender))
            Remind(sender, worldObject);
        else if (MayUse(sender, worldObject) && IsNear(sender, Find(sender.Roles.activeSpawnRole), worldObject))
            Room.Get<LogicArea>().SetFiring(worldObject, wish.Activate);
    }

    /// <summary>A button was hit.</summary>
    public void Press(Player shooter, WorldObjectNode button)
    {
        if (button.InputSignalReceiver is PlayerInputLogic { IsFiring: false } && MayUse(shooter, button))
            Room.Get<LogicArea>().SetFiring(button, isFiring: true);
    }

    /// <summary>Who isn't is told how things stand, for he may have seen it move already.</summary>
    bool IsNear(Player sender, WorldObjectNode own, WorldObjectNode thing)
    {
        if (Room.Get<PaceArea>().IsNear(own, thing, SizeOf(thing)))
            return true;
        Remind(sender, thing);
        return false;
    }

    /// <summary>From its middle to its farthest corner.</summary>
    static float SizeOf(WorldObjectNode thing) => thing.WorldObjectType == WorldObjectType.TriggerCube
        ? new Vector3(thing.GetSetting<float>("scaleX"), thing.GetSetting<float>("scaleY"), thing.GetSetting<float>("scaleZ")).Length() / 2
        : 0;

    void Remind(Player player, WorldObjectNode thing)
    {
        if (thing.InputSignalReceiver is PlayerInputLogic input)
            Room.Get<LogicArea>().Remind(player, thing, input.IsFiring);
    }

    /// <summary>Who may not is told how things stand. Coins and stars are for the clients to count.</summary>
    public bool MayUse(Player sender, WorldObjectNode worldObject)
    {
        var data = worldObject.Data ?? [];
        bool isTheirs = data.GetValueOrDefault("team") is not int team || team == (int)QBTeam.None || team == (int)sender.Team;
        if (isTheirs && !(data.GetValueOrDefault("levelAmount") is int level && sender.Profile.Level < level)
            && !(data.GetValueOrDefault("RequiredRank") is int tier and > 0
                && (int)Room.Get<TierArea>().ProgressOf(sender).GetGamePassTierWithPreview() < tier))
            return true;
        Remind(sender, worldObject);
        return false;
    }
}
