using Pavuro.Model;
using Pavuro.Network;

namespace Pavuro.Server;

/// <summary>Single objects: where they are, whose they are, what they are set to and what they are doing.</summary>
sealed class ObjectArea(Room room) : Area(room)
{
    // Reports come five times a second. What is much quicker is kept, but not passed on.
    const int ShortestReportInterval = 80;

    // Positions beyond this are nowhere that a player could get.
    const float FarthestPlace = 100_000;

    public override void Register(OperationTable operations)
    {
        operations.Answer(QBOperationCodes.UnregisterWorldObject, Right.Present, Unregister);
        operations.On(QBOperationCodes.UpdateWorldObject, Right.Present, Report);
        operations.On(QBOperationCodes.UpdateWorldObjectDataPartial, Right.Build, UpdateData);
        operations.On(QBOperationCodes.RemoveWorldObjectDataPartial, Right.Build, RemoveData);
        operations.Answer(QBOperationCodes.TransferOwnership, Right.Present, Transfer);
        operations.Answer(QBOperationCodes.LockHierarchy, Right.Build, Lock);
        operations.On(QBOperationCodes.UpdateWorldObjectRunTimeData, Right.Present, UpdateRunTimeData);
        operations.On(QBOperationCodes.UpdateLineOfFire, Right.Present, AimAt);
        operations.On(QBOperationCodes.WorldObjectRPCOperation, Right.Present, Hit);
    }

    // What the leaver was working on is free again; what it had only borrowed from the game goes.
    public override void OnLeaving(Player player)
    {
        foreach (var worldObject in World.Objects.Where(worldObject => worldObject.OwnerActorNr == player.Actor).ToArray())
        {
            if (World.Find(worldObject.Id) == null)
                continue;
            if (World.IsTemporary(worldObject))
            {
                Room.Remove(worldObject, player);
                continue;
            }
            worldObject.OwnerActorNr = 0;
            Room.ToOthers(player, QBEventCodes.TransferOwnership,
                new() { { Param.HasTransform, false }, { Param.Object, worldObject.Id }, { Param.Owner, 0 } });
        }
    }

    ParameterTable? Unregister(Player sender, ParameterTable parameters)
    {
        var worldObject = Find(parameters.Get<int>(Param.Object));
        if (worldObject == World.Root || Room.Get<TeamArea>().IsLastSpawnPoint(worldObject))
            throw new Refusal("The world needs it");
        CheckFree(sender, worldObject);
        if (worldObject.OwnerActorNr != sender.Actor && !sender.Has(Right.Build))
            throw new Refusal("May not remove it", Refusal.NotAuthorised);
        CheckIsNoFigure(worldObject);
        Room.Remove(worldObject, sender);
        return new() { { Param.Object, worldObject.Id } };
    }

    void Report(Player sender, ParameterTable parameters)
    {
        var worldObject = FindOwn(sender, parameters.Get<int>(Param.Object));
        var position = TransformHelper.GetPosition(parameters);
        byte[] rotation = parameters.Get<byte[]>(Param.CompressedRotation);
        var type = parameters.Get<TransformPackageType>(Param.TransformType);
        if (rotation.Length != 3 || type > TransformPackageType.Stop || position.Length() > FarthestPlace)
            throw new Refusal("No place to be");
        worldObject.Position = position;
        worldObject.Rotation = QuaternionCompression.ToQuaternion(rotation);

        int now = Room.Time;
        if (type == TransformPackageType.Interpolate && now - worldObject.Timestamp < ShortestReportInterval)
            return;
        worldObject.Timestamp = now;
        var message = new ParameterTable
        {
            { Param.Object, worldObject.Id }, { Param.Time, parameters.Get<int>(Param.Time) },
            { Param.CompressedRotation, rotation }, { Param.TransformType, type },
        };
        TransformHelper.SetPosition(message, position);
        Room.ToOthers(sender, QBEventCodes.UpdateWorldObject, message,
            type == TransformPackageType.Stop ? Delivery.Reliable : Delivery.Sequenced);
    }

    void UpdateData(Player sender, ParameterTable parameters)
    {
        var worldObject = Find(parameters.Get<int>(Param.Object));
        CheckFree(sender, worldObject);
        var change = DataRules.Check(parameters.Get<DataDictionary>(Param.Data));
        // On a copy, for an entry of another type ends it half-way.
        var data = HashtableFunctions.DeepCopyHashTable(worldObject.Data!);
        CommonUtils.PartialUpdateHashtable(data, HashtableFunctions.DeepCopyHashTable(change));
        worldObject.Data = DataRules.Check(data);
        World.Touch(worldObject);
        Room.ToAll(QBEventCodes.UpdateWorldObjectDataPartial, new() { { Param.Object, worldObject.Id }, { Param.Data, change } });
    }

    void RemoveData(Player sender, ParameterTable parameters)
    {
        var worldObject = Find(parameters.Get<int>(Param.Object));
        CheckFree(sender, worldObject);
        var names = DataRules.Check(parameters.Get<DataDictionary>(Param.RemovedData));
        // Every client asks for some of these by itself; only the first one changes anything.
        if (!names.Keys.Any(worldObject.Data!.ContainsKey))
            return;
        var data = HashtableFunctions.DeepCopyHashTable(worldObject.Data);
        CommonUtils.PartialRemoveFromHashtable(data, names);
        worldObject.Data = data;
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
        bool takes = worldObject.OwnerActorNr == 0 && owner == sender.Actor && sender.Has(Right.Build);
        bool gives = worldObject.OwnerActorNr == sender.Actor && (owner == 0 || owner == sender.Actor);
        if (!takes && !gives)
            throw new Refusal($"{worldObject} belongs to {worldObject.OwnerActorNr}");
        CheckIsNoFigure(worldObject);
        bool hasTransform = parameters.Get<bool>(Param.HasTransform);
        var message = new ParameterTable { { Param.HasTransform, hasTransform }, { Param.Object, worldObject.Id }, { Param.Owner, owner } };
        if (hasTransform)
        {
            var position = TransformHelper.GetPosition(parameters);
            var rotation = TransformHelper.GetRotation(parameters);
            TransformHelper.SetPosition(message, position);
            TransformHelper.SetRotation(message, rotation);
            (worldObject.Position, worldObject.Rotation) = (position, rotation);
        }
        worldObject.OwnerActorNr = owner;
        if (owner == 0)
            World.MakePermanent(worldObject);
        World.Touch(worldObject);
        Room.ToOthers(sender, QBEventCodes.TransferOwnership, message);
        return new() { { Param.Object, worldObject.Id }, { Param.Owner, owner } };
    }

    ParameterTable? Lock(Player sender, ParameterTable parameters)
    {
        var worldObject = Find(parameters.Get<int>(Param.Object));
        bool locks = parameters.Get<bool>(Param.Locks);
        foreach (var part in World.Tree(worldObject))
            CheckFree(sender, part);
        int owner = locks ? sender.Actor : 0;
        worldObject.OwnerActorNr = owner;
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
        foreach (var (name, value) in change)
            if (current.GetValueOrDefault(name)?.GetType() != value!.GetType())
                throw new Refusal($"{worldObject} has no such {name}");
        foreach (var (name, value) in change)
        {
            // The pointer of a builder sends only what has changed about it.
            if (value is DataDictionary item && current[name] is DataDictionary old && IsPointer(old) && IsPointer(item))
                CommonUtils.PartialUpdateHashtable(old, item);
            else
                current[name] = value;
        }
        Room.ToOthers(sender, QBEventCodes.UpdateWorldObjectRunTimeData,
            new() { { Param.Actor, sender.Actor }, { Param.Object, worldObject.Id }, { Param.RuntimeData, change } });
    }

    void AimAt(Player sender, ParameterTable parameters)
    {
        var message = new ParameterTable { { Param.Object, FindOwn(sender, parameters.Get<int>(Param.Object)).Id } };
        for (byte key = Param.AimOrigin; key < Param.AimDirection + 3; key++)
            message.Add(key, QBMath.TryValidateFloat(parameters.Get<float>(key)));
        Room.ToOthers(sender, QBEventCodes.UpdateLineOfFire, message, Delivery.Sequenced);
    }

    void Hit(Player sender, ParameterTable parameters)
    {
        var target = Find(parameters.Get<int>(Param.Object));
        byte[] hit = parameters.Get<ParameterTable>(Param.ObjectMessage).Get<byte[]>((byte)PackageType.Interaction);
        var data = new InteractionData(hit);
        if (!float.IsFinite(data.Damage) || !InteractionData.ValidateVector3(data.Impulse))
            throw new Refusal("No hit");
        // To the shooter as well: what is hit suffers in the same order everywhere.
        Room.ToAll(QBEventCodes.WorldObjectRPCEvent, new()
        {
            { Param.Object, target.Id }, { Param.Actor, sender.Actor },
            { Param.ObjectMessage, new ParameterTable { { (byte)PackageType.Interaction, hit } } },
        });
    }

    static bool IsPointer(DataDictionary item) => item.GetValueOrDefault("type") is (int)AvatarItemType.LaserPointer;

    void CheckIsNoFigure(WorldObjectNode worldObject)
    {
        if (Room.Players.Any(player => player.Roles.spawnRoleAvatarIds.Contains(worldObject.Id)))
            throw new Refusal("A figure stays with its player");
    }

    static void CheckFree(Player sender, WorldObjectNode worldObject)
    {
        if (worldObject.OwnerActorNr > 0 && worldObject.OwnerActorNr != sender.Actor)
            throw new Refusal($"{worldObject} belongs to {worldObject.OwnerActorNr}");
    }
}
