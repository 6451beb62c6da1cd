using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Editor;

/// <summary>
/// Whoever moves things has to own them. They are asked for and moved at once, as if the server had agreed; if it refuses one, the
/// builder is back on the ground, and what belongs to others stays theirs.
/// </summary>
public sealed class QBNetworkSelector
{
    readonly EditorStateMachine machine;
    readonly HashSet<int> held = [];

    /// <summary>Given back, which the server hasn't confirmed: until then they look as if they were still owned.</summary>
    readonly HashSet<int> returned = [];

    public QBNetworkSelector(EditorStateMachine machine)
    {
        this.machine = machine;
        Registry.OnWorldObjectTransferOwnershipResponse += OnAnswer;
    }

    static QBWorldObjectClientManagerNetwork Registry => QBGameControllerBase.WOCM;

    static int OwnNumber => QBGameControllerBase.LocalPlayer.ActorNr;

    /// <summary>The session ends.</summary>
    public void Destroy() => QBGameControllerBase.WOCMOrNone?.OnWorldObjectTransferOwnershipResponse -= OnAnswer;

    /// <summary>Nobody else has one of them.</summary>
    public static bool CanRequestOwnership(IEnumerable<int> ids) => ids.All(OwnershipTest);

    /// <summary>Nobody else has it.</summary>
    public static bool OwnershipTest(int id) =>
        Registry.GetWorldObjectClient(id) is not { } wo || wo.OwnerActorNr == 0 || wo.OwnerActorNr == OwnNumber;

    /// <summary>All of them or none: false when somebody else has one.</summary>
    public bool RequestOwnership(IEnumerable<int> ids)
    {
        if (!CanRequestOwnership(ids))
            return false;
        foreach (var wo in ids.Select(Registry.GetWorldObjectClient).OfType<QBWorldObjectClient>())
            if (held.Add(wo.Id) && (wo.OwnerActorNr == 0 || returned.Contains(wo.Id)))
                QBGameControllerBase.OperationRequests.TransferOwnership(wo.Id, OwnNumber);
        return true;
    }

    /// <summary>Asked for, and not refused.</summary>
    public bool Holds(int id) => held.Contains(id);

    /// <summary>Everything that was taken stays where it is now, and is nobody's.</summary>
    public void RequestReleaseOwnership()
    {
        foreach (int id in held)
        {
            QBGameControllerBase.Game.TransformNetworkManager.RemoveNetworkObject(id);
            if (Registry.GetWorldObjectClient(id) is not { } wo)
                continue;
            returned.Add(id);
            QBGameControllerBase.OperationRequests.TransferOwnership(id, 0, wo.Transform);
        }
        held.Clear();
    }

    void OnAnswer(object? sender, OnTransferOwnershipResponseEventArgs answer)
    {
        if (!answer.Success || answer.OwnerActorNr == 0)
            returned.Remove(answer.WorldObjectID);
        if (!answer.Success && answer.OwnerActorNr != 0 && held.Remove(answer.WorldObjectID))
            machine.Event = EditorEvent.ESTerrainEdit;
    }
}
