using Pavuro.Client.Session;

namespace Pavuro.Client.World;

/// <summary>
/// Interpolates the movement of another player's object (snapshot interpolation), at the pace in which the messages were sent. If the next
/// one is missing, it extrapolates for a short time. The object only jumps when its owner reports a jump, and ends exactly where it
/// stopped. Players who ride on an object stay on it, although it has moved since they sent their position.
/// </summary>
public sealed class QBNetworkListener : QBNetworkObject
{
    /// <summary>Without new messages, the object continues for as long again as the time between the last two.</summary>
    const float MaxFactor = 2;

    /// <summary>Milliseconds for returning to the correct path after extrapolating.</summary>
    const float CorrectionTime = 300;

    readonly Queue<NetworkTransformPackage> transformQueue = new();

    // The object is between these two.
    NetworkTransformPackage currentPackage, nextPackage;
    IMovingAnchor? currentRide, nextRide;
    int newestTimestamp;
    bool stopListening;

    // The offset from the correct path after extrapolating, and when the correction began.
    Vector3 error, shownPosition;
    int errorTimestamp;
    bool isGuessing;

    /// <summary>
    /// For an object that hasn't moved until now. It starts immediately, to have time for the whole distance even if earlier messages were
    /// lost.
    /// </summary>
    /// <param name="time">The server time that is currently shown.</param>
    public QBNetworkListener(QBWorldObjectClient worldObject, NetworkTransformPackage first, int time) : base(worldObject)
    {
        int latestStart = unchecked(first.Timestamp - TransformNetworkManager.BroadcastInterval);
        StartHere(unchecked(time - latestStart) < 0 ? time : latestStart);
        AddTransformPackage(first);
    }

    /// <summary>The listener that interpolates this object; null if no other player moves it.</summary>
    public static QBNetworkListener? Of(QBWorldObjectClient worldObject) =>
        QBGameControllerBase.Game.TransformNetworkManager.GetNetworkObject(worldObject.Id) as QBNetworkListener;

    public override bool RemoveFromUpdate => stopListening;

    /// <summary>The position in the last message, within the group.</summary>
    public Vector3 NewestPosition => Newest.Position;

    NetworkTransformPackage Newest => transformQueue.Count > 0 ? transformQueue.Last() : nextPackage;

    public void AddTransformPackage(NetworkTransformPackage package)
    {
        // Stops use another delivery than moves and may arrive late, when the object is moving again.
        int interval = unchecked(package.Timestamp - newestTimestamp);
        if (interval < 0)
            return;
        if (interval == 0)
            Log.Info("Interpolation INTERVAL IS ZERO!!!");
        newestTimestamp = package.Timestamp;
        transformQueue.Enqueue(package);
        stopListening = false;
    }

    /// <summary>Call this after moving the object by other means. It continues from there.</summary>
    public void SetToCurrentPosition()
    {
        transformQueue.Clear();
        StartHere(unchecked(QBNetworkGame.ServerTimeInMilliSeconds - TransformNetworkManager.BroadcastInterval));
    }

    /// <summary>Ends the movement at the latest known position, because the owner won't report where it stops.</summary>
    public void Stop() => AddTransformPackage(Newest with
    {
        Timestamp = unchecked(newestTimestamp + TransformNetworkManager.BroadcastInterval), PackageType = TransformPackageType.Stop,
    });

    /// <summary>Moves the object to its latest known position immediately.</summary>
    public void SetOwnerTransformToMostResentPackage()
    {
        var newest = Newest;
        Place(WorldObject.FindRide(newest.Position, newest.Timestamp, nextRide)?.Position ?? newest.Position, newest.Rotation);
    }

    public override void Update(QBNetworkGame game) => UpdateTransform(TransformNetworkManager.DelayedTime);

    internal void UpdateTransform(int time)
    {
        bool hasNews = false, hasJumped = false;
        while (unchecked(nextPackage.Timestamp - time) <= 0 && transformQueue.TryDequeue(out var following))
        {
            (currentPackage, nextPackage) = (nextPackage, following);
            (currentRide, nextRide) = (nextRide, WorldObject.FindRide(following.Position, following.Timestamp, nextRide));
            hasNews = true;
            hasJumped |= following.PackageType == TransformPackageType.Teleport;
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
        if (hasJumped)
            WorldObject.OnJumped();
        bool isPast = unchecked(time - nextPackage.Timestamp) >= 0;
        isGuessing = isPast && nextPackage.PackageType == TransformPackageType.Interpolate;
        stopListening = isPast && nextPackage.PackageType == TransformPackageType.Stop && transformQueue.Count == 0 && error == default;
    }

    /// <summary>0 at the previous update, 1 at the next one.</summary>
    float GetFactor(int time)
    {
        int interval = unchecked(nextPackage.Timestamp - currentPackage.Timestamp);
        if (interval == 0 || nextPackage.PackageType == TransformPackageType.Teleport)
            return 1;
        float factor = unchecked(time - currentPackage.Timestamp) / (float)interval;
        // The distance onto or off a platform includes how far the platform has moved since.
        bool canExtrapolate = nextPackage.PackageType == TransformPackageType.Interpolate && currentRide?.Carrier == nextRide?.Carrier;
        return Math.Clamp(factor, 0, canExtrapolate ? MaxFactor : 1);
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

/// <summary>The pose of an object, as its owner's client sent it.</summary>
/// <param name="Timestamp">Server time in ms at which it was sent.</param>
public readonly record struct NetworkTransformPackage(Vector3 Position, Quaternion Rotation, int Timestamp,
    TransformPackageType PackageType);

/// <summary>A position on an object that moves by itself.</summary>
public interface IMovingAnchor
{
    /// <summary>The position in the current frame. Null if the object no longer exists.</summary>
    Vector3? Position { get; }

    /// <summary>The object that moves.</summary>
    object Carrier { get; }
}
