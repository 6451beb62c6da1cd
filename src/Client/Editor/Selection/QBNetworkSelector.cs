using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Editor;

/// <summary>
/// Takes the ownership of objects that builders move. Objects are moved immediately, before the server has responded. If it rejects one,
/// the editor returns to terrain editing. Objects of other players can't be moved.
/// </summary>
public sealed class QBNetworkSelector
{
    /// <summary>In meters. Less than the smallest step of the grid.</summary>
    const float SamePosition = 0.01f;

    readonly EditorStateMachine machine;

    /// <summary>
    /// The objects that the builder is moving, as they were before. If PlacedAt has changed since, another builder has moved them too.
    /// </summary>
    readonly Dictionary<int, (Vector3 Position, Quaternion Rotation, int? PlacedAt)> held = [];

    /// <summary>
    /// Released objects, once for each release that the server hasn't confirmed yet. Until then they still have their previous owner.
    /// </summary>
    readonly List<int> returned = [];

    /// <summary>Objects whose ownership was requested, once for each request without a response.</summary>
    readonly List<int> requested = [];

    public QBNetworkSelector(EditorStateMachine machine)
    {
        this.machine = machine;
        Registry.OnWorldObjectTransferOwnershipResponse += OnAnswer;
    }

    static QBWorldObjectClientManagerNetwork Registry => QBGameControllerBase.WOCM;

    static int OwnNumber => QBGameControllerBase.LocalPlayer.ActorNr;

    /// <summary>Call this at the end of the session.</summary>
    public void Destroy() => QBGameControllerBase.WOCMOrNull?.OnWorldObjectTransferOwnershipResponse -= OnAnswer;

    /// <summary>Whether none of the objects belongs to another player.</summary>
    public static bool CanRequestOwnership(IEnumerable<int> ids) => ids.All(OwnershipTest);

    /// <summary>Whether the object doesn't belong to another player.</summary>
    public static bool OwnershipTest(int id) =>
        Registry.GetWorldObjectClient(id) is not { } wo || wo.OwnerActorNr == 0 || wo.OwnerActorNr == OwnNumber;

    /// <summary>Requests all objects or none. Returns false if another player owns one of them.</summary>
    public bool RequestOwnership(IEnumerable<int> ids)
    {
        if (!CanRequestOwnership(ids))
            return false;
        foreach (var wo in ids.Select(Registry.GetWorldObjectClient).OfType<QBWorldObjectClient>())
            if (held.TryAdd(wo.Id, (wo.Position, wo.Rotation, wo.PlacedAt)) && (wo.OwnerActorNr == 0 || returned.Contains(wo.Id)))
            {
                requested.Add(wo.Id);
                QBGameControllerBase.OperationRequests.TransferOwnership(wo.Id, OwnNumber);
            }
        return true;
    }

    /// <summary>Whether the object was requested and not rejected.</summary>
    public bool Holds(int id) => held.ContainsKey(id);

    /// <summary>Releases all objects at their current position.</summary>
    public void RequestReleaseOwnership()
    {
        foreach (var (id, (position, rotation, placedAt)) in held)
        {
            QBGameControllerBase.Game.TransformNetworkManager.RemoveNetworkObject(id);
            if (Registry.GetWorldObjectClient(id) is not { } wo)
                continue;
            // The drag was canceled before the server has responded. Another builder may have moved the object without this client knowing.
            bool isUnmoved = requested.Contains(id) && !returned.Contains(id) && wo.PlacedAt == placedAt && wo.Rotation == rotation
                && Vector3.Distance(wo.Position, position) < SamePosition;
            returned.Add(id);
            QBGameControllerBase.OperationRequests.TransferOwnership(id, 0, isUnmoved ? null : wo.Transform);
        }
        held.Clear();
    }

    void OnAnswer(object? sender, OnTransferOwnershipResponseEventArgs answer)
    {
        if (answer.OwnerActorNr == 0)
        {
            returned.Remove(answer.WorldObjectID);
            return;
        }
        requested.Remove(answer.WorldObjectID);
        // It was released before the server responded. Later reports would move it again if the builder has locked it to group it.
        if (answer.Success && returned.Contains(answer.WorldObjectID) && !held.ContainsKey(answer.WorldObjectID))
            QBGameControllerBase.Game.TransformNetworkManager.RemoveNetworkObject(answer.WorldObjectID);
        // The rejection of an earlier drag doesn't end the current one, which has its own request.
        if (!answer.Success && !requested.Contains(answer.WorldObjectID) && held.Remove(answer.WorldObjectID))
            machine.Event = EditorEvent.ESTerrainEdit;
    }
}
