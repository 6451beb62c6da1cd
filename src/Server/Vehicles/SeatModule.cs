using System.Numerics;
using Pavuro.Model;
using Pavuro.Network;

namespace Pavuro.Server;

/// <summary>Decides who sits in which vehicle, and who gets one from a spawner. Clients assume that every seat is free.</summary>
sealed class SeatModule(Room room) : RoomModule(room)
{
    const int NoSeat = -1;

    /// <summary>In meters. Maximum distance between a seat and the last known position of its passenger: both may be moving.</summary>
    const float Reach = 20;

    /// <summary>In meters, from the center.</summary>
    const float MaxVehicleRadius = 8;

    const float MaxPush = 3001;

    // A player who was run over can't be run over again for two seconds, by the clock of the driver's client.
    static readonly RateLimit throwing = new(1 / 1.5, 1);

    /// <summary>In meters, within the time for which positions are stored.</summary>
    const float MinDistance = 1;

    // Clients remove the vehicles that their players have left, after a while.
    const int MaxVehicles = 20;

    static readonly Vector3 middleOfBody = new(0, 0.95f, 0);

    /// <summary>Jetpacks that have been used. They fly only once.</summary>
    readonly HashSet<WorldObjectNode> usedUp = [];

    /// <summary>The last driver of each vehicle.</summary>
    readonly Dictionary<WorldObjectNode, int> drivers = [];

    /// <summary>Vehicles whose explosion has already made a crater.</summary>
    readonly HashSet<WorldObjectNode> blownUp = [];

    /// <summary>The player who took each vehicle from a spawner, even if somebody else has it now.</summary>
    readonly Dictionary<WorldObjectNode, Session> takers = [];

    public override void Register(OperationTable operations)
    {
        operations.Answer<AttachWorldObjectToSeat>(Permission.Present, Attach);
        operations.Answer<DetachWorldObjectFromVehicle>(Permission.Present, Detach);
        operations.Answer<SpawnVehicleWithDriver>(Permission.Present, Spawn);
    }

    public override void OnRemoving(WorldObjectNode worldObject)
    {
        usedUp.Remove(worldObject);
        blownUp.Remove(worldObject);
        drivers.Remove(worldObject);
        takers.Remove(worldObject);
        // The seat becomes free for others.
        Free(worldObject);
    }

    /// <summary>
    /// Removes the vehicles that a builder has driven and released. Otherwise the builder's client would do that after a while.
    /// </summary>
    public override void OnLeaving(Player player)
    {
        foreach (var vehicle in takers.Keys.Where(vehicle => vehicle.OwnerActorNr == 0 && drivers[vehicle] == player.Actor).ToArray())
            Room.Remove(vehicle, player);
    }

    public override void OnRoundStarting()
    {
        foreach (var spawner in World.Objects.Where(spawner => spawner.WorldObjectType == WorldObjectType.WorldObjectSpawnerVehicle))
            spawner.RunTimeData[LiveValue.UseTime] = 0;
        // Clients remove abandoned vehicles at the end of a round, but playtests don't end their round.
        foreach (var vehicle in takers.Keys.Where(vehicle => !vehicle.Members.Any(IsSeated)).ToArray())
            Room.Remove(vehicle);
    }

    /// <summary>Vehicles that players drive or have left.</summary>
    public IReadOnlyCollection<WorldObjectNode> Driven => drivers.Keys;

    /// <summary>Whether a player took the vehicle from a spawner. Such vehicles are never saved.</summary>
    public bool IsTaken(WorldObjectNode vehicle) => takers.ContainsKey(vehicle);

    /// <summary>
    /// Whether a vehicle that the player drives, or has left rolling, can run over a player on foot. The same victim can't be run over
    /// again immediately.
    /// </summary>
    public bool RunsOver(Player driver, WorldObjectNode target, InteractionData hit) =>
        hit is { InteractionType: InteractionPackageType.ImpulseGunHit, Damage: 0 } && hit.Impulse.Length() <= MaxPush
            && target.WorldObjectType == WorldObjectType.PlayModeAvatar && !IsSeated(target)
            && VehiclesAt(driver, Pose.Of(target, World).Position).Any(Rolls)
            && Room.FindPlayer(target.OwnerActorNr) is { } victim && victim != driver
            && victim.TryAcquire("thrown over", throwing);

    /// <summary>
    /// Whether a vehicle that the player drives or has left can have exploded at a position. Each vehicle explodes only once.
    /// </summary>
    public bool BlowsUp(Player driver, Vector3 place) =>
        VehiclesAt(driver, place).FirstOrDefault(vehicle => !blownUp.Contains(vehicle)) is { } vehicle && blownUp.Add(vehicle);

    /// <summary>Removes the passengers of a vehicle.</summary>
    public void Empty(WorldObjectNode vehicle)
    {
        foreach (var passenger in vehicle.Members.ToArray())
            Free(passenger);
    }

    /// <summary>Removes an avatar from its vehicle, whether the player wants it or not.</summary>
    public void Free(WorldObjectNode avatar)
    {
        if (!IsSeated(avatar))
            return;
        int vehicle = avatar.GroupId;
        GetUp(avatar);
        Room.FindPlayer(avatar.OwnerActorNr)?.Send(new WorldObjectForcedFromVehicle([vehicle, avatar.Id]));
        Room.Broadcast(new WorldObjectDetachedFromVehicle(avatar.Id));
    }

    public static bool IsVehicle(WorldObjectNode worldObject) => worldObject.Kind.Travel != Travel.None;

    IEnumerable<WorldObjectNode> VehiclesAt(Player driver, Vector3 place) => Driven.Where(vehicle =>
        vehicle.OwnerActorNr == driver.Actor && Vector3.Distance(Pose.Of(vehicle, World).Position, place) < Reach);

    /// <summary>Whether the vehicle is moving.</summary>
    bool Rolls(WorldObjectNode vehicle) =>
        Room.Get<HitModule>().TraceOf(vehicle).Any(place => Vector3.Distance(place, Pose.Of(vehicle, World).Position) > MinDistance);

    /// <summary>Whether a player's avatar is in a vehicle, whatever the client reports.</summary>
    public bool IsSeated(WorldObjectNode avatar) =>
        avatar.WorldObjectType == WorldObjectType.PlayModeAvatar && World.Find(avatar.GroupId) is { } vehicle && IsVehicle(vehicle);

    /// <summary>The vehicle that moves a player's object, or the object itself.</summary>
    public WorldObjectNode CarrierOf(WorldObjectNode own) =>
        World.Find(own.GroupId) is { } vehicle && IsVehicle(vehicle) ? vehicle : own;

    void Attach(Player sender, AttachWorldObjectToSeat request)
    {
        var seat = CheckSeat(request.Position, request.Rotation, request.Seat);
        var vehicle = Find(request.Objects.Vehicle);
        var passenger = FindPassenger(sender, request.Objects.Passenger, vehicle);
        if (!IsVehicle(vehicle) || World.SelfAndAncestors(vehicle)
            .Any(group => group.WorldObjectType == WorldObjectType.WorldObjectSpawnerVehicle))
            throw new RejectedException($"{vehicle} has no seats");
        if (vehicle.RunTimeData.GetValueOrDefault(LiveValue.IsDead) is true || usedUp.Contains(vehicle) || vehicle.Members.Any(IsSeated))
            throw new RejectedException($"{vehicle} can't be entered now");
        // The last driver owns a vehicle only until another player wants it. A builder owns it until they release it.
        if (vehicle.OwnerActorNr != 0 && vehicle.OwnerActorNr != drivers.GetValueOrDefault(vehicle))
            CheckFree(sender, vehicle);
        int before = vehicle.OwnerActorNr;
        SitDown(sender, passenger, vehicle, seat, request.Seat);
        Room.Broadcast(new WorldObjectAttachedToSeat(request.Objects, sender.Actor, request.Seat));
        if (before == sender.Actor)
            return;
        // The weapon was loaded when the vehicle took it. The last driver's client must not do that again.
        if (vehicle.RunTimeData.GetValueOrDefault(LiveValue.CurrentItem) is DataDictionary { Count: > 0 } held)
            held[HeldItem.UpdateItemState] = HeldItem.ReadNumber(held, HeldItem.UpdateItemState) & ~HeldItem.ResetAmmo;
        // Until this arrives, the last driver's client computes the vehicle's damage. It may already show a wreck.
        Room.FindPlayer(before)?.Send(new WorldObjectRunTimeDataUpdated(0, vehicle.Id, vehicle.RunTimeData));
    }

    void Detach(Player sender, DetachWorldObjectFromVehicle request)
    {
        var passenger = FindOwn(sender, request.Passenger);
        if (!IsSeated(passenger))
            throw new RejectedException($"{passenger} isn't in a vehicle");
        GetUp(passenger);
        Room.BroadcastExcept(sender, new WorldObjectDetachedFromVehicle(passenger.Id));
    }

    void Spawn(Player sender, SpawnVehicleWithDriver request)
    {
        var seat = CheckSeat(request.Position, request.Rotation, request.Seat);
        var spawner = Find(request.Objects.Spawner);
        var driver = FindPassenger(sender, request.Objects.Driver, spawner);
        if (spawner.WorldObjectType != WorldObjectType.WorldObjectSpawnerVehicle
            || spawner.Members.FirstOrDefault(IsVehicle) is not { } template)
            throw new RejectedException($"{spawner} has no vehicle");
        if (spawner.RunTimeData.GetValueOrDefault(LiveValue.UseTime) is int and not 0 and var lastUse
            && spawner.Data!.GetValueOrDefault("RespawnInterval") is int interval && Room.Time - lastUse <= interval
            || !Room.Get<TriggerModule>().MayUse(sender, spawner))
            throw new RejectedException($"{spawner} can't be used now");
        if (takers.Values.Count(taker => taker == sender.Session) >= MaxVehicles)
            throw new RejectedException("The player has taken too many vehicles");
        var clone = World.Clone(template, sender.Actor, previewOwner: 0, toRootGroup: true);
        var vehicle = Find(clone.FirstObject);
        // It is removed with its last owner.
        World.MakeTemporary(vehicle);
        takers.Add(vehicle, sender.Session);
        spawner.RunTimeData[LiveValue.UseTime] = Room.Time;
        SitDown(sender, driver, vehicle, seat, request.Seat);
        Room.Broadcast(new VehicleSpawnedWithDriver(request.Objects with { Vehicle = vehicle.Id }, sender.Actor, clone.FirstLink,
            clone.FirstObjectLink, Room.Time, request.Seat));
    }

    /// <summary>Checks a seat's position relative to the center of the vehicle. Each vehicle has one seat.</summary>
    static (Vector3 Position, Quaternion Rotation) CheckSeat(Vector3 position, Quaternion rotation, byte number) =>
        number == 0 && position.Length() <= MaxVehicleRadius
            ? CheckPlace(position, rotation)
            : throw new RejectedException("Invalid seat");

    /// <summary>Finds the avatar with which the player plays, if it is close enough and not in a vehicle.</summary>
    WorldObjectNode FindPassenger(Player sender, int id, WorldObjectNode target)
    {
        var avatar = FindOwn(sender, id);
        if (avatar != sender.Avatar || avatar.WorldObjectType != WorldObjectType.PlayModeAvatar || IsSeated(avatar)
            || !Room.Get<HealthModule>().Plays(sender))
            throw new RejectedException($"{avatar} can't enter a vehicle now");
        if (Vector3.Distance(Pose.Of(avatar, World).Position, Pose.Of(target, World).Position) > Reach)
            throw new RejectedException($"{target} is out of reach");
        return avatar;
    }

    void SitDown(Player driver, WorldObjectNode passenger, WorldObjectNode vehicle,
        (Vector3 Position, Quaternion Rotation) seat, byte number)
    {
        drivers[vehicle] = driver.Actor;
        foreach (var part in World.Tree(vehicle))
            World.SetOwner(part, driver.Actor);
        World.Move(passenger, vehicle);
        (passenger.Position, passenger.Rotation) = (seat.Position - middleOfBody, seat.Rotation);
        passenger.RunTimeData[LiveValue.Seat] = (int)number;
        if (vehicle.WorldObjectType == WorldObjectType.JetPack)
            usedUp.Add(vehicle);
    }

    void GetUp(WorldObjectNode passenger)
    {
        var vehicle = World.Find(passenger.GroupId)!;
        if (Room.FindPlayer(passenger.OwnerActorNr) is { } driver)
        {
            Room.Get<PickupModule>().LayDown(driver, vehicle);
            // Players with a jetpack use their own hands.
            if (vehicle.RunTimeData.ContainsKey(LiveValue.CurrentItem))
                Room.Get<DeliveryModule>().Interrupt(driver);
            // They continue to fly at the vehicle's speed.
            Room.Get<MovementCheckModule>().Throw(driver, passenger, MathF.Max(vehicle.Kind.Speed, MovementSpeeds.Rising));
        }
        World.Move(passenger, World.Root);
        passenger.RunTimeData[LiveValue.Seat] = NoSeat;
    }
}
