using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Editor;

/// <summary>
/// Takes the ownership of objects that builders move. Objects are moved immediately, before the server has responded. If it rejects one,
/// all return to where they were, and the editor to terrain editing. Objects of other players can't be moved.
/// </summary>
public sealed class QBNetworkSelector
{
    readonly EditorStateMachine machine;

    /// <summary>The objects that the builder is moving.</summary>
    readonly HashSet<int> held = [];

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
            // Builders still own the vehicle that they have driven last.
            if (held.Add(wo.Id) && (PendingMove.Of(wo).IsReleased || wo.OwnerActorNr == 0))
                QBGameControllerBase.OperationRequests.TransferOwnership(wo.Id, OwnNumber);
        return true;
    }

    /// <summary>Whether the object was requested and not rejected.</summary>
    public bool Holds(int id) => held.Contains(id);

    /// <summary>Returns all objects to where they were before the builder moved them.</summary>
    public void Undo()
    {
        foreach (int id in held)
            Registry.GetWorldObjectClient(id)?.PendingMove?.Undo();
    }

    /// <summary>Releases all objects at their current position.</summary>
    public void RequestReleaseOwnership()
    {
        foreach (int id in held)
        {
            QBGameControllerBase.Game.TransformNetworkManager.RemoveNetworkObject(id);
            if (Registry.GetWorldObjectClient(id) is { } wo)
                QBGameControllerBase.OperationRequests.TransferOwnership(id, 0, wo.PendingMove?.IsUnmoved == true ? null : wo.Transform);
        }
        held.Clear();
    }

    void OnAnswer(object? sender, OnTransferOwnershipResponseEventArgs answer)
    {
        // The rejection of an earlier drag doesn't end the current one, which has its own request.
        if (answer.Success || Registry.GetWorldObjectClient(answer.WorldObjectID)?.PendingMove is not null
            || !held.Remove(answer.WorldObjectID))
            return;
        // Objects that were selected together stay together.
        Undo();
        RequestReleaseOwnership();
        machine.Event = EditorEvent.ESTerrainEdit;
    }
}
