using System.Numerics;
using Pavuro.Model;
using Pavuro.Network;

namespace Pavuro.Server;

/// <summary>Single objects: their positions, owners, settings and runtime values.</summary>
sealed class ObjectModule(Room room) : RoomModule(room)
{
    /// <summary>
    /// In ms. Clients report movement five times a second, by their own clock. Much faster reports are stored, but not sent to the others.
    /// </summary>
    const int MinReportInterval = 100;

    /// <summary>In ms. How far a client's clock may be ahead.</summary>
    const int MaxClockError = 1000;

    /// <summary>In ms. Older reports can only come from clients that are already disconnected.</summary>
    const int MaxDelay = 20_000;

    /// <summary>When the position of each moving object was last sent, in ms of the room's time.</summary>
    readonly Dictionary<WorldObjectNode, int> sentAt = [];

    public override void Register(OperationTable operations)
    {
        operations.Answer<UnregisterWorldObject, WorldObjectAnswer>(Permission.Present, Unregister, namesRejected: false);
        operations.On<UpdateWorldObject>(Permission.Present, Report);
        operations.On<UpdateWorldObjectDataPartial>(Permission.Build, UpdateData);
        operations.On<RemoveWorldObjectDataPartial>(Permission.Present, RemoveData);
        operations.Answer<TransferOwnership, OwnershipAnswer>(Permission.Present, Transfer);
        operations.Answer<LockHierarchy, LockAnswer>(Permission.Build, Lock);
        operations.On<UpdateWorldObjectRunTimeData>(Permission.Present, UpdateRunTimeData);
    }

    public override void OnRoundStarting() => World.ResetRuntimeData();

    public override void OnRemoving(WorldObjectNode worldObject) => sentAt.Remove(worldObject);

    /// <summary>Releases the objects that the player was editing, and removes temporary objects and previews.</summary>
    public override void OnLeaving(Player player)
    {
        // Previews belong to the account, which may also be building here in another window.
        bool areOthersLeft = Room.Players.Any(other => other != player && other.Account == player.Account);

        bool IsHeld(WorldObjectNode worldObject) => worldObject.OwnerActorNr == player.Actor
            || !areOthersLeft && worldObject.PreviewOwnerProfileId != 0 && worldObject.PreviewOwnerProfileId == player.Profile.Id;

        foreach (var worldObject in World.Objects.Where(IsHeld).ToArray())
        {
            if (World.Find(worldObject.Id) == null)
                continue;
            if (World.IsTemporary(worldObject))
            {
                Room.Remove(worldObject, player);
                continue;
            }
            World.SetOwner(worldObject, 0);
            // In the middle of a movement, the last position may not have reached everybody.
            Room.BroadcastExcept(player, Room.Mode == QBGameMode.Edit || SeatModule.IsVehicle(worldObject)
                ? new(true, worldObject.Id, Owner: 0, worldObject.Position, worldObject.Rotation)
                : new OwnershipTransferred(HasTransform: false, worldObject.Id, Owner: 0));
            // Otherwise, the weapon of a vehicle would fire on without its driver.
            if (worldObject.RunTimeData.GetValueOrDefault(LiveValue.IsFiring) is not true)
                continue;
            worldObject.RunTimeData[LiveValue.IsFiring] = false;
            Room.BroadcastExcept(player, new WorldObjectRunTimeDataUpdated(0, worldObject.Id, new() { { LiveValue.IsFiring, false } }));
        }
    }

    WorldObjectAnswer Unregister(Player sender, UnregisterWorldObject request)
    {
        var worldObject = FindMovable(sender, request.Object);
        if (Room.Get<TeamModule>().IsLastSpawnPoint(worldObject))
            throw new RejectedException("This is the last spawn point");
        if (worldObject.OwnerActorNr != sender.Actor && !sender.Has(Permission.Build))
            throw new RejectedException("The player may not remove this object", RejectedException.NotAuthorised);
        CheckStandsAlone(worldObject);
        Room.Get<EditLockModule>().CheckIsEmpty(sender, worldObject);
        Room.Remove(worldObject, sender);
        return new(worldObject.Id);
    }

    void Report(Player sender, UpdateWorldObject report)
    {
        // After a builder releases an object, the client reports its position until it receives the change of owner.
        if (Room.Mode == QBGameMode.Edit && World.Find(report.Object) is { OwnerActorNr: 0 })
            return;
        var worldObject = FindOwn(sender, report.Object);
        // Others don't see these move. Late reports can still arrive after a change of avatars, or after the player has sat down.
        if (worldObject.WorldObjectType == WorldObjectType.PlayModeAvatar
            && (worldObject != sender.Avatar || Room.Get<SeatModule>().IsSeated(worldObject)))
            return;
        CheckPosition(report.Position);
        if (report.Type > TransformPackageType.Stop || Room.Time - report.Time is < -MaxClockError or > MaxDelay)
            throw new RejectedException("Invalid type or time of a report");
        // Stops are sent differently from moves, and can overtake them.
        if (SinceLast(worldObject, report.Time) >= 0)
            Place(sender, worldObject, Room.Get<MovementCheckModule>().Check(sender, worldObject, report));
    }

    /// <summary>Stores the position of a player's object and notifies the others.</summary>
    public void Place(Player sender, WorldObjectNode worldObject, UpdateWorldObject report)
    {
        var (id, time, position, rotation, type) = report;
        int sinceLast = SinceLast(worldObject, time);
        worldObject.Position = position;
        worldObject.Rotation = QuaternionCompression.ToQuaternion(rotation);
        World.Touch(worldObject);
        // Both clocks count. Otherwise players could move unseen by always reporting almost the same time.
        if (type == TransformPackageType.Interpolate && sinceLast < MinReportInterval
            && sentAt.TryGetValue(worldObject, out int last) && Room.Time - last < MinReportInterval)
            return;
        sentAt[worldObject] = Room.Time;
        worldObject.Timestamp = time;
        Room.BroadcastExcept(sender, new WorldObjectUpdated(id, time, rotation, type, position),
            type == TransformPackageType.Interpolate ? Delivery.Sequenced : Delivery.Reliable);
    }

    /// <summary>Milliseconds between the last report of an object and another one.</summary>
    static int SinceLast(WorldObjectNode worldObject, int time)
    {
        int sinceLast = time - worldObject.Timestamp;
        // The clock wraps around. If the last report seems to be later than any delay explains, it was long ago, or there was none.
        return worldObject.Timestamp == 0 || sinceLast < -MaxDelay - MaxClockError ? int.MaxValue : sinceLast;
    }

    void UpdateData(Player sender, UpdateWorldObjectDataPartial change)
    {
        var worldObject = Find(change.Object);
        CheckEditable(sender, worldObject);
        if (worldObject.WorldObjectType == WorldObjectType.TeamEditor && TakeOutNameless(change.Data) is { Count: > 0 } nameless)
        {
            RemoveData(sender, new(change.Object, nameless));
            if (change.Data.Count == 0)
                return;
        }
        var data = DataRules.Merge(worldObject.Kind, worldObject.Data!, change.Data);
        int more = DataRules.SizeOf(data) - DataRules.SizeOf(worldObject.Data);
        if (DataRules.HasNoRoom(World, more))
            SendSettings(sender, worldObject, change.Data.Keys);
        DataRules.CheckRoom(World, more);
        if (worldObject.WorldObjectType == WorldObjectType.Theme)
            Room.Get<ThemeModule>().OnSet(worldObject, data);
        SetData(worldObject, data, new WorldObjectDataChanged(worldObject.Id, change.Data));
    }

    /// <summary>Sends a builder the current values of settings after a rejected change, which their client already shows.</summary>
    static void SendSettings(Player builder, WorldObjectNode worldObject, IEnumerable<string> names)
    {
        var (current, missing) = (new DataDictionary(), new DataDictionary());
        foreach (string name in names)
            if (worldObject.Data!.TryGetValue(name, out object? value))
                current.Add(name, value);
            else
                missing.Add(name, "");
        builder.Send(new WorldObjectDataChanged(worldObject.Id, current));
        builder.Send(new WorldObjectDataRemoved(worldObject.Id, missing));
    }

    /// <summary>
    /// Removes the teams with an empty or blank name from the change and returns them. They are named after their color again.
    /// </summary>
    static DataDictionary TakeOutNameless(DataDictionary names)
    {
        var nameless = new DataDictionary();
        foreach (string team in names.Keys.Where(team => names[team] is string name && string.IsNullOrWhiteSpace(name)).ToArray())
        {
            nameless.Add(team, "");
            names.Remove(team);
        }
        return nameless;
    }

    void RemoveData(Player sender, RemoveWorldObjectDataPartial change)
    {
        // All clients request some of these by themselves, even those of players. Only a builder's first request changes anything.
        if (!sender.Has(Permission.Build))
            return;
        var worldObject = Find(change.Object);
        // Clients only remove requirements that are 0. On a slow connection, another builder may have set them again since.
        if (!change.Names.Keys.Any(worldObject.Data!.ContainsKey) || change.Names.Keys.Any(name => IsRequired(worldObject, name)))
            return;
        CheckEditable(sender, worldObject);
        SetData(worldObject, DataRules.Remove(worldObject.Kind, worldObject.Data, change.Names),
            new WorldObjectDataRemoved(worldObject.Id, change.Names));
    }

    /// <summary>Whether this is a requirement that players currently have to meet, such as a price or a team.</summary>
    static bool IsRequired(WorldObjectNode worldObject, string name) =>
        ObjectSettings.Optional.Find(name) is { None: null, Value: int free }
            && worldObject.Data!.GetValueOrDefault(name) is int value && value != free;

    /// <summary>Sets an object's data and notifies everybody. A team's former spawn point may now belong to another team.</summary>
    void SetData<T>(WorldObjectNode worldObject, DataDictionary data, T news) where T : IEvent
    {
        var before = worldObject.StartingTeam;
        World.SetData(worldObject, data);
        if (worldObject.WorldObjectType == WorldObjectType.AdvancedGhost)
            new NpcHealth(worldObject).GiveBack();
        Room.Broadcast(news);
        if (before is { } team)
            Room.Get<TeamModule>().OnStartGone(team);
    }

    OwnershipAnswer Transfer(Player sender, TransferOwnership request)
    {
        int owner = request.Owner;
        var worldObject = Find(request.Object);
        bool takes = worldObject.OwnerActorNr == 0 && owner == sender.Actor && sender.Has(Permission.Build);
        bool gives = worldObject.OwnerActorNr == sender.Actor && (owner == 0 || owner == sender.Actor);
        bool isAllowed = (takes || gives) && !World.IsFixture(worldObject);
        // Another builder has moved or grouped it, so the client may show it in another position.
        if (sender.Has(Permission.Build) && (owner != 0 || request.HasTransform)
            && (!isAllowed || request.Group is { } known && known != worldObject.GroupId))
            Room.AfterResponse(() => SendPosition(sender, worldObject));
        // Clients release the parts of their avatars, although they never owned them.
        if (worldObject.OwnerActorNr == 0 && owner == 0)
            return new(worldObject.Id, 0);
        if (!isAllowed)
            throw new RejectedException($"{worldObject} belongs to {worldObject.OwnerActorNr}");
        if ((owner == 0 || request.HasTransform) && !sender.Has(Permission.Build))
            throw new RejectedException("Only builders can release or place objects");
        CheckFree(sender, worldObject);
        CheckIsNoAvatar(worldObject);
        var transfer = new OwnershipTransferred(request.HasTransform, worldObject.Id, owner);
        if (request.HasTransform)
        {
            if (request is not { Position: { } position, Rotation: { } rotation })
                throw new RejectedException("Position or rotation is missing");
            (position, rotation) = CheckPlace(position, rotation);
            // Before this arrived, another builder may have grouped the object.
            if (request.Group is { } group && group != worldObject.GroupId && World.Find(group) is { } before)
            {
                var place = new Pose(position, rotation, Vector3.One).Outside(Pose.Of(before, World))
                    .Inside(Pose.Of(Find(worldObject.GroupId), World));
                (position, rotation) = CheckPlace(place.Position, place.Rotation);
            }
            (worldObject.Position, worldObject.Rotation) = (position, rotation);
            transfer = transfer with { Position = position, Rotation = rotation };
        }
        World.SetOwner(worldObject, owner);
        if (owner == 0)
        {
            // Builders can move the vehicle that they have driven in a playtest, but it disappears soon.
            if (!Room.Get<SeatModule>().IsTaken(worldObject))
                World.MakePermanent(worldObject);
            // Earlier reports may still arrive after the builder has taken or locked it again.
            worldObject.Timestamp = Room.Time;
        }
        World.Touch(worldObject);
        Room.BroadcastExcept(sender, transfer);
        return new(worldObject.Id, owner);
    }

    void SendPosition(Player player, WorldObjectNode worldObject)
    {
        var (id, position, rotation) = (worldObject.Id, worldObject.Position, worldObject.Rotation);
        if (worldObject.OwnerActorNr == 0)
            player.Send(new OwnershipTransferred(true, id, 0, position, rotation));
        else
            player.Send(new WorldObjectUpdated(id, Room.Time, QuaternionCompression.ToBytes(rotation), TransformPackageType.Stop,
                position));
    }

    LockAnswer Lock(Player sender, LockHierarchy request)
    {
        var worldObject = FindMovable(sender, request.Object);
        CheckIsNoAvatar(worldObject);
        // Since it was locked, others may have taken or added something inside. That must not keep the rest locked.
        if (request.Locks)
            foreach (var part in World.Tree(worldObject))
                CheckFree(sender, part);
        int owner = request.Locks ? sender.Actor : 0;
        World.SetOwner(worldObject, owner);
        if (worldObject.WorldObjectType == WorldObjectType.Group)
            foreach (var member in worldObject.Members)
                if (request.Locks || member.OwnerActorNr == sender.Actor)
                    World.SetOwner(member, owner);
                else if (Room.FindPlayer(member.OwnerActorNr) is { } holder)
                    // Clients release all members.
                    Room.AfterResponse(() => Room.BroadcastExcept(holder, new OwnershipTransferred(false, member.Id, holder.Actor)));
        Room.BroadcastExcept(sender, new HierarchyLocked(worldObject.Id, owner));
        return new(worldObject.Id, request.Locks);
    }

    void UpdateRunTimeData(Player sender, UpdateWorldObjectRunTimeData message)
    {
        var worldObject = FindOwn(sender, message.Object);
        var change = DataRules.CheckLive(message.Data);
        var current = worldObject.RunTimeData;
        foreach (var (name, value) in change)
            if (name is LiveValue.Seat or QBWorldObject.OriginalIdKey || current.GetValueOrDefault(name)?.GetType() != value!.GetType()
                || Room.Mode == QBGameMode.Play && name == LiveValue.IsDead && current[name] is true && value is false
                // In two modes at once, players could act although their avatars are hidden.
                || name == LiveValue.SpawnRoleModeType && !Enum.IsDefined((SpawnRoleModeType)(int)value)
                || !worldObject.Kind.AllowsLive(name, value))
                throw new RejectedException($"{worldObject} can't have this value of {name}");
        if (change.GetValueOrDefault(LiveValue.CurrentItem) is DataDictionary held)
            Check(() => Room.Get<PickupModule>().CheckHolds(sender, worldObject, (DataDictionary)current[LiveValue.CurrentItem]!, held),
                LiveValue.CurrentItem);
        if (worldObject.WorldObjectType == WorldObjectType.PlayModeAvatar && !Room.Server.SkipsCheatChecks)
            Check(() => Room.Get<EffectModule>().CheckShown(sender, worldObject, change), LiveValue.Size, LiveValue.Modifiers);
        if (change.Count == 0)
            return;
        foreach (var (name, value) in change)
            current[name] = value;
        if (Room.Mode == QBGameMode.Play && change.GetValueOrDefault(LiveValue.IsDead) is true)
            Room.Get<VehicleHealthModule>().Expect(worldObject);
        if (worldObject == sender.Avatar && change.TryGetValue(LiveValue.SpawnRoleModeType, out object? mode))
            Room.Get<DeathModule>().OnModeChanged(sender, (SpawnRoleModeType)(int)mode!);
        Room.BroadcastExcept(sender, new WorldObjectRunTimeDataUpdated(sender.Actor, worldObject.Id, change));

        // Clients that were busy can be late with some values. The others in the message still count, such as the player's death.
        void Check(Action check, params string[] names)
        {
            try
            {
                check();
            }
            catch (RejectedException rejection)
            {
                Room.LogClientError(sender, rejection.Message);
                Array.ForEach(names, name => change.Remove(name));
            }
        }
    }
}
