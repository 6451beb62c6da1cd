using Pavuro.Client.Session;

namespace Pavuro.Client.World;

/// <summary>
/// Synchronizes all moving world objects. Sends the positions of the local player's objects, and shows the others with a fixed delay, so
/// that lost or late messages are rarely visible.
/// </summary>
public sealed class TransformNetworkManager
{
    /// <summary>Milliseconds of server time between two messages about one object.</summary>
    public const int BroadcastInterval = 200;

    const int ClientDelay = 3 * BroadcastInterval;

    readonly Dictionary<int, QBNetworkObject> networkedObjects = [];
    readonly List<int> removeList = [];

    /// <summary>The server time that is currently shown, in milliseconds.</summary>
    public static int DelayedTime
    {
        get => SessionState.Get<PerSession>().DelayedTime;
        set => SessionState.Get<PerSession>().DelayedTime = value;
    }

    public void AddReporter(int id, QBNetworkReporter reporter)
    {
        if (!networkedObjects.TryAdd(id, reporter))
            throw new InvalidOperationException(
                $"Trying to add reporter while network object already in place {networkedObjects[id].GetType().Name}");
    }

    public void RemoveNetworkObject(int id)
    {
        Log.Info($"RemoveNetworkObject {id}");
        networkedObjects.Remove(id);
    }

    /// <summary>Null for an object that doesn't move.</summary>
    public QBNetworkObject? GetNetworkObject(int id) => networkedObjects.GetValueOrDefault(id);

    /// <summary>Sends the positions of all objects of the local player immediately.</summary>
    public void ReportNow()
    {
        foreach (var networkObject in networkedObjects.Values)
            (networkObject as QBNetworkReporter)?.ReportNow();
    }

    /// <summary>Adds a pose from another client.</summary>
    public void AddTransformPackage(int id, NetworkTransformPackage package)
    {
        if (QBGameControllerBase.WOCM.GetWorldObjectClient(id) is not { } wo)
        {
            // The last message of a player who left may arrive after the object was removed.
            Log.Info("Attempt to update world object, but object not registered in world");
            return;
        }
        // Released objects and seated players already have their final position. Earlier messages may still arrive late, even if another
        // builder has taken or locked the object since. Stops always arrive in order.
        if (wo.OwnerActorNr == 0 || wo.IsCarried || package.PackageType == TransformPackageType.Interpolate
            && wo.PlacedAt is { } placed && unchecked(package.Timestamp - placed) < 0)
            return;
        if (wo.PendingMove is { } move)
            move.OnReported(package);
        else if (!networkedObjects.TryGetValue(id, out var networkObject))
            networkedObjects.Add(id, networkObject = new QBNetworkListener(wo, package, GetDelayedTime()));
        else if (networkObject is QBNetworkListener listener)
            listener.AddTransformPackage(package);
        else
            // The message was sent before the local player took the object over.
            Log.Warning(
                $"worldObjectClientManager.WorldObjects[worldObjectID].NetworkObject is {networkObject.GetType().Name} this is probably due to ownership switching of vehicle");
    }

    /// <summary>
    /// Moves another player's object to its position in this frame. Messages are handled before that, so after a stall, the object would
    /// still be at its old position.
    /// </summary>
    public void CatchUp(int id) => (networkedObjects.GetValueOrDefault(id) as QBNetworkListener)?.UpdateTransform(GetDelayedTime());

    /// <summary>Called once a frame while playing.</summary>
    public void Update(QBNetworkGame game)
    {
        DelayedTime = GetDelayedTime();
        var registry = QBGameControllerBase.WOCM;
        foreach (var (id, networkObject) in networkedObjects)
        {
            if (registry.Contains(id))
                networkObject.Update(game);
            if (networkObject.RemoveFromUpdate || !registry.Contains(id))
                removeList.Add(id);
        }
        foreach (int id in removeList)
            networkedObjects.Remove(id);
        removeList.Clear();
    }

    sealed class PerSession
    {
        public int DelayedTime;
    }

    static int GetDelayedTime() => unchecked(QBNetworkGame.ServerTimeInMilliSeconds - ClientDelay);
}
