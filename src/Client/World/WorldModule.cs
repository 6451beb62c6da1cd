/*
 * Connects the server's messages about objects, groups, prototypes, materials and terrain with the
 * world of the session. Register sets up the handlers, which mostly pass their values on to the
 * world, its object manager or its inventory. OnJoined stores a new world in the game, and OnSetup
 * then starts a loader on it, which must exist before the first snapshot piece arrives. World and
 * Objects read the current game at each access, so the handlers need no new registration for a new
 * world.
 */
using Pavuro.Client.Session;
using Pavuro.Cubes;

namespace Pavuro.Client.World;

/// <summary>Handles messages about the world and its objects.</summary>
public sealed class WorldModule : GameModule
{
    static WorldNetwork World => Game.World;

    static QBWorldObjectClientManagerNetwork Objects => Game.WorldObjectClientManager;

    MessageDispatcher messages = null!;
    /// <summary>
    /// Null until OnSetup, which makes a new one each time.
    /// </summary>
    WorldLoader? loader;

    public override void Register(MessageDispatcher messages)
    {
        this.messages = messages;
        // The lambda reads the field when a piece arrives, not now, when there is no loader yet.
        messages.On<GameSnapshotData>(piece => loader!.Add(piece));

        messages.On<WorldObjectUnregistered>(gone => World.OnUnregisterWorldObject(gone.Object));
        // The answer to a request of this client removes the object just as the message above
        // does, but only if the server agreed.
        messages.OnAnswer<UnregisterWorldObject, WorldObjectAnswer>(static answer =>
        {
            if (answer.IsDone && !World.OnUnregisterWorldObject(answer.Values.Object))
                Log.Warning("OnUnregisterWorldObjectResponse failed!");
        });
        messages.On<WorldObjectUpdated>(OnUpdateWorldObject);
        messages.On<WorldObjectDataUpdated>(data => Objects.OnUpdateWorldObjectDataEvent(data.Object, data.Data));
        messages.On<WorldObjectDataChanged>(change => Objects.OnUpdateWorldObjectDataPartialEvent(change.Object, change.Data));
        messages.On<WorldObjectDataRemoved>(change => Objects.OnRemoveWorldObjectDataPartialEvent(change.Object, change.Names));
        // Success needs no further work, and a refusal is only logged.
        messages.OnAnswer<UpdateWorldObjectData>(answer =>
        {
            if (!answer.IsDone)
                Log.Error("UpdateWorldObjectData FAILED on server!");
        });
        messages.On<WorldObjectRunTimeDataUpdated>(change =>
        {
            // The local player's own changes are skipped; only those of other actors are applied.
            if (change.Actor != Game.LocalPlayer.ActorNr)
                Objects.OnUpdateWorldObjectRunTimeDataEvent(change.Object, change.Data);
            // Done for skipped changes too. Whoever receives the data above must not hold on to
            // it, since the pool may hand it out again.
            change.Data.ReturnToPool();
        });
        messages.On<WorldObjectCalled>(OnWorldObjectCalled);

        messages.On<OwnershipTransferred>(OnTransferOwnership);
        // Refusals are passed on as well, with the object's id, so the manager learns of both
        // outcomes. The answer for LockHierarchy works the same way.
        messages.OnAnswer<TransferOwnership, OwnershipAnswer>(answer =>
        {
            var (id, owner) = answer.Values;
            Objects.TransferOwnershipResponse(id, owner, answer.IsDone);
        });
        messages.On<HierarchyLocked>(change => Objects.LockHierarchyProxy(change.Object, change.Owner));
        messages.OnAnswer<LockHierarchy, LockAnswer>(answer =>
        {
            var (id, locks) = answer.Values;
            Objects.LockHierarchyResponse(id, locks, answer.IsDone);
        });

        messages.On<WorldObjectsTransferredToGroup>(change => Objects.OnTransferWorldObjectsToGroupEvent(change.Group, change.Objects));
        messages.OnAnswer<TransferWorldObjectsToGroup>(answer => Objects.HandleTransferWorldObjectsToGroup(answer.IsDone));
        messages.On<WorldObjectsPurchased>(bought => Objects.OnSetWorldObjectsToPurchasedEvent(bought.ProfileId, bought.Item));
        // The lambda drops the returned copy. The variant with a position, in the next line, needs
        // that copy to place it.
        messages.On<WorldObjectTreeCloned>(clone => Clone(clone));
        messages.On<WorldObjectTreeClonedWithPosition>(clone => Clone(clone, clone.Position, clone.Rotation));
        messages.On<TempWorldObjectCloned>(OnTempWorldObjectCloned);
        messages.OnAnswer<CloneWorldObjectTree, WorldObjectAnswer>(OnCloneResponse);
        messages.OnAnswer<CloneWorldObjectTreeWithPosition, WorldObjectAnswer>(OnCloneResponse);
        // Data that is added to an existing world. The first world comes as GameSnapshotData
        // through the loader instead.
        messages.OnQuery(QueryType.AddToGameWorld, (data, instigator) => World.AddGameQueryDataToGameWorld(data, instigator));

        messages.On<MaterialsListed>(OnMaterialsListed);
        messages.On<PrototypeUpdated>(change => World.WorldInventory.OnUpdatePrototypeEvent(change.Prototype, change.Deltas));
        messages.On<PrototypeScaleUpdated>(_ => { });
        messages.On<PrototypeUnregistered>(gone => World.WorldInventory.RemovePrototype(gone.Prototype));
        messages.On<PrototypeMadeUnique>(change => World.WorldInventory.OnReplaceWoPrototype(change.Object, change.Prototype));
        // Only a refusal needs work: the object's pending prototype is taken back.
        messages.OnAnswer<RequestWoUniquePrototype, UniquePrototypeAnswer>(answer =>
        {
            if (answer.IsDone)
                return;
            Log.Warning("OnRequestWoUniquePrototypeFailed");
            World.WorldInventory.UnpendRuntimePrototype(answer.Values.Object);
        });
        // Without a RuntimeEventManager, the change is dropped, and no event is created for it
        // either.
        messages.On<TerrainChanged>(change => World.RuntimeEventManager?.HandleRuntimeEvent(RuntimeEvent.Create(change.Change)));
        messages.On<TerrainReset>(_ => World.OnTerrainReset());
    }

    /// <summary>
    /// New objects for each join, so nothing from the world of an earlier session carries over.
    /// OnSetup relies on them.
    /// </summary>
    public override void OnJoined(JoinAnswer answer)
    {
        Game.Set(new WorldNetwork());
        Game.Set(new QBMaterialRepository());
    }

    public override void OnSetup(ModeSetup setup)
    {
        loader = new(Game, messages);
        // Subscribes to the world's event, so it has to happen before a world can be built.
        loader.Start();
    }

    public override void OnEntered()
    {
        QBGameControllerBase.MaterialLoader.OrNull()?.Initialize();
        // Only builders get to see what is held; in other modes this step is left out.
        if (QBGameControllerBase.GameMode == QBGameMode.Edit)
            Objects.ShowHeld();
    }

    public override void Update()
    {
        // Update may be called before the player is in the game, and nothing is sent until then.
        if (QBGameControllerBase.JoinState == QBJoinState.Playing)
            Game.RuntimeVariableNetworkManager.SendRuntimeData();
    }

    /// <summary>Positions are sent with the current server time, so all objects must have moved before.</summary>
    public override void LateUpdate()
    {
        Game.TransformNetworkManager.Update(Game);
        World.WorldInventory.LateUpdate();
    }

    public override void OnRound(QBGameStateType state)
    {
        // Other states leave the world as it is, so objects keep their condition until the next
        // round starts.
        if (state == QBGameStateType.Round)
            Objects.ResetWorld();
    }

    public override void OnQuit()
    {
        PavuroDataHandler.Reset();
        // The player can quit before joining, when there is no world to clean up. WOCMOrNull can
        // be asked then, while Objects needs a running game.
        if (QBGameControllerBase.WOCMOrNull is not null)
            Objects.Cleanup();
    }

    static void OnUpdateWorldObject(WorldObjectUpdated update)
    {
        // Movements that arrive before the player is in the game are dropped. The rotation comes
        // compressed and is unpacked before it is handed on with its time.
        if (QBGameControllerBase.JoinState == QBJoinState.Playing)
            Game.TransformNetworkManager.AddTransformPackage(update.Object,
                new(update.Position, QuaternionCompression.ToQuaternion(update.Rotation), update.Time, update.Type));
    }

    static void OnWorldObjectCalled(WorldObjectCalled call)
    {
        // Calls to objects before the player is in the game are dropped without a log entry.
        if (QBGameControllerBase.JoinState != QBJoinState.Playing)
            return;
        // An unknown id is logged and doesn't throw, so one bad call doesn't disturb the messages
        // after it.
        if (Objects.GetWorldObjectClient(call.Object) is { } wo)
            wo.ReceivePackage(Game.QBPlayerContainer[call.Actor], call.Message, call.Time);
        else
            Log.Error("Attempt to update world object, but object not registered in world");
    }

    /// <summary>Another player took or released an object, and may have moved it.</summary>
    static void OnTransferOwnership(OwnershipTransferred change)
    {
        // The owner changes in any case; the rest is only for messages that carry a pose and
        // objects that this client knows.
        Objects.TransferOwnershipProxy(change.Object, change.Owner);
        if (!change.HasTransform || Objects.GetWorldObjectClient(change.Object) is not { } wo)
            return;
        Game.TransformNetworkManager.RemoveNetworkObject(change.Object);
        // HasTransform was checked above, which is what allows reading both values without a test
        // for null.
        var (position, rotation) = (change.Position!.Value, change.Rotation!.Value);
        // While a move is pending, it is told of the new pose, and the object isn't set directly.
        if (wo.PendingMove is { } move)
            move.OnPlaced(position, rotation);
        else
            (wo.Position, wo.Rotation) = (position, rotation);
        // Stored for both branches, in server time and not in the time of this machine.
        wo.PlacedAt = QBNetworkGame.ServerTimeInMilliSeconds;
    }

    /// <summary>
    /// After a refusal the values of the answer aren't read, and 0 is passed as the id.
    /// </summary>
    static void OnCloneResponse(Answer<WorldObjectAnswer> answer) =>
        Objects.OnCloneWorldObjectTreeResponse(answer.IsDone, answer.IsDone ? answer.Values.Object : 0);

    /// <summary>
    /// Needs at least two ids in Objects. OnTempWorldObjectCloned treats the first as the original.
    /// </summary>
    static QBWorldObjectClient Clone(ITreeCloned clone)
    {
        Log.Info($"CloneToRootGroup {clone.ToRootGroup}");
        return World.OnCloneWorldObjectTreeEvent(clone.Owner, clone.PreviewOwner, clone.ToRootGroup, clone.Objects[0], clone.Objects[1],
            clone.FirstLink, clone.FirstObjectLink);
    }

    /// <summary>
    /// The tree is cloned first, because there is no object to place until then.
    /// </summary>
    static void Clone(ITreeCloned clone, Vector3 position, Quaternion rotation)
    {
        var copy = Clone(clone);
        (copy.Position, copy.Rotation) = (position, rotation);
    }

    /// <summary>The copy takes over the runtime values of its original, including the original's id.</summary>
    static void OnTempWorldObjectCloned(TempWorldObjectCloned clone)
    {
        // Example: object 12 has no original id. TryAdd stores 12, the copy is made with it, and
        // the key is removed from object 12 again. If object 12 is itself a copy of 7, TryAdd
        // fails, the 7 stays, and the new copy refers to 7 as well.
        int id = clone.Objects[0];
        var values = Objects.GetWorldObject(id).RunTimeData;
        bool isCopyItself = !values.TryAdd(QBWorldObject.OriginalIdKey, id);
        // The key must also go when cloning throws, or the original would from then on look like a
        // copy.
        try
        {
            Clone(clone, clone.Position, clone.Rotation);
        }
        finally
        {
            // Only a key that was added here is removed. A copy keeps the one it had before.
            if (!isCopyItself)
                values.Remove(QBWorldObject.OriginalIdKey);
        }
    }

    static void OnMaterialsListed(MaterialsListed list)
    {
        // Players can't choose materials.
        var pictures = QBGameControllerBase.GameMode == QBGameMode.Play
            ? null
            : TemplatePool.Instance.MaterialButtonTextureGenerator.Object.Copy();
        // The generator is a copy for this one list and is destroyed right after, so AddMaterials
        // has to be done with it on return. In play mode it gets null instead.
        Game.MaterialRepository.AddMaterials(list.Materials, pictures.OrNull()?.Get<MaterialButtonTextureGenerator>());
        pictures.OrNull()?.Destroy();
        // Test materials for developers, declared below the game's root object. The game has none by default.
        QBGameControllerBase.Root.OrNull()?.Object.GetBelow<OverrideMaterials>()?.Register(Game.MaterialRepository);
    }
}
