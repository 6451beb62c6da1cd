using Pavuro.Client.Session;

namespace Pavuro.Client.World;

/// <summary>
/// Tells the server where an object of this player is: at most five times a second while it moves, once when it has come to rest,
/// and then nothing more.
/// </summary>
public sealed class QBNetworkReporter(QBWorldObjectClient worldObject) : QBNetworkObject(worldObject)
{
    /// <summary>Positions closer than that, squared, are the same.</summary>
    const float SamePosition = 9.9999994e-11f;

    int? lastUpdateTimestamp;
    Vector3 sentPosition;
    Quaternion sentRotation;
    RotationBytes sentRotationBytes;
    bool stopPackageSent, hasJumped;

    /// <summary>It goes when somebody takes it off, or with its object.</summary>
    public override bool RemoveFromUpdate => false;

    /// <summary>The object was put somewhere else: the others shall not see it fly there.</summary>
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

    /// <summary>
    /// Something is about to be done for which the server has to know the place: it does so before whatever is sent next.
    /// </summary>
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

    /// <summary>Compares with what was sent last, and keeps it.</summary>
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
