using Pavuro.Model;
using Pavuro.Network;

namespace Pavuro.Server;

/// <summary>Single objects: their positions, owners, settings and runtime values.</summary>
sealed class ObjectModule(Room room) : RoomModule(room)
{
    // In ms. Clients report movement five times a second, by their own clock. Much faster reports are stored, but not sent to the others.
    const int MinReportInterval = 100;

    // In ms. How far a client's clock may be ahead.
    const int MaxClockError = 1000;

    // In ms. Older reports can only come from clients that are already disconnected.
    const int MaxDelay = 20_000;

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

    // Releases the objects that the player was editing, and removes temporary objects and previews.
    public override void OnLeaving(Player player)
    {
        bool IsHeld(WorldObjectNode worldObject) => worldObject.OwnerActorNr == player.Actor
            || worldObject.PreviewOwnerProfileId != 0 && worldObject.PreviewOwnerProfileId == player.Profile.Id;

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
            Room.BroadcastExcept(player, new OwnershipTransferred(HasTransform: false, worldObject.Id, Owner: 0));
        }
    }

    WorldObjectAnswer Unregister(Player sender, UnregisterWorldObject wish)
    {
        var worldObject = FindMovable(sender, wish.Object);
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
        CheckPosition(report.Position);
        if (report.Type > TransformPackageType.Stop || Room.Time - report.Time is < -MaxClockError or > MaxDelay)
            throw new RejectedException("Invalid type or time of a report");
        // Stops are sent differently from moves, and can overtake them.
        if (SinceLast(worldObject, report.Time) >= 0 && Room.Get<MovementCheckModule>().Admits(sender, worldObject, report))
            Place(sender, worldObject, report);
    }

    /// <summary>Stores the position of a player's object and notifies the others.</summary>
    public void Place(Player sender, WorldObjectNode worldObject, UpdateWorldObject report)
    {
        var (id, time, position, rotation, type) = report;
        int sinceLast = SinceLast(worldObject, time);
        worldObject.Position = position;
        worldObject.Rotation = QuaternionCompression.ToQuaternion(rotation);
        World.Touch(worldObject);
        if (type == TransformPackageType.Interpolate && sinceLast < MinReportInterval)
            return;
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
        var worldObject = FindFree(sender, change.Object);
        if (worldObject.WorldObjectType == WorldObjectType.TeamEditor && TakeOutNameless(change.Data) is { Count: > 0 } nameless)
        {
            RemoveData(sender, new(change.Object, nameless));
            if (change.Data.Count == 0)
                return;
        }
        var data = DataRules.Merge(worldObject.Kind, worldObject.Data!, change.Data);
        DataRules.CheckRoom(World, DataRules.SizeOf(data) - DataRules.SizeOf(worldObject.Data));
        if (worldObject.WorldObjectType == WorldObjectType.Theme)
            Room.Get<ThemeModule>().OnSet(worldObject, data);
        SetData(worldObject, data, new WorldObjectDataChanged(worldObject.Id, change.Data));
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
        if (!change.Names.Keys.Any(worldObject.Data!.ContainsKey))
            return;
        CheckFree(sender, worldObject);
        SetData(worldObject, DataRules.Remove(worldObject.Kind, worldObject.Data, change.Names),
            new WorldObjectDataRemoved(worldObject.Id, change.Names));
    }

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

    OwnershipAnswer Transfer(Player sender, TransferOwnership wish)
    {
        var worldObject = Find(wish.Object);
        int owner = wish.Owner;
        // Clients release the parts of their avatars, although they never owned them.
        if (worldObject.OwnerActorNr == 0 && owner == 0)
            return new(worldObject.Id, 0);
        bool takes = worldObject.OwnerActorNr == 0 && owner == sender.Actor && sender.Has(Permission.Build);
        bool gives = worldObject.OwnerActorNr == sender.Actor && (owner == 0 || owner == sender.Actor);
        if (!takes && !gives || World.IsFixture(worldObject))
            throw new RejectedException($"{worldObject} belongs to {worldObject.OwnerActorNr}");
        if ((owner == 0 || wish.HasTransform) && !sender.Has(Permission.Build))
            throw new RejectedException("Only builders can release or place objects");
        CheckFree(sender, worldObject);
        CheckIsNoFigure(worldObject);
        var told = new OwnershipTransferred(wish.HasTransform, worldObject.Id, owner);
        if (wish.HasTransform)
        {
            if (wish is not { Position: { } position, Rotation: { } rotation })
                throw new RejectedException("Position or rotation is missing");
            (worldObject.Position, worldObject.Rotation) = CheckPlace(position, rotation);
            told = told with { Position = worldObject.Position, Rotation = worldObject.Rotation };
        }
        World.SetOwner(worldObject, owner);
        if (owner == 0)
            World.MakePermanent(worldObject);
        World.Touch(worldObject);
        Room.BroadcastExcept(sender, told);
        return new(worldObject.Id, owner);
    }

    LockAnswer Lock(Player sender, LockHierarchy wish)
    {
        var worldObject = FindMovable(sender, wish.Object);
        CheckIsNoFigure(worldObject);
        foreach (var part in World.Tree(worldObject))
            CheckFree(sender, part);
        int owner = wish.Locks ? sender.Actor : 0;
        World.SetOwner(worldObject, owner);
        if (worldObject.WorldObjectType == WorldObjectType.Group)
            foreach (var member in worldObject.Members)
                World.SetOwner(member, owner);
        Room.BroadcastExcept(sender, new HierarchyLocked(worldObject.Id, owner));
        return new(worldObject.Id, wish.Locks);
    }

    void UpdateRunTimeData(Player sender, UpdateWorldObjectRunTimeData message)
    {
        var worldObject = FindOwn(sender, message.Object);
        var change = DataRules.CheckLive(message.Data);
        var current = worldObject.RunTimeData;
        foreach (var (name, value) in change)
            if (name is LiveValue.Seat or QBWorldObject.OriginalIdKey || current.GetValueOrDefault(name)?.GetType() != value!.GetType()
                || Room.Mode == QBGameMode.Play && name == LiveValue.IsDead && current[name] is true && value is false
                || !worldObject.Kind.AllowsLive(name, value))
                throw new RejectedException($"{worldObject} can't have this value of {name}");
        if (change.GetValueOrDefault(LiveValue.CurrentItem) is DataDictionary held)
            Room.Get<PickupModule>().CheckHolds(sender, worldObject, (DataDictionary)current[LiveValue.CurrentItem]!, held);
        if (worldObject.WorldObjectType == WorldObjectType.PlayModeAvatar && !Room.Server.SkipsCheatChecks)
            Room.Get<EffectModule>().CheckShown(sender, worldObject, change);
        foreach (var (name, value) in change)
            current[name] = value;
        if (Room.Mode == QBGameMode.Play && change.GetValueOrDefault(LiveValue.IsDead) is true)
            Room.Get<VehicleHealthModule>().Expect(worldObject);
        if (worldObject.Id == sender.Roles.activeSpawnRole && change.TryGetValue(LiveValue.SpawnRoleModeType, out object? mode))
            Room.Get<DeathModule>().OnModeChanged(sender, (SpawnRoleModeType)(int)mode!);
        Room.BroadcastExcept(sender, new WorldObjectRunTimeDataUpdated(sender.Actor, worldObject.Id, change));
    }
}
