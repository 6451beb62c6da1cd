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
            Room.ToOthers(player, QBEventCodes.TransferOwnership, new() { { 84, false }, { 22, worldObject.Id }, { 20, 0 } });
        }
    }

    ParameterTable? Unregister(Player sender, ParameterTable parameters)
    {
        var worldObject = Find(parameters.Get<int>(22));
        if (worldObject == World.Root || Room.Get<TeamArea>().IsLastSpawnPoint(worldObject))
            throw new Refusal("The world needs it");
        CheckFree(sender, worldObject);
        if (worldObject.OwnerActorNr != sender.Actor && !sender.Has(Right.Build))
            throw new Refusal("May not remove it", Refusal.NotAuthorised);
        if (Room.Players.Any(player => player.Roles.spawnRoleAvatarIds.Contains(worldObject.Id)))
            throw new Refusal("A figure stays as long as its player");
        Room.Remove(worldObject, sender);
        return new() { { 22, worldObject.Id } };
    }

    void Report(Player sender, ParameterTable parameters)
    {
        var worldObject = FindOwn(sender, parameters.Get<int>(22));
        var position = TransformHelper.GetPosition(parameters);
        byte[] rotation = parameters.Get<byte[]>(157);
        var type = parameters.Get<TransformPackageType>(36);
        if (rotation.Length != 3 || type > TransformPackageType.Stop || position.Length() > FarthestPlace)
            throw new Refusal("No place to be");
        worldObject.Position = position;
        worldObject.Rotation = QuaternionCompression.ToQuaternion(rotation);

        int now = Room.Time;
        if (type == TransformPackageType.Interpolate && now - worldObject.Timestamp < ShortestReportInterval)
            return;
        worldObject.Timestamp = now;
        var message = new ParameterTable { { 22, worldObject.Id }, { 35, parameters.Get<int>(35) }, { 157, rotation }, { 36, type } };
        TransformHelper.SetPosition(message, position);
        Room.ToOthers(sender, QBEventCodes.UpdateWorldObject, message,
            type == TransformPackageType.Stop ? Delivery.Reliable : Delivery.Sequenced);
    }

    void UpdateData(Player sender, ParameterTable parameters)
    {
        var worldObject = Find(parameters.Get<int>(22));
        CheckFree(sender, worldObject);
        var change = DataRules.Check(parameters.Get<DataDictionary>(18));
        // On a copy, for an entry of another type ends it half-way.
        var data = HashtableFunctions.DeepCopyHashTable(worldObject.Data!);
        CommonUtils.PartialUpdateHashtable(data, HashtableFunctions.DeepCopyHashTable(change));
        worldObject.Data = DataRules.Check(data);
        World.Touch(worldObject);
        Room.ToAll(QBEventCodes.UpdateWorldObjectDataPartial, new() { { 22, worldObject.Id }, { 18, change } });
    }

    void RemoveData(Player sender, ParameterTable parameters)
    {
        var worldObject = Find(parameters.Get<int>(22));
        CheckFree(sender, worldObject);
        var names = DataRules.Check(parameters.Get<DataDictionary>(19));
        // Every client asks for some of these by itself; only the first one changes anything.
        if (!names.Keys.Any(worldObject.Data!.ContainsKey))
            return;
        var data = HashtableFunctions.DeepCopyHashTable(worldObject.Data);
        CommonUtils.PartialRemoveFromHashtable(data, names);
        worldObject.Data = data;
        World.Touch(worldObject);
        Room.ToAll(QBEventCodes.RemoveWorldObjectDataPartial, new() { { 22, worldObject.Id }, { 19, names } });
    }

    ParameterTable? Transfer(Player sender, ParameterTable parameters)
    {
        var worldObject = Find(parameters.Get<int>(22));
        int owner = parameters.Get<int>(20);
        bool takes = worldObject.OwnerActorNr == 0 && owner == sender.Actor && sender.Has(Right.Build);
        bool gives = worldObject.OwnerActorNr == sender.Actor && (owner == 0 || owner == sender.Actor);
        if (!takes && !gives)
            throw new Refusal($"{worldObject} belongs to {worldObject.OwnerActorNr}");
        var message = new ParameterTable { { 84, parameters.Get<bool>(84) }, { 22, worldObject.Id }, { 20, owner } };
        if (message.Get<bool>(84))
        {
            var position = TransformHelper.GetPosition(parameters);
            var rotation = TransformHelper.GetRotation(parameters);
            TransformHelper.SetPosition(message, position);
            TransformHelper.SetRotation(message, rotation);
            (worldObject.Position, worldObject.Rotation) = (position, rotation);
        }
        worldObject.OwnerActorNr = owner;
        World.Touch(worldObject);
        Room.ToOthers(sender, QBEventCodes.TransferOwnership, message);
        return new() { { 22, worldObject.Id }, { 20, owner } };
    }

    ParameterTable? Lock(Player sender, ParameterTable parameters)
    {
        var worldObject = Find(parameters.Get<int>(22));
        bool locks = parameters.Get<bool>(63);
        foreach (var part in World.Tree(worldObject))
            CheckFree(sender, part);
        int owner = locks ? sender.Actor : 0;
        worldObject.OwnerActorNr = owner;
        if (worldObject.WorldObjectType == WorldObjectType.Group)
            foreach (var member in worldObject.Members)
                member.OwnerActorNr = owner;
        Room.ToOthers(sender, QBEventCodes.LockHierarchy, new() { { 22, worldObject.Id }, { 20, owner } });
        return new() { { 22, worldObject.Id }, { 63, locks } };
    }

    void UpdateRunTimeData(Player sender, ParameterTable parameters)
    {
        var worldObject = FindOwn(sender, parameters.Get<int>(22));
        var change = DataRules.Check(parameters.Get<DataDictionary>(70));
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
        Room.ToOthers(sender, QBEventCodes.UpdateWorldObjectRunTimeData, new() { { 254, sender.Actor }, { 22, worldObject.Id }, { 70, change } });
    }

    void AimAt(Player sender, ParameterTable parameters)
    {
        var message = new ParameterTable { { 22, FindOwn(sender, parameters.Get<int>(22)).Id } };
        for (byte key = 74; key <= 79; key++)
            message.Add(key, QBMath.TryValidateFloat(parameters.Get<float>(key)));
        Room.ToOthers(sender, QBEventCodes.UpdateLineOfFire, message, Delivery.Sequenced);
    }

    void Hit(Player sender, ParameterTable parameters)
    {
        var target = Find(parameters.Get<int>(22));
        byte[] hit = parameters.Get<ParameterTable>(83).Get<byte[]>(0);
        var data = new InteractionData(hit);
        if (!float.IsFinite(data.Damage) || !InteractionData.ValidateVector3(data.Impulse))
            throw new Refusal("No hit");
        // To the shooter as well: what is hit suffers in the same order everywhere.
        Room.ToAll(QBEventCodes.WorldObjectRPCEvent,
            new() { { 22, target.Id }, { 254, sender.Actor }, { 83, new ParameterTable { { 0, hit } } } });
    }

    static bool IsPointer(DataDictionary item) => item.GetValueOrDefault("type") is (int)AvatarItemType.LaserPointer;

    static void CheckFree(Player sender, WorldObjectNode worldObject)
    {
        if (worldObject.OwnerActorNr > 0 && worldObject.OwnerActorNr != sender.Actor)
            throw new Refusal($"{worldObject} belongs to {worldObject.OwnerActorNr}");
    }
}
