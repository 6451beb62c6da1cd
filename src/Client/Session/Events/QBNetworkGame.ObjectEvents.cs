/*
 * Applies the server's changes of world objects and links to the client's world.
 * RegisterObjectEvents binds the codes: simple messages go from their lambda straight to World or
 * WorldObjectClientManager, and those with conditions or several steps have a method. Movements
 * and object messages count only while the player is playing; the other handlers have no such
 * condition. The clone handlers build on one another: the first makes the copy, the second also
 * places it, and the third marks the original for as long as the copying takes.
 */
using Pavuro.Client.Logic;
using Pavuro.Client.World;

namespace Pavuro.Client.Session;

/// <summary>What the server says about world objects and their links.</summary>
public sealed partial class QBNetworkGame
{
    void RegisterObjectEvents()
    {
        eventHandling.On(QBEventCodes.UnregisterWorldObject, data => World.OnUnregisterWorldObject(data.Get<int>(Param.Object)));
        eventHandling.On(QBEventCodes.UpdateWorldObject, OnUpdateWorldObjectEvent);
        eventHandling.On(QBEventCodes.UpdateWorldObjectData, data =>
            WorldObjectClientManager.OnUpdateWorldObjectDataEvent(data.Get<int>(Param.Object), data.Get<DataDictionary>(Param.Data)));
        eventHandling.On(QBEventCodes.UpdateWorldObjectDataPartial, data =>
            WorldObjectClientManager.OnUpdateWorldObjectDataPartialEvent(data.Get<int>(Param.Object), data.Get<DataDictionary>(Param.Data)));
        eventHandling.On(QBEventCodes.RemoveWorldObjectDataPartial, data =>
            WorldObjectClientManager.OnRemoveWorldObjectDataPartialEvent(data.Get<int>(Param.Object), data.Get<DataDictionary>(Param.RemovedData)));
        eventHandling.On(QBEventCodes.UpdateWorldObjectRunTimeData, data =>
        {
            // A change that the local player made is skipped when it comes back, so it can't
            // overwrite what has been set here in the meantime.
            if (data.Get<int>(Param.Actor) != LocalPlayer.ActorNr)
                WorldObjectClientManager.OnUpdateWorldObjectRunTimeDataEvent(data.Get<int>(Param.Object), data.Get<DataDictionary>(Param.RuntimeData));
        });
        eventHandling.On(QBEventCodes.WorldObjectRPCEvent, OnWorldObjectRPCEvent);

        eventHandling.On(QBEventCodes.TransferOwnership, OnTransferOwnershipEvent);
        eventHandling.On(QBEventCodes.LockHierarchy, data =>
            WorldObjectClientManager.LockHierarchyProxy(data.Get<int>(Param.Object), data.Get<int>(Param.Owner)));
        eventHandling.On(QBEventCodes.TransferWorldObjectsToGroup, data =>
            WorldObjectClientManager.OnTransferWorldObjectsToGroupEvent(data.Get<int>(Param.Object), data.Get<int[]>(Param.Objects)));
        eventHandling.On(QBEventCodes.SetWorldObjectsToPurchasedEvent, data =>
            WorldObjectClientManager.OnSetWorldObjectsToPurchasedEvent(data.Get<int>(Param.ProfileId), data.Get<int>(Param.Item)));
        // The lambda drops the returned copy, because a handler returns nothing.
        // OnCloneWorldObjectTreePosition is what needs it.
        eventHandling.On(QBEventCodes.CloneWorldObjectTree, data => OnCloneWorldObjectTree(data));
        eventHandling.On(QBEventCodes.CloneWorldObjectTreeWithPosition, data => OnCloneWorldObjectTreePosition(data));
        eventHandling.On(QBEventCodes.CloneTempWorldObjectWithOriginalReferenceEvent, OnCloneTempWorldObjectWithOriginalReferenceEvent);

        eventHandling.On(QBEventCodes.AddLink, OnAddLinkEvent);
        eventHandling.On(QBEventCodes.RemoveLink, data => OnRemoveLinkEvent(data.Get<int>(Param.Link)));
        // The connector comes from the output key and the object from the input key, the same two
        // keys that OnAddLinkEvent reads.
        eventHandling.On(QBEventCodes.AddObjectLink, data =>
            World.AddObjectLink(new() { Id = data.Get<int>(Param.Link), ObjectConnectorWOID = data.Get<int>(Param.LinkOutput), ObjectWOID = data.Get<int>(Param.LinkInput) }));
        eventHandling.On(QBEventCodes.RemoveObjectLink, data =>
        {
            Log.Info("Remove objectLink!");
            World.RemoveObjectLink(data.Get<int>(Param.Link));
        });
    }

    void OnUpdateWorldObjectEvent(ParameterTable data)
    {
        // Before that, movements are dropped, not kept for later. The object is not moved here
        // either: the package goes with its time to TransformNetworkManager.
        if (QBGameControllerBase.JoinState == QBJoinState.Playing)
            TransformNetworkManager.AddTransformPackage(data.Get<int>(Param.Object), new(TransformHelper.GetPosition(data),
                QuaternionCompression.ToQuaternion(data.Get<byte[]>(Param.CompressedRotation)), data.Get<int>(Param.Time),
                data.Get<TransformPackageType>(Param.TransformType)));
    }

    void OnWorldObjectRPCEvent(ParameterTable data)
    {
        if (QBGameControllerBase.JoinState != QBJoinState.Playing)
            return;
        // The object reads the nested message itself; this method only finds the object and the
        // player who sent it.
        if (WorldObjectClientManager.GetWorldObjectClient(data.Get<int>(Param.Object)) is { } wo)
            wo.ReceivePackage(QBPlayerContainer[data.Get<int>(Param.Actor)], data.Get<ParameterTable>(Param.ObjectMessage));
        else
            Log.Error("Attempt to update world object, but object not registered in world");
    }

    /// <summary>Another player took an object or let go of it, and perhaps has put it somewhere.</summary>
    void OnTransferOwnershipEvent(ParameterTable data)
    {
        bool hasTransform = data.Get<bool>(Param.HasTransform);
        int id = data.Get<int>(Param.Object);
        // The owner changes in any case. Only the placing below depends on a transform in the
        // message and on an object that is found.
        WorldObjectClientManager.TransferOwnershipProxy(id, data.Get<int>(Param.Owner));
        if (!hasTransform || WorldObjectClientManager.GetWorldObjectClient(id) is not { } wo)
            return;
        // Both are read before the next steps change anything, so a message that can't be read
        // leaves the object's movement and place as they were.
        var (position, rotation) = (TransformHelper.GetPosition(data), TransformHelper.GetRotation(data));
        // Has to come before the placing: movements received earlier would otherwise still pull
        // the object away from its new place.
        TransformNetworkManager.RemoveNetworkObject(id);
        wo.Position = position;
        wo.Rotation = rotation;
    }

    QBWorldObjectClient OnCloneWorldObjectTree(ParameterTable data)
    {
        int[] ids = data.Get<int[]>(Param.Objects);
        bool toRootGroup = data.Get<bool>(Param.ToRootGroup);
        Log.Info($"CloneToRootGroup {toRootGroup}");
        // The first id is the object to copy, the second the id of the copy: with 40 and 95,
        // object 40 is copied as 95. Fewer than two ids throw before the world is touched.
        return World.OnCloneWorldObjectTreeEvent(data.Get<int>(Param.Owner), data.Get<int>(Param.PreviewOwner), toRootGroup,
            ids[0], ids[1], data.Get<int>(Param.Link), data.Get<int>(Param.ObjectLink));
    }

    QBWorldObjectClient OnCloneWorldObjectTreePosition(ParameterTable data)
    {
        var copy = OnCloneWorldObjectTree(data);
        // Replaces the place that the copy got when it was made, which is why the copying comes
        // first.
        copy.Position = TransformHelper.GetPosition(data);
        copy.Rotation = TransformHelper.GetRotation(data);
        return copy;
    }

    /// <summary>The copy takes its original's values over, and with them the hint where it comes from.</summary>
    void OnCloneTempWorldObjectWithOriginalReferenceEvent(ParameterTable data)
    {
        int id = data.Get<int[]>(Param.Objects)[0];
        var values = WorldObjectClientManager.GetWorldObject(id).RunTimeData;
        // TryAdd fails when the object carries the key already, being a copy itself. Its value
        // then stays, so the hint leads to the first original: a copy of 40 gets 40, and a copy of
        // that copy gets 40 again, not its own id.
        bool isCopyItself = !values.TryAdd(QBWorldObject.OriginalIdKey, id);
        try
        {
            OnCloneWorldObjectTreePosition(data);
        }
        finally
        {
            // Takes back only what was added above, even when the copying throws. Left there, the
            // key would mark the original as a copy of itself; a key from before must stay.
            if (!isCopyItself)
                values.Remove(QBWorldObject.OriginalIdKey);
        }
    }

    void OnAddLinkEvent(ParameterTable data)
    {
        var link = new Link { Id = data.Get<int>(Param.Link), OutputWOID = data.Get<int>(Param.LinkOutput), InputWOID = data.Get<int>(Param.LinkInput) };
        World.AddLink(link);
        // OnLinkAdded is called inside the log text. Whoever removes this line also removes the
        // call, and the logic objects no longer hear of the link.
        Log.Info($"reset count {LogicObjectManagerClient.OnLinkAdded(link, WorldObjectClientManager)}");
    }

    void OnRemoveLinkEvent(int linkId)
    {
        // Null means that no such link was there, and then the logic is left alone. Here too the
        // log text contains the call that does the work.
        if (World.RemoveLink(linkId) is { } link)
            Log.Info($"reset count {LogicObjectManagerClient.OnLinkRemoved(link, WorldObjectClientManager)}");
    }
}
