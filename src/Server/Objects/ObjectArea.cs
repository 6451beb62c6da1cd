/*
 * Handles clients' requests about single objects and passes accepted changes on to the room.
 * Register ties each operation code to a handler, which typically looks the object up, checks the
 * request, changes the object and sends an event. Handlers bound with Answer also return a table
 * for the sender, which is why Transfer and Lock send their event to the others only. A Refusal
 * thrown on the way ends the request. The handlers share OwnerActorNr: 0 means nobody, Transfer
 * and Lock set or clear it, and OnLeaving clears it for whoever has gone.
 */
using Pavuro.Model;
using Pavuro.Network;

namespace Pavuro.Server;

/// <summary>Single objects: where they are, whose they are, what they are set to and what they are doing.</summary>
sealed class ObjectArea(Room room) : Area(room)
{
    // Reports come five times a second, by the sender's watch. What is much quicker is kept, but not passed on.
    const int ShortestReportInterval = 100;

    // How far the sender's watch may be ahead.
    const int LargestClockError = 1000;

    /// <summary>
    /// The right given here is only the first condition. Unregister, RemoveData and Transfer are
    /// open to Right.Present and look for Right.Build themselves, because owners may remove or give
    /// back their objects without it.
    /// </summary>
    public override void Register(OperationTable operations)
    {
        operations.Answer(QBOperationCodes.UnregisterWorldObject, Right.Present, Unregister);
        operations.On(QBOperationCodes.UpdateWorldObject, Right.Present, Report);
        operations.On(QBOperationCodes.UpdateWorldObjectDataPartial, Right.Build, UpdateData);
        operations.On(QBOperationCodes.RemoveWorldObjectDataPartial, Right.Present, RemoveData);
        operations.Answer(QBOperationCodes.TransferOwnership, Right.Present, Transfer);
        operations.Answer(QBOperationCodes.LockHierarchy, Right.Build, Lock);
        operations.On(QBOperationCodes.UpdateWorldObjectRunTimeData, Right.Present, UpdateRunTimeData);
        operations.On(QBOperationCodes.UpdateLineOfFire, Right.Present, AimAt);
        operations.On(QBOperationCodes.WorldObjectRPCOperation, Right.Present, Hit);
    }

    public override void OnRoundStarting() => World.ResetRuntimeData();

    // What the leaver was working on is free again; what it had only borrowed from the game or tried out goes.
    public override void OnLeaving(Player player)
    {
        // Without the test against 0, objects that nobody is trying out would match a profile
        // whose id is 0.
        bool IsHeld(WorldObjectNode worldObject) => worldObject.OwnerActorNr == player.Actor
            || worldObject.PreviewOwnerProfileId != 0 && worldObject.PreviewOwnerProfileId == player.Profile.Id;

        // The array is a snapshot, because Room.Remove changes the world's objects while the loop
        // runs.
        foreach (var worldObject in World.Objects.Where(IsHeld).ToArray())
        {
            // The snapshot can still list an object that has gone along with one removed earlier
            // in this loop.
            if (World.Find(worldObject.Id) == null)
                continue;
            if (World.IsTemporary(worldObject))
            {
                Room.Remove(worldObject, player);
                continue;
            }
            // Only the owner changes and the object stays where it is, so the event carries no
            // transform.
            worldObject.OwnerActorNr = 0;
            Room.ToOthers(player, QBEventCodes.TransferOwnership,
                new() { { Param.HasTransform, false }, { Param.Object, worldObject.Id }, { Param.Owner, 0 } });
        }
    }

    ParameterTable? Unregister(Player sender, ParameterTable parameters)
    {
        var worldObject = FindMovable(sender, parameters.Get<int>(Param.Object));
        if (Room.Get<TeamArea>().IsLastSpawnPoint(worldObject))
            throw new Refusal("Nobody could start any more");
        // An owner may remove the object without the right to build; everybody else needs that
        // right.
        if (worldObject.OwnerActorNr != sender.Actor && !sender.Has(Right.Build))
            throw new Refusal("May not remove it", Refusal.NotAuthorised);
        CheckIsNoFigure(worldObject);
        Room.Remove(worldObject, sender);
        return new() { { Param.Object, worldObject.Id } };
    }

    void Report(Player sender, ParameterTable parameters)
    {
        var worldObject = FindOwn(sender, parameters.Get<int>(Param.Object));
        var position = ReadPosition(parameters);
        byte[] rotation = parameters.Get<byte[]>(Param.CompressedRotation);
        var type = parameters.Get<TransformPackageType>(Param.TransformType);
        int time = parameters.Get<int>(Param.Time);
        // A time too far ahead would be stored as the Timestamp, and the sender's correct reports
        // after it would be dropped as old. With Room.Time at 50000, a report stamped 51000 still
        // passes and 51001 is refused.
        if (rotation.Length != 3 || type > TransformPackageType.Stop || time - Room.Time > LargestClockError)
            throw new Refusal("No report");
        // The order is read from the sign of the difference, not by comparing the times directly,
        // so it holds even when the int clock wraps around.
        int sinceLast = time - worldObject.Timestamp;
        // Stops take another way than moves and may overtake them.
        if (sinceLast < 0)
            return;
        worldObject.Position = position;
        worldObject.Rotation = QuaternionCompression.ToQuaternion(rotation);
        World.Touch(worldObject);
        // Timestamp stays as it is here, so the interval counts from the last report that was
        // passed on. After one at 1000, a move at 1060 is only stored, and one at 1120 goes out
        // because 120 ms have passed. Stops go out after any interval.
        if (type == TransformPackageType.Interpolate && sinceLast < ShortestReportInterval)
            return;
        worldObject.Timestamp = time;
        var message = new ParameterTable
        {
            { Param.Object, worldObject.Id }, { Param.Time, time }, { Param.CompressedRotation, rotation }, { Param.TransformType, type },
        };
        TransformHelper.SetPosition(message, position);
        // A lost move is made up for by the next one, but a stop may be the last report for long,
        // so it has to arrive.
        Room.ToOthers(sender, QBEventCodes.UpdateWorldObject, message,
            type == TransformPackageType.Stop ? Delivery.Reliable : Delivery.Sequenced);
    }

    void UpdateData(Player sender, ParameterTable parameters)
    {
        var worldObject = FindFree(sender, parameters.Get<int>(Param.Object));
        var change = parameters.Get<DataDictionary>(Param.Data);
        // Merge works on a copy and throws if the result is invalid, so a refused change leaves
        // the object's data as it was.
        worldObject.Data = DataRules.Merge(worldObject.Kind, worldObject.Data!, change);
        World.Touch(worldObject);
        Room.ToAll(QBEventCodes.UpdateWorldObjectDataPartial, new() { { Param.Object, worldObject.Id }, { Param.Data, change } });
    }

    void RemoveData(Player sender, ParameterTable parameters)
    {
        // Every client asks for some of these by itself, players' too; only a builder's first one changes anything.
        if (!sender.Has(Right.Build))
            return;
        var worldObject = FindFree(sender, parameters.Get<int>(Param.Object));
        var names = parameters.Get<DataDictionary>(Param.RemovedData);
        // If none of the names is there, nothing is sent. So when several builders' clients ask
        // for the same removal, only the first causes an event.
        if (!names.Keys.Any(worldObject.Data!.ContainsKey))
            return;
        worldObject.Data = DataRules.Remove(worldObject.Data, names);
        World.Touch(worldObject);
        Room.ToAll(QBEventCodes.RemoveWorldObjectDataPartial, new() { { Param.Object, worldObject.Id }, { Param.RemovedData, names } });
    }

    ParameterTable? Transfer(Player sender, ParameterTable parameters)
    {
        var worldObject = Find(parameters.Get<int>(Param.Object));
        int owner = parameters.Get<int>(Param.Owner);
        // Clients give back the parts of their figures, whose they never were.
        if (worldObject.OwnerActorNr == 0 && owner == 0)
            return new() { { Param.Object, worldObject.Id }, { Param.Owner, 0 } };
        // A builder may take what is nobody's, and an owner may give it back or keep it, for
        // instance to send a new place. Actor 5 may turn owner 0 into 5 and 5 into 0, but not 5
        // into 7, nor take what belongs to 7.
        bool takes = worldObject.OwnerActorNr == 0 && owner == sender.Actor && sender.Has(Right.Build);
        bool gives = worldObject.OwnerActorNr == sender.Actor && (owner == 0 || owner == sender.Actor);
        if (!takes && !gives || World.IsFixture(worldObject))
            throw new Refusal($"{worldObject} belongs to {worldObject.OwnerActorNr}");
        CheckFree(sender, worldObject);
        CheckIsNoFigure(worldObject);
        bool hasTransform = parameters.Get<bool>(Param.HasTransform);
        var message = new ParameterTable { { Param.HasTransform, hasTransform }, { Param.Object, worldObject.Id }, { Param.Owner, owner } };
        if (hasTransform)
        {
            (worldObject.Position, worldObject.Rotation) = ReadPlace(parameters);
            TransformHelper.SetPosition(message, worldObject.Position);
            TransformHelper.SetRotation(message, worldObject.Rotation);
        }
        worldObject.OwnerActorNr = owner;
        // Only giving back does this. A temporary object that is merely taken stays temporary, and
        // OnLeaving removes it with its owner.
        if (owner == 0)
            World.MakePermanent(worldObject);
        World.Touch(worldObject);
        Room.ToOthers(sender, QBEventCodes.TransferOwnership, message);
        return new() { { Param.Object, worldObject.Id }, { Param.Owner, owner } };
    }

    ParameterTable? Lock(Player sender, ParameterTable parameters)
    {
        var worldObject = FindMovable(sender, parameters.Get<int>(Param.Object));
        bool locks = parameters.Get<bool>(Param.Locks);
        CheckIsNoFigure(worldObject);
        // All parts are checked before any owner changes, so a single part that isn't free refuses
        // the whole request and nothing is left half locked.
        foreach (var part in World.Tree(worldObject))
            CheckFree(sender, part);
        int owner = locks ? sender.Actor : 0;
        worldObject.OwnerActorNr = owner;
        // The members of a group get the same owner as the group. For other types only the object
        // itself is marked, although its whole tree was checked.
        if (worldObject.WorldObjectType == WorldObjectType.Group)
            foreach (var member in worldObject.Members)
                member.OwnerActorNr = owner;
        Room.ToOthers(sender, QBEventCodes.LockHierarchy, new() { { Param.Object, worldObject.Id }, { Param.Owner, owner } });
        return new() { { Param.Object, worldObject.Id }, { Param.Locks, locks } };
    }

    void UpdateRunTimeData(Player sender, ParameterTable parameters)
    {
        var worldObject = FindOwn(sender, parameters.Get<int>(Param.Object));
        var change = DataRules.Check(parameters.Get<DataDictionary>(Param.RuntimeData));
        var current = worldObject.RunTimeData;
        // This loop checks every entry before the next one writes any. A missing name has no type
        // and so never matches: clients can replace values but not add them, and an int can't
        // become a float.
        foreach (var (name, value) in change)
            if (current.GetValueOrDefault(name)?.GetType() != value!.GetType())
                throw new Refusal($"{worldObject} has no such {name}");
        foreach (var (name, value) in change)
        {
            // The pointer of a builder sends only what has changed about it.
            if (value is DataDictionary item && current[name] is DataDictionary old && IsPointer(old) && IsPointer(item))
                current[name] = DataRules.Merge(worldObject.Kind, old, item);
            else
                current[name] = value;
        }
        Room.ToOthers(sender, QBEventCodes.UpdateWorldObjectRunTimeData,
            new() { { Param.Actor, sender.Actor }, { Param.Object, worldObject.Id }, { Param.RuntimeData, change } });
    }

    void AimAt(Player sender, ParameterTable parameters)
    {
        var message = new ParameterTable { { Param.Object, FindOwn(sender, parameters.Get<int>(Param.Object)).Id } };
        // Copies one float for each key from AimOrigin up to AimDirection + 2, so these keys have
        // to stay consecutive. Nothing is stored on the server.
        for (byte key = Param.AimOrigin; key < Param.AimDirection + 3; key++)
            message.Add(key, QBMath.TryValidateFloat(parameters.Get<float>(key)));
        Room.ToOthers(sender, QBEventCodes.UpdateLineOfFire, message, Delivery.Sequenced);
    }

    /// <summary>
    /// Changes nothing on the object itself. The hit is unpacked from the nested table, rebuilt and
    /// sent on in a new table that holds only this entry.
    /// </summary>
    void Hit(Player sender, ParameterTable parameters)
    {
        var target = Find(parameters.Get<int>(Param.Object));
        // Only what belongs to a hit is passed on, whatever else came with it.
        byte[] hit = new InteractionData(
            parameters.Get<ParameterTable>(Param.ObjectMessage).Get<byte[]>((byte)PackageType.Interaction)).ToByteArray();
        // To the shooter as well: what is hit suffers in the same order everywhere.
        Room.ToAll(QBEventCodes.WorldObjectRPCEvent, new()
        {
            { Param.Object, target.Id }, { Param.Actor, sender.Actor },
            { Param.ObjectMessage, new ParameterTable { { (byte)PackageType.Interaction, hit } } },
        });
    }

    /// <summary>
    /// Matches only an int; a missing type or the same number as a byte doesn't count.
    /// </summary>
    static bool IsPointer(DataDictionary item) => item.GetValueOrDefault("type") is (int)AvatarItemType.LaserPointer;

    /// <summary>
    /// Looks through the figures of all players, the sender included, so not even the owner can
    /// remove, transfer or lock one.
    /// </summary>
    void CheckIsNoFigure(WorldObjectNode worldObject)
    {
        if (Room.Players.Any(player => player.Roles.spawnRoleAvatarIds.Contains(worldObject.Id)))
            throw new Refusal("A figure stays with its player");
    }
}
