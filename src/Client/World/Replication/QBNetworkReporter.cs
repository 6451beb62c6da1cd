using Pavuro.Client.Session;

namespace Pavuro.Client.World;

/// <summary>
/// Sends the position of a local player's object: at most five times a second while it moves, once when it stops, and then no more.
/// </summary>
public sealed class QBNetworkReporter(QBWorldObjectClient worldObject) : QBNetworkObject(worldObject)
{
    /// <summary>Squared distance below which positions count as equal.</summary>
    const float SamePosition = 9.9999994e-11f;

    int? lastUpdateTimestamp;
    Vector3 sentPosition;
    Quaternion sentRotation;
    RotationBytes sentRotationBytes;
    bool stopPackageSent, hasJumped;

    /// <summary>It is removed explicitly, or with its object.</summary>
    public override bool RemoveFromUpdate => false;

    /// <summary>Call this after moving the object somewhere else, so that the other clients don't interpolate.</summary>
    public void Jump() => hasJumped = true;

    public override void Update(QBNetworkGame game)
    {
        int now = QBNetworkGame.ServerTimeInMilliSeconds;
        if (!hasJumped && lastUpdateTimestamp is { } last && unchecked(now - last) <= TransformNetworkManager.BroadcastInterval)
            return;
        var (position, rotation) = (WorldObject.Position, WorldObject.Rotation);
        if (HasMoved(position, rotation))
            stopPackageSent = false;
        else if (stopPackageSent && !hasJumped)
            return;
        else
            stopPackageSent = true;
        lastUpdateTimestamp = now;
        QBGameControllerBase.OperationRequests.UpdateWorldObject(WorldObject.Id, position, sentRotationBytes,
            hasJumped ? TransformPackageType.Teleport : stopPackageSent ? TransformPackageType.Stop : TransformPackageType.Interpolate);
        hasJumped = false;
    }

    /// <summary>Sends the position immediately, before a message for which the server must know it.</summary>
    public void ReportNow()
    {
        HasMoved(WorldObject.Position, WorldObject.Rotation);
        stopPackageSent = false;
        lastUpdateTimestamp = QBNetworkGame.ServerTimeInMilliSeconds;
        QBGameControllerBase.OperationRequests.Send(
            new UpdateWorldObject(WorldObject.Id, ServerTime.Milliseconds, sentPosition, sentRotationBytes,
            hasJumped ? TransformPackageType.Teleport : TransformPackageType.Interpolate));
        hasJumped = false;
    }

    /// <summary>Compares the pose with the last one sent, and stores it.</summary>
    bool HasMoved(Vector3 position, Quaternion rotation)
    {
        bool hasMoved = !(Vector3.DistanceSquared(position, sentPosition) < SamePosition);
        if (rotation != sentRotation)
        {
            var bytes = QuaternionCompression.ToBytes(rotation);
            hasMoved |= bytes != sentRotationBytes;
            (sentRotation, sentRotationBytes) = (rotation, bytes);
        }
        if (hasMoved)
            sentPosition = position;
        return hasMoved;
    }
}
