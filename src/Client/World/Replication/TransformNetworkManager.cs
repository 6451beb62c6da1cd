using Pavuro.Client.Session;

namespace Pavuro.Client.World;

/// <summary>
/// Keeps every moving world object alike on all clients: reports this player's objects, and plays the others' back a fixed time
/// behind the server's clock, so that a lost or late message rarely shows.
/// </summary>
public sealed class TransformNetworkManager
{
    /// <summary>Milliseconds of server time between two reports of one object.</summary>
    public const int BroadcastInterval = 200;

    const int ClientDelay = 3 * BroadcastInterval;

    readonly Dictionary<int, QBNetworkObject> networkedObjects = [];
    readonly List<int> removeList = [];

    /// <summary>The moment that is played back now, in ms of server time.</summary>
    public static int DelayedTime
    {
        get => SessionState.Get<Kept>().DelayedTime;
        set => SessionState.Get<Kept>().DelayedTime = value;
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

    /// <summary>Null for an object that rests, or that nobody moves.</summary>
    public QBNetworkObject? GetNetworkObject(int id) => networkedObjects.GetValueOrDefault(id);

    /// <summary>Another client tells where its object was.</summary>
    public void AddTransformPackage(int id, NetworkTransformPackage package)
    {
        if (QBGameControllerBase.WOCM.GetWorldObjectClient(id) is not { } wo)
        {
            // The last word of somebody who left may come after he went.
            Log.Info("Attempt to update world object, but object not registered in world");
            return;
        }
        // Whoever let go of it has said where it stays, and who took a seat is where that is; what he sent before may come after it.
        if (wo.OwnerActorNr == 0 || wo.IsCarried)
            return;
        if (!networkedObjects.TryGetValue(id, out var networkObject))
            networkedObjects.Add(id, networkObject = new QBNetworkListener(wo, package, GetDelayedTime()));
        else if (networkObject is QBNetworkListener listener)
            listener.AddTransformPackage(package);
        else
            // On its way while this player took the object over.
            Log.Warning(
                $"worldObjectClientManager.WorldObjects[worldObjectID].NetworkObject is {networkObject.GetType().Name} this is probably due to ownership switching of vehicle");
    }

    /// <summary>Once a frame while playing.</summary>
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

    sealed class Kept
    {
        public int DelayedTime;
    }

    static int GetDelayedTime() => unchecked(QBNetworkGame.ServerTimeInMilliSeconds - ClientDelay);
}
