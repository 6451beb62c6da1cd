using Pavuro.Client.Session;

namespace Pavuro.Client.World;

/// <summary>Applies the server's changes to existing objects.</summary>
public sealed partial class QBWorldObjectClientManagerNetwork
{
    const string UnknownUpdated = "Attempt to update WorldObjectData on unknown WorldObject";

    /// <summary>Replaces all settings.</summary>
    public void OnUpdateWorldObjectDataEvent(int id, DataDictionary data)
    {
        if (Find(id, UnknownUpdated) is not { } wo)
            return;
        wo.Data = data;
        wo.OnDataUpdate();
    }

    public void OnUpdateWorldObjectDataPartialEvent(int id, DataDictionary data)
    {
        if (Find(id, UnknownUpdated) is not { } wo)
            return;
        wo.EndPreview(data);
        wo.PartialUpdateWOData(data);
    }

    public void OnRemoveWorldObjectDataPartialEvent(int id, DataDictionary entries)
    {
        if (Find(id, "Attempt to remove data from WorldObjectData on unknown WorldObject") is not { } wo)
            return;
        wo.EndPreview(entries);
        wo.PartialRemoveFromWOData(entries);
    }

    /// <summary>Applies runtime values from another player's object.</summary>
    public void OnUpdateWorldObjectRunTimeDataEvent(int id, DataDictionary delta) => Find(id, UnknownUpdated)?.RuntimeDataUpdate(delta);

    public void OnTransferWorldObjectsToGroupEvent(int groupId, int[] ids)
    {
        if (GetWorldObjectClient(groupId) is not QBGroup group)
            return;
        foreach (int id in ids)
        {
            if (GetWorldObjectClient(id) is not { } wo)
                continue;
            // Remaining interpolation steps are relative to the previous group.
            if (QBNetworkListener.Of(wo) is { } listener)
            {
                listener.SetOwnerTransformToMostResentPackage();
                QBGameControllerBase.Game.TransformNetworkManager.RemoveNetworkObject(id);
            }
            wo.PendingMove?.OnRegrouping(group.Transform);
            group.TransferChild(id);
        }
    }

    /// <summary>
    /// Call this when a player has bought an object after previewing it. Returns false if the world contains no such object.
    /// </summary>
    public bool OnSetWorldObjectsToPurchasedEvent(int profileID, int itemID)
    {
        var bought = GetWorldObjectClientsWhere(wo => wo.PreviewOwnerProfileId == profileID && wo.ItemId == itemID).ToArray();
        foreach (var wo in bought)
            wo.SetWorldObjectToPurchased();
        return bought.Length > 0;
    }

    /// <summary>Another player took or released an object. Returns false if it doesn't exist.</summary>
    public bool TransferOwnershipProxy(int id, int ownerActorNr)
    {
        if (GetWorldObjectClient(id) is not { } wo)
            return false;
        wo.OwnerActorNr = ownerActorNr;
        if (ownerActorNr != 0)
        {
            wo.Select(othersSelection);
            return true;
        }
        // Its owner may have left in the middle of a movement.
        QBNetworkListener.Of(wo)?.Stop();
        wo.DeSelect();
        RaiseLetGo(wo);
        return true;
    }

    /// <summary>
    /// Shows joining players which objects other builders hold. Vehicles are skipped, because their drivers own them too.
    /// </summary>
    public void ShowHeld()
    {
        foreach (var wo in worldObjects.Values)
            if (wo.OwnerActorNr > 0 && wo.OwnerActorNr != QBGameControllerBase.LocalPlayer.ActorNr
                && wo.Group?.OwnerActorNr != wo.OwnerActorNr && wo.HasInteractionFlag(InteractionFlags.Selectable)
                && !(wo is QBGroup group && group.Children.Any(child => child.WorldObjectType == WorldObjectType.PlayModeAvatar)))
                wo.Select(othersSelection);
    }

    /// <summary>
    /// Handles the response to the local player's request to take or release an object. Its position is sent while the player owns it.
    /// </summary>
    public bool TransferOwnershipResponse(int id, int ownerActorNr, bool success)
    {
        if (GetWorldObjectClient(id) is not { } wo)
            return false;
        var transforms = QBGameControllerBase.Game.TransformNetworkManager;
        wo.PendingMove?.OnAnswered(ownerActorNr, success);
        if (!success)
        {
            Log.Warning("Failed to set ownership...");
        }
        else
        {
            wo.OwnerActorNr = ownerActorNr;
            // The builder may already have released it. Later reports would move it again if the builder has locked it to group it.
            bool isMoved = ownerActorNr != 0 && wo.PendingMove?.IsReleased != true,
                isReported = transforms.GetNetworkObject(id) is QBNetworkReporter;
            if (isMoved != isReported)
                transforms.RemoveNetworkObject(id);
            if (isMoved && !isReported)
                transforms.AddReporter(id, new(wo));
        }
        Raise(new OnTransferOwnershipResponseEventArgs(id, ownerActorNr, success));
        return true;
    }

    /// <summary>Handles the response to the local player's request to lock or unlock an object and its members.</summary>
    public bool LockHierarchyResponse(int id, bool lockObject, bool success)
    {
        if (!Contains(id))
            return false;
        if (success)
            SetOwnerInHierarchy(id, lockObject ? QBGameControllerBase.LocalPlayer.ActorNr : 0);
        // The editor may already be locking the same objects again.
        if (lockObject)
            Raise(new OnHierarchyLockedEventArgs(id, success));
        return true;
    }

    /// <summary>Another player locked or unlocked an object.</summary>
    public bool LockHierarchyProxy(int id, int actorNr)
    {
        // Clients also unlock objects that they couldn't lock, because somebody holds a part.
        bool wasLocked = GetWorldObjectClient(id) is { OwnerActorNr: not 0 };
        SetOwnerInHierarchy(id, actorNr);
        // Locking shows no selection box, but joining does, and so do changes of the cubes.
        if (actorNr == 0 && wasLocked)
            TransferOwnershipProxy(id, 0);
        return true;
    }

    /// <summary>Also sets the owner of the direct members, but only for a plain group.</summary>
    public void SetOwnerInHierarchy(int id, int actorNr)
    {
        if (GetWorldObjectClient(id) is not { } wo)
            return;
        wo.OwnerActorNr = actorNr;
        if (wo is QBGroup group && group.GetType() == typeof(QBGroup))
            foreach (var child in group.Children)
                child.OwnerActorNr = actorNr;
    }

    public void HandleTransferWorldObjectsToGroup(bool success)
    {
        if (!success)
            Log.Warning("HandleTransferWorldObjectsToGroup failed");
        Raise(new OnTransferWosResponseEventArgs(success));
    }

    public void OnCloneWorldObjectTreeResponse(bool success, int rootId) =>
        Raise(new CloneWorldObjectTreeResponseEventArgs(rootId, success));

    /// <summary>The server rejected the removal of an object, which was hidden in the meantime.</summary>
    public void OnUnregisterWorldObjectRefused(int id)
    {
        Log.Warning("Failed to unregister worldObject");
        if (GetWorldObjectClient(id) is { } wo)
            wo.SceneObject.ActiveSelf = true;
    }

    QBWorldObjectClient? Find(int id, string whenMissing)
    {
        if (GetWorldObjectClient(id) is { } wo)
            return wo;
        Log.Error(whenMissing);
        return null;
    }
}
