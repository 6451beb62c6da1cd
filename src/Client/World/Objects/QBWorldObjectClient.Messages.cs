using Pavuro.Client.Session;

namespace Pavuro.Client.World;

/// <summary>Handles messages to the object: data changes and hits.</summary>
public abstract partial class QBWorldObjectClient
{
    /// <summary>The server's values of settings that were only changed here. Missing settings are null.</summary>
    Dictionary<string, object?>? savedSettings;

    /// <summary>The runtime values from before these changes, which have only restarted its logic here.</summary>
    DataDictionary? savedValues;

    /// <summary>Applies changed values from the owner's client.</summary>
    public void RuntimeDataUpdate(DataDictionary delta)
    {
        RuntimeDataVariables.Receive(delta);
        OnRunTimeDataUpdate();
    }

    /// <summary>
    /// Changes a setting, or removes it if the value is null, before the server has done so. Copies get the server's value, as on all other
    /// clients.
    /// </summary>
    public void PreviewSetting(string name, object? value)
    {
        if (savedSettings is not { Count: > 0 })
            savedValues = HashtableFunctions.DeepCopyHashTable(RunTimeData);
        (savedSettings ??= []).TryAdd(name, Data!.GetValueOrDefault(name));
        if (value is null)
            PartialRemoveFromWOData(new() { { name, "" } });
        else
            PartialUpdateWOData(new() { { name, value } });
    }

    /// <summary>Call this when the server has changed these settings.</summary>
    internal void EndPreview(DataDictionary changed)
    {
        foreach (string name in changed.Keys)
            savedSettings?.Remove(name);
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

    /// <summary>Called when the settings have changed.</summary>
    public virtual void OnDataUpdate()
    {
    }

    public virtual void OnRunTimeDataUpdate()
    {
    }

    /// <summary>Called when a key is pressed while the player controls this object.</summary>
    public virtual void HandleInput(int actionCode, int keyCode)
    {
    }

    /// <summary>Sends a message to the same object on the other clients. The keys are <see cref="PackageType"/> values.</summary>
    public void SendPackage(IDictionary<byte, object?> package) => QBGameControllerBase.OperationRequests.WorldObjectRPC(Id, package);

    /// <summary>Notifies all clients that the local player has hit the object.</summary>
    public void SendInteraction(InteractionData data) =>
        SendPackage(new Dictionary<byte, object?> { [(byte)PackageType.Interaction] = data.ToByteArray() });

    /// <summary>When the hit that is being handled happened, in ms of the server's clock. Null if that is now.</summary>
    public int? HitTime { get; private set; }

    /// <summary>Handles a message from another player's copy of this object.</summary>
    /// <param name="time">When the server received it. Null if unknown.</param>
    public virtual void ReceivePackage(QBPlayer player, ObjectPackage package, int? time)
    {
        if (package.Hit is not { } hit)
        {
            Log.Error("Unknown package type");
            return;
        }
        HitTime = time;
        try
        {
            ReceiveInteractionPackage(hit, player);
        }
        finally
        {
            HitTime = null;
        }
    }

    /// <summary>Handles a hit by a player or by something else.</summary>
    public virtual void ReceiveInteractionPackage(InteractionData data, QBPlayer? player)
    {
        if (AvatarPackages.TryGet(data.InteractionType, out var package))
            package.ParseAndHandlePackage(this, player, data);
    }

    /// <summary>
    /// The object that handles a hit on this one: itself, or the first group above that doesn't pass it on. Null if there is none.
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
