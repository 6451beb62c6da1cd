using System.Numerics;
using Pavuro.Model;
using Pavuro.Network;

namespace Pavuro.Server;

/// <summary>
/// Who is hit by whom. The shooter's client says so, because only there everybody stands where he sees them; here it is judged whether
/// that can be, from where both were lately (lag compensation). Nobody hears of hits that can't.
/// </summary>
sealed class HitArea(Room room) : Area(room)
{
    const float LargestImpulse = 5000;

    // Rounding, and a hovering camera.
    const float Tolerance = 6;

    // What falls may be that far ahead of what the server knows.
    const float LongestFall = 40;

    // What is fired is as much faster as whoever fires it.
    const float FastestAim = 1000;

    // So often it is noted where everybody is, and so long it is remembered, in ms: players see each other where they were.
    const int TraceInterval = 100;
    public const int TraceLength = 2000;

    // In ms: what messages take from the shooter to his victim and back.
    const int Delay = 4000;

    // Messages come in bunches.
    const float Patience = 2;

    readonly Dictionary<int, Queue<(int Time, Vector3 Place)>> traces = [];

    /// <summary>When players last hit each other.</summary>
    readonly Dictionary<(int Victim, int Shooter), int> wounds = [];

    readonly Sight sight = new(room.World, () => room.Time, isBuilt: room.Mode != QBGameMode.Play);

    int tracedAt = room.Time - TraceInterval;

    public override void Register(OperationTable operations)
    {
        operations.On<CallWorldObject>(Right.Present, Hit);
        operations.On<UpdateLineOfFire>(Right.Present, Aim);
    }

    public override void OnLeaving(Player player)
    {
        foreach (var wound in wounds.Keys.Where(wound => wound.Victim == player.Actor || wound.Shooter == player.Actor).ToArray())
            wounds.Remove(wound);
    }

    public override void OnRemoving(WorldObjectNode worldObject)
    {
        traces.Remove(worldObject.Id);
        sight.Forget(worldObject);
    }

    public override void Update()
    {
        if (Room.Time - tracedAt < TraceInterval)
            return;
        tracedAt = Room.Time;
        foreach (var player in Room.Players)
            if (World.Find(player.Roles.activeSpawnRole) is { } figure)
                Trace(figure);
        foreach (var vehicle in Room.Get<SeatArea>().Driven)
            Trace(vehicle);
    }

    /// <summary>Where a figure or a vehicle was lately, the oldest first.</summary>
    public Vector3[] TraceOf(WorldObjectNode own) =>
        traces.TryGetValue(own.Id, out var trace) ? [.. trace.Select(moment => moment.Place)] : [];

    /// <summary>As on every client.</summary>
    public override void OnRoundStarting()
    {
        foreach (var npc in World.Objects.Where(thing => thing.Kind.RespawnInterval > 0))
            new NpcLives(npc).Reset();
    }

    void Aim(Player sender, UpdateLineOfFire line)
    {
        var holder = FindOwn(sender, line.Object);
        if (!holder.RunTimeData.ContainsKey(LiveValue.CurrentItem))
            throw new Refusal($"{holder} holds nothing");
        // From his eyes, or from a camera behind him.
        if (Room.Mode == QBGameMode.Play && !Room.Get<PaceArea>().IsNear(holder, line.Origin, LongestFall)
            || line.Direction.Length() > FastestAim)
            throw new Refusal("Nobody aims so");
        Room.ToOthers(sender, new LineOfFireUpdated(holder.Id, CheckPosition(line.Origin), line.Direction), Delivery.Sequenced);
    }

    void Hit(Player sender, CallWorldObject call)
    {
        var target = Find(call.Object);
        // Only what belongs to a hit is passed on, whatever else came with it.
        var hit = new InteractionData(call.Message.Get<byte[]>((byte)PackageType.Interaction));
        // Other things don't mind what hits them.
        bool isFelt = target.RunTimeData.ContainsKey(LiveValue.Health) || target.WorldObjectType == WorldObjectType.ShootableButton;
        if (isFelt)
            Judge(sender, target, hit);
        else if (hit.Impulse.Length() > LargestImpulse)
            throw new Refusal($"Nothing hits so hard: {hit}");
        // To the shooter as well: what is hit suffers in the same order everywhere.
        Room.ToAll(new WorldObjectCalled(target.Id, sender.Actor, new(hit)));
        if (!isFelt)
            return;
        if (target.OwnerActorNr > 0)
            Mark(target.OwnerActorNr, sender, hit);
        if (Weapon.Of(hit.InteractionType) is { } weapon)
            Hurt(target, sender, weapon, hit);
        if (target.WorldObjectType == WorldObjectType.ShootableButton && Weapon.Of(hit.InteractionType) is { Damage: > 0 })
            Room.Get<TriggerArea>().Press(sender, target);
        // Those who are there reckon by themselves how it is now.
        if (target.Kind.RespawnInterval > 0 && new NpcLives(target).Take(NpcLives.DamageOf(hit), Room.Time)
            && target.WorldObjectType == WorldObjectType.AdvancedGhost)
            Room.Get<RoundArea>().Count(sender, GameStatCounterType.OculusKill);
    }

    void Trace(WorldObjectNode own)
    {
        if (!traces.TryGetValue(own.Id, out var trace))
            traces.Add(own.Id, trace = new());
        while (trace.TryPeek(out var oldest) && Room.Time - oldest.Time > TraceLength)
            trace.Dequeue();
        trace.Enqueue((Room.Time, Pose.Of(own, World).Position));
    }

    void Hurt(WorldObjectNode target, Player shooter, Weapon weapon, InteractionData hit)
    {
        // Whoever wears a jetpack is hit in its place; explosions reach him by themselves.
        int body = target.WorldObjectType == WorldObjectType.JetPack && weapon.Hit != InteractionPackageType.ProximityDamageAndImpulse
            && target.Members.FirstOrDefault(part => part.WorldObjectType == WorldObjectType.PlayModeAvatar) is { } wearer
            ? wearer.Id : target.Id;
        if (Room.Players.FirstOrDefault(player => player.Roles.activeSpawnRole == body) is { } victim)
            Room.Get<HealthArea>().Hurt(victim, shooter, weapon, hit);
        else if (SeatArea.IsVehicle(target) && target.WorldObjectType != WorldObjectType.JetPack)
            Room.Get<WreckArea>().Hurt(target, weapon, hit);
    }

    /// <summary>Whether one has hit the other so lately that he is to blame if he dies.</summary>
    public bool IsToBlame(Player killer, Player victim) => Room.Server.TrustsScripts ||
        wounds.TryGetValue((victim.Actor, killer.Actor), out int time) && Room.Time - time < 1000 * Lives.Blame + Delay;

    /// <summary>What a hit makes of a player, whether it was he or what he drives.</summary>
    public void Mark(int victim, Player shooter, InteractionData hit)
    {
        wounds[(victim, shooter.Actor)] = Room.Time;
        Room.Get<PaceArea>().Push(victim, hit.Impulse.Length());
        if (Weapon.Of(hit.InteractionType) is { } weapon)
            Room.Get<EffectArea>().Begin(victim, weapon.Modifier);
    }

    void Judge(Player shooter, WorldObjectNode target, InteractionData hit)
    {
        if (Room.Get<SeatArea>().RunsOver(shooter, target, hit))
            return;
        var weapon = Weapon.Of(hit.InteractionType) ?? throw new Refusal($"Nobody hits others so: {hit}");
        // Rockets hurt their own shooter, too, but that his client knows by itself.
        if (World.Find(shooter.Roles.activeSpawnRole) is { } figure && World.WithGroups(figure).Contains(target))
            throw new Refusal("Nobody hits himself");
        if (!Room.Get<HealthArea>().CanHit(shooter, weapon))
            throw new Refusal("Hits nobody while nobody sees him, nor for long with what he had before he died");
        if (!IsArmedWith(shooter, weapon.Type))
            throw new Refusal($"Has no {weapon.Type}");
        if (hit.Damage < 0 || hit.Damage > weapon.Damage * 1.01f || hit.Impulse.Length() > weapon.Impulse * 1.01f)
            throw new Refusal($"No {weapon.Type} hits so hard: {hit}");
        if (!weapon.HitsOwnTeam && Room.Get<TeamArea>().AreOnOneSide(shooter, target))
            throw new Refusal("Hits his own side");
        if (!shooter.Spends(weapon, new(1.1 / weapon.Interval * weapon.MostHits, weapon.MostHits * Patience + 1)))
            throw new Refusal($"No {weapon.Type} fires so quickly");
        if (!CanReach(shooter, target, weapon))
            throw new Refusal($"{target} is out of reach of his {weapon.Type}");
        if (!Room.Get<PickupArea>().HasShot(shooter, weapon))
            throw new Refusal($"His {weapon.Type} is empty");
        if (target.OwnerActorNr > 0 && target.OwnerActorNr != shooter.Actor && !weapon.HitsOwnTeam)
            Room.Get<HealthArea>().Expose(shooter);
    }

    /// <summary>Whether a player can have done that to the ground: with what he holds, or with his body.</summary>
    public bool CanBreak(Player player, RuntimeEvent change)
    {
        // Who builds here may do so with his hands.
        if (player.Has(Right.Build))
            return true;
        var place = CubeMathFunctions.FineGrainedLocalPosToWorldPos(change.Position);
        var pickups = Room.Get<PickupArea>();
        return change.RuntimeEventType switch
        {
            RuntimeEventType.FineGrainedSingleCubeAdd => CanBuild(player, change.Position),
            // Whoever is stuck gets himself out, and what two have broken at once goes for both.
            RuntimeEventType.FineGrainedSingleCubeRemove or RuntimeEventType.FineGrainedSingleCubeRemovedAddedFineGrainedCube =>
                pickups.IsArmed(player) || World.Terrain.IsBroken(TerrainLog.CellAt(place)) || IsNear(Tolerance),
            var deed => ItemKinds.Weapons.Where(weapon => weapon.Breaks == deed).ToArray() is { Length: > 0 } weapons
                ? Array.Exists(weapons, weapon => pickups.Has(player, weapon.Type) && IsNear(weapon.Range + Tolerance))
                    // Vehicles blow up, too.
                    || deed == RuntimeEventType.Bazooka && Room.Get<SeatArea>().BlowsUp(player, place)
                : IsNear(LongestFall),
        };

        bool IsNear(float distance) => IsWithin(player, place, distance);
    }

    /// <summary>Whether a player can shoot a cube to that cell of the ground, or out of it.</summary>
    public bool CanBuild(Player player, IntVector cell) => Room.Get<PickupArea>().Has(player, AvatarItemType.CubeGun)
        && IsWithin(player, CubeMathFunctions.FineGrainedLocalPosToWorldPos(cell), CubeShots.Range + Tolerance)
        && player.Spends(AvatarItemType.CubeGun, new(1.1 / CubeShots.Interval, Patience / CubeShots.Interval));

    bool IsWithin(Player player, Vector3 place, float distance) =>
        World.OwnedBy(player).Any(own => Places(own.Id).Exists(there => Vector3.Distance(there, place) < distance));

    /// <summary>Some weapons are what has become of his body.</summary>
    bool IsArmedWith(Player player, AvatarItemType item) => item switch
    {
        AvatarItemType.Mutant => Room.Get<EffectArea>().Has(player, AvatarModifierPackageType.Mutant),
        AvatarItemType.SlapGun => Room.Get<PickupArea>().Has(player, item)
            && (Room.Get<EffectArea>().Has(player, AvatarModifierPackageType.Enlarged)
                || World.Find(player.Roles.activeSpawnRole)?.Scale.Y > 1),
        _ => Room.Get<PickupArea>().Has(player, item),
    };

    bool CanReach(Player shooter, WorldObjectNode target, Weapon weapon)
    {
        var (from, to) = (Places(shooter.Roles.activeSpawnRole), Places(target.Id));
        // Where creatures are just now only the players see.
        if (target.WorldObjectType == WorldObjectType.AdvancedGhost)
            return from.Exists(eye => Vector3.Distance(eye, to[0]) <= weapon.Range + Tolerance + OculusGround.Of(target).Roam);
        float range = weapon.Range + Tolerance;
        // Buttons are in walls.
        return weapon.HitsBehindWalls || target.WorldObjectType == WorldObjectType.ShootableButton
            ? from.Exists(eye => to.Exists(place => Vector3.Distance(eye, place) <= range))
            : sight.IsFree(from, to, range);
    }

    /// <summary>Where it was lately, the newest first.</summary>
    List<Vector3> Places(int id)
    {
        var places = new List<Vector3>();
        if (World.Find(id) is { } worldObject)
            places.Add(Pose.Of(worldObject, World).Position);
        if (traces.TryGetValue(id, out var trace))
            places.AddRange(trace.Where((_, i) => i % 4 == 0).Select(moment => moment.Place).Reverse());
        return places;
    }
}
