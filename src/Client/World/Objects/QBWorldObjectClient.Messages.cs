using Pavuro.Client.Session;

namespace Pavuro.Client.World;

/// <summary>What the object is told: changes of its data, and hits.</summary>
public abstract partial class QBWorldObjectClient
{
    /// <summary>The owner's values have changed.</summary>
    public void RuntimeDataUpdate(DataDictionary delta)
    {
        RuntimeDataVariables.Receive(delta);
        OnRunTimeDataUpdate();
    }

    public override void PartialUpdateWOData(DataDictionary woData)
    {
        base.PartialUpdateWOData(woData);
        OnDataUpdate();
    }

    public override void PartialRemoveFromWOData(DataDictionary entriesToRemove)
    {
        base.PartialRemoveFromWOData(entriesToRemove);
        OnDataUpdate();
    }

    /// <summary>The settings have changed.</summary>
    public virtual void OnDataUpdate()
    {
    }

    public virtual void OnRunTimeDataUpdate()
    {
    }

    /// <summary>A key was pressed while the player steers this object.</summary>
    public virtual void HandleInput(int actionCode, int keyCode)
    {
    }

    /// <summary>Sends a message to the same object on the other clients; the keys are <see cref="PackageType"/>.</summary>
    public void SendPackage(IDictionary<byte, object?> package) => QBGameControllerBase.OperationRequests.WorldObjectRPC(Id, package);

    /// <summary>Tells all clients that this player has hit the object.</summary>
    public void SendInteraction(InteractionData data) =>
        SendPackage(new Dictionary<byte, object?> { [(byte)PackageType.Interaction] = data.ToByteArray() });

    /// <summary>A message from another player's copy of this object.</summary>
    public virtual void ReceivePackage(QBPlayer player, ObjectPackage package)
    {
        if (package.Hit is { } hit)
            ReceiveInteractionPackage(hit, player);
        else
            Log.Error("Unknown package type");
    }

    /// <summary>Somebody hit the object, or something did.</summary>
    public virtual void ReceiveInteractionPackage(InteractionData data, QBPlayer? player)
    {
        if (AvatarPackages.TryGet(data.InteractionType, out var package))
            package.ParseAndHandlePackage(this, player, data);
    }

    /// <summary>
    /// The object that takes a hit on this one: itself, or the first group above that doesn't pass it on. Null when nobody does.
    /// </summary>
    public QBWorldObjectClient? GetHitInteractionHandlingWO()
    {
        var wo = this;
        while (wo?.PlayInteractionType == PlayInteractionType.ParentHandlesHits)
        {
            if (wo.GroupId == -1)
            {
                Log.Warning($"WorldObject has ParentHandlesHits, but no parent group! {wo}");
                return null;
            }
            wo = QBGameControllerBase.WOCM.GetWorldObjectClient(wo.GroupId);
        }
        return wo?.PlayInteractionType == PlayInteractionType.HandlesHits ? wo : null;
    }
}
