using System.Numerics;
using Pavuro.Model;
using Pavuro.Network;

namespace Pavuro.Server;

/// <summary>
/// Decides which hits count. The shooter's client reports them, because only there the others are where the shooter sees them. The server
/// checks whether a hit is possible, using the recent positions of both players (lag compensation). Others aren't notified of impossible
/// hits.
/// </summary>
sealed class HitModule(Room room) : RoomModule(room)
{
    const float MaxImpulse = 5000;

    /// <summary>In meters. For rounding errors and a moving camera.</summary>
    const float Tolerance = 6;

    /// <summary>In meters. How far a falling player may be ahead of the last known position.</summary>
    const float MaxFall = 40;

    // Shots also have the speed of the player who fires them.
    const float MaxAimSpeed = 1000;

    // In ms. How often positions are stored, and for how long, because players see each other at earlier positions.
    const int TraceInterval = 100;
    public const int TraceLength = 2000;

    /// <summary>In ms. The delay of messages from the shooter to the victim and back.</summary>
    const int Delay = 4000;

    /// <summary>In ms. How long a victim's client may be busy before it handles the hits and reports the death.</summary>
    const int MaxStall = 15_000;

    // Messages arrive in bursts.
    const float Burst = 2;

    /// <summary>
    /// After a lost packet, bursts are longer. Their last hits have to wait: this many ms at most, and this many hits per player.
    /// </summary>
    const int MaxWait = 1000, MaxWaiting = 10;

    /// <summary>In s. The cubes that players shoot while their connection fails arrive together. Their clients already show them.</summary>
    const float CubeBurst = 10;

    readonly Dictionary<int, Queue<(int Time, Vector3 Place)>> traces = [];

    /// <summary>When players last hit each other.</summary>
    readonly Dictionary<(int Victim, int Shooter), int> wounds = [];

    /// <summary>The hits of bursts that wait until their weapon can have fired again, with the times when they arrived.</summary>
    readonly Queue<(Player Shooter, int Target, InteractionData Hit, int Arrival)> waiting = [];

    readonly LineOfSight lineOfSight = new(room.World, () => room.Time, isBuilt: room.Mode != QBGameMode.Play);

    int tracedAt = room.Time - TraceInterval;

    public override void Register(OperationTable operations)
    {
        operations.On<CallWorldObject>(Permission.Present, (sender, call) =>
            // Only the data of the hit is passed on, whatever else the message contains.
            Hit(sender, call.Object, new(call.Message.Get<byte[]>((byte)PackageType.Interaction)), Room.Time, isNew: true));
        operations.On<UpdateLineOfFire>(Permission.Present, Aim);
    }

    public override void OnLeaving(Player player)
    {
        foreach (var wound in wounds.Keys.Where(wound => wound.Victim == player.Actor || wound.Shooter == player.Actor).ToArray())
            wounds.Remove(wound);
    }

    public override void OnRemoving(WorldObjectNode worldObject)
    {
        traces.Remove(worldObject.Id);
        lineOfSight.Forget(worldObject);
    }

    public override void Update()
    {
        for (int left = waiting.Count; left > 0 && waiting.TryDequeue(out var late); left--)
            try
            {
                if (late.Shooter.IsPresent)
                    Hit(late.Shooter, late.Target, late.Hit, late.Arrival, isNew: false);
            }
            catch (RejectedException rejection)
            {
                Room.LogClientError(late.Shooter, rejection.Message);
            }
            catch (Exception exception) when (exception is not OutOfMemoryException)
            {
                // Like any message, a late hit must not end the game for everybody.
                Room.Server.Log($"A hit by {late.Shooter} failed. {exception}");
            }
        if (Room.Time - tracedAt < TraceInterval)
            return;
        tracedAt = Room.Time;
        foreach (var player in Room.Players)
            if (player.Avatar is { } avatar)
                Trace(avatar);
        foreach (var vehicle in Room.Get<SeatModule>().Driven)
            Trace(vehicle);
    }

    /// <inheritdoc cref="LineOfSight.IsBlocked"/>
    public bool IsBlocked(Vector3 feet) => lineOfSight.IsBlocked(feet);

    /// <summary>The recent positions of an avatar or vehicle, oldest first.</summary>
    public Vector3[] TraceOf(WorldObjectNode own) =>
        traces.TryGetValue(own.Id, out var trace) ? [.. trace.Select(moment => moment.Place)] : [];

    /// <summary>Every client does the same.</summary>
    public override void OnRoundStarting()
    {
        waiting.Clear();
        foreach (var npc in World.Objects.Where(thing => thing.Kind.RespawnInterval > 0))
            new NpcHealth(npc).Reset();
    }

    void Aim(Player sender, UpdateLineOfFire line)
    {
        var holder = FindOwn(sender, line.Object);
        if (!holder.RunTimeData.ContainsKey(LiveValue.CurrentItem))
            throw new RejectedException($"{holder} holds nothing");
        // From the eyes of the avatar, or from a camera behind it.
        if (Room.Mode == QBGameMode.Play && !Room.Get<MovementCheckModule>().IsNear(holder, line.Origin, MaxFall)
            || line.Direction.Length() > MaxAimSpeed)
            throw new RejectedException("Invalid line of fire");
        Room.BroadcastExcept(sender, new LineOfFireUpdated(holder.Id, CheckPosition(line.Origin), line.Direction), Delivery.Sequenced);
    }

    void Hit(Player sender, int id, InteractionData hit, int arrival, bool isNew)
    {
        var target = Find(id);
        // Other objects take no damage.
        bool isFelt = target.RunTimeData.ContainsKey(LiveValue.Health) || target.WorldObjectType == WorldObjectType.ShootableButton;
        if (isFelt && !Judge(sender, target, hit, isNew))
        {
            if (Room.Time - arrival > MaxWait || waiting.Count(other => other.Shooter == sender) >= MaxWaiting)
                throw new RejectedException($"No weapon fires that fast: {hit}");
            waiting.Enqueue((sender, id, hit, arrival));
            return;
        }
        if (!isFelt && hit.Impulse.Length() > MaxImpulse)
            throw new RejectedException($"No weapon hits that hard: {hit}");
        int now = Room.Time;
        bool isNpc = target.Kind.RespawnInterval > 0;
        // To the shooter as well, so that damage is applied in the same order everywhere.
        Room.Broadcast(new WorldObjectCalled(target.Id, sender.Actor, new(hit), isNpc ? now : null));
        if (!isFelt)
            return;
        // Players can also shoot at the vehicle that they have left, but that doesn't affect themselves.
        if (target.OwnerActorNr > 0 && target.OwnerActorNr != sender.Actor)
            Mark(target.OwnerActorNr, sender, hit);
        if (Weapon.Of(hit.InteractionType) is { } weapon)
            Hurt(target, sender, weapon, hit);
        if (target.WorldObjectType == WorldObjectType.ShootableButton && Weapon.Of(hit.InteractionType) is { Damage: > 0 })
            Room.Get<TriggerModule>().Press(sender, target);
        // Clients that are present compute the damage themselves.
        if (isNpc && new NpcHealth(target).Take(NpcHealth.DamageOf(hit), now)
            && target.WorldObjectType == WorldObjectType.AdvancedGhost)
            Room.Get<RoundModule>().CountOculusKill(sender);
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
        // Hits on a jetpack damage its wearer instead. Explosions hit the wearer separately.
        var body = target.WorldObjectType == WorldObjectType.JetPack && weapon.Hit != InteractionPackageType.ProximityDamageAndImpulse
            && target.Members.FirstOrDefault(part => part.WorldObjectType == WorldObjectType.PlayModeAvatar) is { } wearer
            ? wearer : target;
        if (Room.Players.FirstOrDefault(player => player.Avatar == body) is { } victim)
            Room.Get<HealthModule>().Hurt(victim, shooter, weapon, hit);
        else if (SeatModule.IsVehicle(target) && target.WorldObjectType != WorldObjectType.JetPack)
            Room.Get<VehicleHealthModule>().Hurt(target, weapon, hit);
    }

    /// <summary>Whether a player has hit another one recently enough to be responsible for their death.</summary>
    /// <param name="isReported">Whether the victim's client names this killer.</param>
    public bool IsToBlame(Player killer, Player victim, bool isReported = false) => Room.Server.SkipsCheatChecks ||
        wounds.TryGetValue((victim.Actor, killer.Actor), out int time)
            && Room.Time - time < 1000 * Lives.Blame + (isReported ? MaxStall : Delay);

    /// <summary>Applies what a hit does to a player, even if it hit their vehicle.</summary>
    public void Mark(int victim, Player shooter, InteractionData hit)
    {
        wounds[(victim, shooter.Actor)] = Room.Time;
        Room.Get<MovementCheckModule>().Push(victim, hit.Impulse.Length());
        if (Weapon.Of(hit.InteractionType) is { } weapon)
            Room.Get<EffectModule>().Begin(victim, weapon.Modifier);
    }

    /// <summary>Throws an exception if the hit is impossible. Returns false if the weapon can't have fired again yet.</summary>
    /// <param name="isNew">Whether the hit has just arrived. Then those that are already waiting come first.</param>
    bool Judge(Player shooter, WorldObjectNode target, InteractionData hit, bool isNew)
    {
        if (Room.Get<SeatModule>().RunsOver(shooter, target, hit))
            return true;
        var weapon = Weapon.Of(hit.InteractionType) ?? throw new RejectedException($"No weapon causes this hit: {hit}");
        // Rockets also damage their own shooter, but the shooter's client handles that itself.
        if (shooter.Avatar is { } avatar && World.SelfAndAncestors(avatar).Contains(target))
            throw new RejectedException("Players can't hit themselves");
        if (!IsArmedWith(shooter, weapon.Type))
            throw new RejectedException($"The shooter has no {weapon.Type}");
        if (hit.Damage < 0 || hit.Damage > weapon.Damage * 1.01f || hit.Impulse.Length() > weapon.Impulse * 1.01f)
            throw new RejectedException($"{weapon.Type} can't hit that hard: {hit}");
        if (!weapon.HitsOwnTeam && Room.Get<TeamModule>().AreOnOneSide(shooter, target))
            throw new RejectedException("The target belongs to the shooter's team");
        if (isNew && waiting.Any(other => other.Shooter == shooter && other.Hit.InteractionType == hit.InteractionType)
            || !shooter.TryAcquire(weapon, new(1.1 / weapon.Interval * weapon.MaxHits, weapon.MaxHits * Burst + 1)))
            return false;
        if (!Room.Get<HealthModule>().CanHit(shooter, weapon))
            throw new RejectedException("The shooter is dead or hidden, or has lost the weapon");
        if (!CanReach(shooter, target, weapon))
            throw new RejectedException($"{target} is out of range of {weapon.Type}");
        if (!Room.Get<PickupModule>().HasShot(shooter, weapon))
            throw new RejectedException($"{weapon.Type} is empty");
        if (target.OwnerActorNr > 0 && target.OwnerActorNr != shooter.Actor && !weapon.HitsOwnTeam)
            Room.Get<HealthModule>().Expose(shooter);
        return true;
    }

    /// <summary>Whether a player can have damaged the terrain like this, with an item or with their body.</summary>
    public bool CanBreak(Player player, RuntimeEvent change)
    {
        // Builders can do this by hand.
        if (player.Has(Permission.Build))
            return true;
        var place = CubeMathFunctions.FineGrainedLocalPosToWorldPos(change.Position);
        var pickups = Room.Get<PickupModule>();
        return change.RuntimeEventType switch
        {
            RuntimeEventType.FineGrainedSingleCubeAdd => CanBuild(player, change.Position),
            // Players who are stuck can free themselves, and when two players break a cell at the same time, it counts for both.
            RuntimeEventType.FineGrainedSingleCubeRemove or RuntimeEventType.FineGrainedSingleCubeRemovedAddedFineGrainedCube =>
                pickups.IsArmed(player) || World.Terrain.IsBroken(TerrainLog.CellAt(place)) || IsNear(Tolerance),
            var action => ItemKinds.Weapons.Where(weapon => weapon.Breaks == action).ToArray() is { Length: > 0 } weapons
                ? Array.Exists(weapons, weapon => pickups.Has(player, weapon.Type) && IsNear(weapon.Range + Tolerance))
                    // Vehicles explode, too.
                    || action == RuntimeEventType.Bazooka && Room.Get<SeatModule>().BlowsUp(player, place)
                : IsNear(MaxFall),
        };

        bool IsNear(float distance) => IsWithin(player, place, distance);
    }

    /// <summary>Whether a player can shoot a cube into this terrain cell, or out of it.</summary>
    public bool CanBuild(Player player, IntVector cell) => Room.Get<PickupModule>().Has(player, AvatarItemType.CubeGun)
        && IsWithin(player, CubeMathFunctions.FineGrainedLocalPosToWorldPos(cell), CubeShots.Range + Tolerance)
        && player.TryAcquire(AvatarItemType.CubeGun, new(1.1 / CubeShots.Interval, CubeBurst / CubeShots.Interval));

    bool IsWithin(Player player, Vector3 place, float distance) =>
        World.OwnedBy(player).Any(own => Places(own.Id).Exists(there => Vector3.Distance(there, place) < distance));

    /// <summary>Whether the player has a weapon. Some weapons are effects on the player's body.</summary>
    bool IsArmedWith(Player player, AvatarItemType item) => item switch
    {
        AvatarItemType.Mutant => Room.Get<EffectModule>().Has(player, AvatarModifierPackageType.Mutant),
        AvatarItemType.SlapGun => Room.Get<PickupModule>().Has(player, item)
            && (Room.Get<EffectModule>().Has(player, AvatarModifierPackageType.Enlarged)
                || player.Avatar?.Scale.Y > 1),
        _ => Room.Get<PickupModule>().Has(player, item),
    };

    bool CanReach(Player shooter, WorldObjectNode target, Weapon weapon)
    {
        var (from, to) = (Places(shooter.Roles.activeSpawnRole), Places(target.Id));
        // Only the clients know where NPCs are at the moment.
        if (target.WorldObjectType == WorldObjectType.AdvancedGhost)
            return from.Exists(eye => Vector3.Distance(eye, to[0]) <= weapon.Range + Tolerance + OculusTerritory.Of(target).Roam);
        float range = weapon.Range + Tolerance;
        var effects = Room.Get<EffectModule>();
        bool isAbove = weapon.Type == AvatarItemType.Sword || effects.SizeOf(shooter) > 1
            || shooter.Avatar is { } avatar && World.Find(avatar.GroupId)?.Kind.Travel == Travel.Drives;
        float size = Room.FindPlayer(target.OwnerActorNr) is { } victim ? effects.SizeOf(victim) : 1;
        // Buttons are inside walls.
        return weapon.HitsBehindWalls || target.WorldObjectType == WorldObjectType.ShootableButton
            ? from.Exists(eye => to.Exists(place => Vector3.Distance(eye, place) <= range))
            : lineOfSight.IsFree(from, to, range, isAbove, size);
    }

    /// <summary>
    /// The recent positions of an object, newest first. They are as close together as the client reports them, because players who run past
    /// a door are only visible there for a moment.
    /// </summary>
    List<Vector3> Places(int id)
    {
        var places = new List<Vector3>();
        if (World.Find(id) is { } worldObject)
            places.Add(Pose.Of(worldObject, World).Position);
        if (traces.TryGetValue(id, out var trace))
            places.AddRange(trace.Where((_, i) => i % 2 == 0).Select(moment => moment.Place).Reverse());
        return places;
    }
}
