using Pavuro.Client.Session;
using Pavuro.Client.UI;
using Pavuro.Client.World;

namespace Pavuro.Client.Editor;

/// <summary>
/// Groups the selected objects. Meanwhile the editor is locked. First the objects are locked, then the server creates a group at their
/// center, then they move into it.
/// </summary>
public sealed class ESWaitForGroup : ESStateBase
{
    const int NoticeSeconds = 4;

    readonly HashSet<int> members = [], unlocked = [];
    int group;
    bool isDone, hasFailed;

    /// <summary>When the last response arrived.</summary>
    double lastResponse;

    static QBNetworkGame.OperationRequests Requests => QBGameControllerBase.OperationRequests;

    protected override void Enter(EditorStateMachine machine)
    {
        members.Clear();
        if (machine.Selection.SelectedIDs.Count < 2)
        {
            machine.PopState();
            return;
        }
        machine.LockState = true;
        members.UnionWith(machine.Selection.SelectedIDs);
        unlocked.Clear();
        unlocked.UnionWith(members);
        (group, isDone, hasFailed, lastResponse) = (-1, false, false, Time.Real);
        Registry.OnHierarchyLockedResponse += OnLocked;
        Registry.OnTransferWosResponse += OnTransferred;
        QBGameControllerBase.Game.World.InitializedGameQueryData += OnCreated;
        foreach (int id in members)
            Requests.LockHierarchy(id, true);
    }

    protected override void Execute(EditorStateMachine machine)
    {
        // Responses about objects that another builder has deleted are ignored.
        Check(isDone || Time.Real - lastResponse <= EditorWorldObjectCreation.ResponseTimeout && unlocked.All(Registry.Contains));
        if (!isDone && !hasFailed)
            return;
        Registry.OnHierarchyLockedResponse -= OnLocked;
        Registry.OnTransferWosResponse -= OnTransferred;
        QBGameControllerBase.Game.World.InitializedGameQueryData -= OnCreated;
        foreach (int id in members)
            Requests.LockHierarchy(id, false);
        // Without a response, the objects may already be in the group.
        if (isDone && hasFailed)
            Registry.UnregisterWorldObject(group);
        else if (group != -1)
            Requests.TransferOwnership(group, 0);
        // The builder may drag them before the server responds, and then has to request them again.
        foreach (int id in (int[])[.. members, group])
            if (Registry.GetWorldObjectClient(id)?.OwnerActorNr == QBGameControllerBase.LocalPlayer.ActorNr)
                Registry.SetOwnerInHierarchy(id, 0);
        if (!hasFailed)
        {
            machine.SelectWO(group, addToSelection: false, showVisuals: true);
            machine.Data[ESSelection.ShowHandles] = true;
        }
        machine.LockState = false;
        machine.PopState();
    }

    void OnLocked(object? sender, OnHierarchyLockedEventArgs answer)
    {
        lastResponse = Time.Real;
        Check(answer.Success || !members.Contains(answer.WorldObjectID));
        if (!unlocked.Remove(answer.WorldObjectID) || unlocked.Count > 0 || hasFailed)
            return;
        var middle = members.Select(Registry.GetWorldObjectClient).OfType<QBWorldObjectClient>().Select(wo => wo.Transform)
            .GetVisibleCenter();
        int parent = Registry.GetWorldObjectClient(members.First())?.GroupId ?? Registry.RootGroup.Id;
        Requests.RequestBuiltInItem(BuiltInItem.Group, parent, new(), middle, Quaternion.Identity, Vector3.One, localOwner: true,
            transferOwnershipToServerOnLeave: true, answer => Check(answer.IsDone));
    }

    void OnCreated(object? sender, InitializedGameQueryDataEventArgs created)
    {
        // An item that was requested and canceled before can still arrive. It has no owner.
        if (group != -1 || created.InstigatorActorNumber != QBGameControllerBase.LocalPlayer.ActorNr
            || created.RootWO is not QBGroup { OwnerActorNr: not 0 } root)
            return;
        group = root.Id;
        lastResponse = Time.Real;
        Requests.TransferWorldObjectsToGroup(group, [.. members]);
    }

    void OnTransferred(object? sender, OnTransferWosResponseEventArgs answer)
    {
        isDone = true;
        Check(answer.Success);
    }

    void Check(bool succeeds)
    {
        if (succeeds || hasFailed)
            return;
        hasFailed = true;
        // Immediately, because the server's reason can follow, and replaces this.
        NotificationController.Answer(TM._("These can't be grouped."), null, NoticeSeconds);
    }
}
