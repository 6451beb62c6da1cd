using Pavuro.Client.Session;

namespace Pavuro.Client.World;

/// <summary>
/// An object that the local builder is moving, until the server has responded to all requests about it. The builder sees each movement
/// immediately. For everybody else, the object is still at its <see cref="Confirmed"/> pose: copies are created there, and it returns there
/// if the server rejects the movement.
/// </summary>
public sealed class PendingMove
{
    /// <summary>In meters. Less than the smallest step of the grid.</summary>
    const float SamePosition = 0.01f;

    readonly QBWorldObjectClient wo;

    /// <summary>The requests without a response, in order. Pose is where the builder has released the object.</summary>
    readonly List<(int Owner, (Vector3 Position, Quaternion Rotation)? Pose)> requests = [];

    /// <summary>Whether the builder owns the object after the requests that the server has responded to.</summary>
    bool isOwned;

    PendingMove(QBWorldObjectClient wo) => (this.wo, isOwned, Confirmed) =
        (wo, wo.OwnerActorNr == QBGameControllerBase.LocalPlayer.ActorNr, (wo.Position, wo.Rotation));

    /// <summary>The last pose from the server, within the group.</summary>
    public (Vector3 Position, Quaternion Rotation) Confirmed { get; private set; }

    /// <summary>Whether the server hasn't responded to a release yet. Until then, the object still has its previous owner.</summary>
    public bool IsReleased => requests.Exists(static request => request.Owner == 0);

    /// <summary>
    /// Whether the current movement has changed nothing that the server knows about. Another builder may have moved the object without this
    /// client knowing.
    /// </summary>
    public bool IsUnmoved => requests.Count > 0 && wo.Rotation == Start.Rotation
        && Vector3.Distance(wo.Position, Start.Position) < SamePosition;

    /// <summary>The pose before the current movement: the last one from the server, or a later one that it will confirm.</summary>
    (Vector3 Position, Quaternion Rotation) Start => requests.FindLast(static request => request.Pose is not null).Pose ?? Confirmed;

    /// <summary>Call this before the builder moves the object.</summary>
    public static PendingMove Of(QBWorldObjectClient wo) => wo.PendingMove ??= new(wo);

    /// <summary>Call this with each request to take or release the object.</summary>
    /// <param name="owner">0 to release it.</param>
    /// <param name="place">Where it is released; null if the server should leave it where it is.</param>
    public void OnRequested(int owner, Transform? place) =>
        requests.Add((owner, place is null ? null : (place.LocalPosition, place.LocalRotation)));

    /// <summary>Call this with each response. The last one ends the movement.</summary>
    public void OnAnswered(int owner, bool success)
    {
        // The response can be about an earlier request, when the builder didn't move the object. Other servers name the object's current
        // owner in a rejection.
        if (requests is not [var request, ..] || request.Owner != owner && (success || owner == 0))
            return;
        requests.RemoveAt(0);
        bool isPlaced = isOwned && request.Pose is not null;
        if (isPlaced)
            Confirmed = request.Pose!.Value;
        isOwned = owner != 0 && success;
        if (isOwned || requests.Count > 0)
            return;
        wo.PendingMove = null;
        if (!isPlaced)
            Show(Confirmed);
    }

    /// <summary>The server has placed the object. The builder sees that, except after a later movement.</summary>
    public void OnPlaced(Vector3 position, Quaternion rotation)
    {
        Confirmed = (position, rotation);
        if (requests.TrueForAll(static request => request.Pose is null))
            Show(Confirmed);
    }

    /// <summary>Another player is moving the object. The server will reject the local movement.</summary>
    public void OnReported(in NetworkTransformPackage package)
    {
        if (!isOwned)
            Confirmed = (package.Position, package.Rotation);
    }

    /// <summary>Call this before the object moves to another group. Its position in the world stays the same.</summary>
    public void OnRegrouping(Transform group)
    {
        var before = wo.Transform.Parent!;
        Confirmed = Convert(Confirmed);
        for (int i = 0; i < requests.Count; i++)
            if (requests[i].Pose is { } pose)
                requests[i] = (requests[i].Owner, Convert(pose));

        (Vector3, Quaternion) Convert((Vector3 Position, Quaternion Rotation) pose) =>
            (group.ToLocal(before.ToWorld(pose.Position)), Quaternion.Inverse(group.Rotation) * before.Rotation * pose.Rotation);
    }

    /// <summary>Undoes the current movement.</summary>
    public void Undo() => Show(Start);

    void Show((Vector3 Position, Quaternion Rotation) pose) => (wo.Position, wo.Rotation) = pose;
}
