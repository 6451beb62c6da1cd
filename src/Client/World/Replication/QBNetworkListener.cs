using Pavuro.Client.Session;

namespace Pavuro.Client.World;

/// <summary>
/// Plays back how another player's object moved (snapshot interpolation): from message to message at the pace in which they were sent,
/// and on in the same direction for a short while when the next one is missing. It jumps only when the owner says so, and ends exactly
/// where he stopped. A player who rides on something is seen on it, though it has gone on since he told where he was.
/// </summary>
public sealed class QBNetworkListener : QBNetworkObject
{
    /// <summary>Without news the object goes on for as long again as between the last two messages.</summary>
    const float FarthestFactor = 2;

    /// <summary>Milliseconds in which it comes back to its true way after it went on by itself.</summary>
    const float CorrectionTime = 300;

    readonly Queue<NetworkTransformPackage> transformQueue = new();

    // The object is between these two.
    NetworkTransformPackage currentPackage, nextPackage;
    IRide? currentRide, nextRide;
    int newestTimestamp;
    bool stopListening;

    // How it was shown off its true way, and since when it comes back.
    Vector3 error, shownPosition;
    int errorTimestamp;
    bool isGuessing;

    /// <summary>
    /// The object stood until now. It sets off at once, so that it has time for the whole way even when earlier messages were lost.
    /// </summary>
    /// <param name="time">The moment that is played back now.</param>
    public QBNetworkListener(QBWorldObjectClient worldObject, NetworkTransformPackage first, int time) : base(worldObject)
    {
        int latestStart = unchecked(first.Timestamp - TransformNetworkManager.BroadcastInterval);
        StartHere(unchecked(time - latestStart) < 0 ? time : latestStart);
        AddTransformPackage(first);
    }

    /// <summary>What plays back how another player moves an object; null when nobody does.</summary>
    public static QBNetworkListener? Of(QBWorldObjectClient worldObject) =>
        QBGameControllerBase.Game.TransformNetworkManager.GetNetworkObject(worldObject.Id) as QBNetworkListener;

    public override bool RemoveFromUpdate => stopListening;

    /// <summary>In its group, by the last message.</summary>
    public Vector3 NewestPosition => Newest.Position;

    NetworkTransformPackage Newest => transformQueue.Count > 0 ? transformQueue.Last() : nextPackage;

    public void AddTransformPackage(NetworkTransformPackage package)
    {
        // Stops take another way than moves and may come late: the object is on its way again.
        int interval = unchecked(package.Timestamp - newestTimestamp);
        if (interval < 0)
            return;
        if (interval == 0)
            Log.Info("Interpolation INTERVAL IS ZERO!!!");
        newestTimestamp = package.Timestamp;
        transformQueue.Enqueue(package);
        stopListening = false;
    }

    /// <summary>The object was put somewhere by other means: it goes on from there.</summary>
    public void SetToCurrentPosition()
    {
        transformQueue.Clear();
        StartHere(unchecked(QBNetworkGame.ServerTimeInMilliSeconds - TransformNetworkManager.BroadcastInterval));
    }

    /// <summary>Puts the object at the last place that is known of it, without waiting for its time.</summary>
    public void SetOwnerTransformToMostResentPackage()
    {
        var newest = Newest;
        Place(newest.Position, newest.Rotation);
    }

    public override void Update(QBNetworkGame game) => UpdateTransform(TransformNetworkManager.DelayedTime);

    internal void UpdateTransform(int time)
    {
        bool hasNews = false;
        while (unchecked(nextPackage.Timestamp - time) <= 0 && transformQueue.TryDequeue(out var following))
        {
            (currentPackage, nextPackage) = (nextPackage, following);
            (currentRide, nextRide) = (nextRide, WorldObject.FindRide(following.Position, following.Timestamp, nextRide));
            hasNews = true;
        }

        float factor = GetFactor(time);
        var next = nextRide?.Position ?? nextPackage.Position;
        var position = factor == 1 ? next : Vector3.Lerp(currentRide?.Position ?? currentPackage.Position, next, factor);
        var rotation = factor >= 1 ? nextPackage.Rotation : Quaternion.Lerp(currentPackage.Rotation, nextPackage.Rotation, factor);

        if (hasNews && isGuessing)
            (error, errorTimestamp) = (shownPosition - position, time);
        if (nextPackage.PackageType == TransformPackageType.Teleport)
            error = default;
        float errorLeft = error == default ? 0 : 1 - unchecked(time - errorTimestamp) / CorrectionTime;
        if (errorLeft > 0)
            position += error * errorLeft;
        else
            error = default;

        Place(position, rotation);
        bool isPast = unchecked(time - nextPackage.Timestamp) >= 0;
        isGuessing = isPast && nextPackage.PackageType == TransformPackageType.Interpolate;
        stopListening = isPast && nextPackage.PackageType == TransformPackageType.Stop && transformQueue.Count == 0 && error == default;
    }

    /// <summary>0 at the package that the object leaves, 1 at the one that it goes to.</summary>
    float GetFactor(int time)
    {
        int interval = unchecked(nextPackage.Timestamp - currentPackage.Timestamp);
        if (interval == 0 || nextPackage.PackageType == TransformPackageType.Teleport)
            return 1;
        float factor = unchecked(time - currentPackage.Timestamp) / (float)interval;
        return Math.Clamp(factor, 0, nextPackage.PackageType == TransformPackageType.Interpolate ? FarthestFactor : 1);
    }

    void StartHere(int timestamp)
    {
        currentPackage = nextPackage = new(WorldObject.Position, WorldObject.Rotation, timestamp, TransformPackageType.Interpolate);
        currentRide = nextRide = null;
        newestTimestamp = timestamp;
        error = default;
        isGuessing = false;
    }

    void Place(Vector3 position, Quaternion rotation)
    {
        shownPosition = position;
        WorldObject.Position = position;
        WorldObject.Rotation = rotation;
    }
}

/// <summary>Where an object was, as its owner's client told.</summary>
/// <param name="Timestamp">Server time in ms at which it was sent.</param>
public readonly record struct NetworkTransformPackage(Vector3 Position, Quaternion Rotation, int Timestamp,
    TransformPackageType PackageType);

/// <summary>A place on something that moves by itself, wherever that goes.</summary>
public interface IRide
{
    /// <summary>Where that is seen in this frame.</summary>
    Vector3 Position { get; }
}
