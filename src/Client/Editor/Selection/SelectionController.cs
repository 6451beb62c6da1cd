using Pavuro.Client.Session;
using Pavuro.Client.UI;
using Pavuro.Client.World;
using Pavuro.Cubes;

namespace Pavuro.Client.Editor;

/// <summary>The builder's selection, and the groups that they have entered. Clicks select objects in the innermost group.</summary>
public sealed class SelectionController
{
    const int NoticeSeconds = 3;

    readonly HashSet<int> selectedIDs = [];

    /// <summary>Starts with the world's root group.</summary>
    readonly Stack<int> parentGroups = [];

    /// <summary>The groups that were entered since the last return to the root. Their objects may be on the selection layers.</summary>
    readonly HashSet<int> entered = [];

    public SelectionController()
    {
        parentGroups.Push(Registry.RootGroup.Id);
        Registry.Removed += OnRemoved;
    }

    /// <summary>Raised with the id of a removed object that was selected, or of a group that was entered.</summary>
    public event Action<int>? SelectedWorldObjectDeleted;

    public IReadOnlySet<int> SelectedIDs => selectedIDs;

    public IEnumerable<QBWorldObjectClient> SelectedWOs => selectedIDs.Select(Registry.GetWorldObjectClient).OfType<QBWorldObjectClient>();

    /// <summary>Null if nothing or several objects are selected.</summary>
    public QBWorldObjectClient? SingleSelectedWO => selectedIDs.Count == 1 ? SelectedWOs.FirstOrDefault() : null;

    public int ParentGroupID => parentGroups.Peek();

    public bool ParentGroupIsRoot => parentGroups.Count == 1;

    /// <summary>Null for the world itself.</summary>
    public QBGroup? ParentGroup => ParentGroupIsRoot ? null : Registry.GetWorldObjectClient(ParentGroupID) as QBGroup;

    static QBWorldObjectClientManagerNetwork Registry => QBGameControllerBase.WOCM;

    static Color OwnSelection => TemplatePool.Instance.SelectBoxMaterial.Color;

    /// <summary>Call this at the end of the session.</summary>
    public void Destroy() => QBGameControllerBase.WOCMOrNull?.Removed -= OnRemoved;

    public bool IsSelected(int id) => selectedIDs.Contains(id) || selectedIDs.Any(selected => IsChildOf(id, selected));

    /// <summary>At any depth.</summary>
    public static bool IsChildOf(int childId, int parentId) => QBGroup.IsDescendant(parentId, childId);

    /// <summary>Returns null if another player owns the object, or if it is outside the current group.</summary>
    /// <param name="showVisuals">Whether to show a box around it.</param>
    public QBWorldObjectClient? SelectWO(int id, bool addToSelection, bool showVisuals)
    {
        if (!addToSelection)
            DeSelectAllExcept(id);
        if (Registry.GetWorldObjectClient(id) is not { } wo)
            return null;
        if (wo.OwnerActorNr != 0 && wo.OwnerActorNr != QBGameControllerBase.LocalPlayer.ActorNr)
        {
            Log.Warning($"Trying to select WO {id} that is owned by another acotr");
            string holder = QBGameControllerBase.Game.QBPlayerContainer.TryGetValue(wo.OwnerActorNr, out var player)
                ? player.Name : TM._("Somebody");
            NotificationController.PushNoticationInstruction(TM.GetTextWithValues("{0} is using this right now.", Text.Escape(holder)),
                (NotificationLifetime)NoticeSeconds);
            return null;
        }
        if (!QBGroup.IsDescendant(ParentGroupID, id) && !wo.HasInteractionFlag(InteractionFlags.DirectlySelectable))
        {
            Log.Warning($"Trying to select WO {id} outside the parent group {ParentGroupID}");
            return null;
        }
        if (ParentGroupID != wo.GroupId)
            EnterGroupsAbove(wo);
        selectedIDs.Add(id);
        CullingApiWrapper.SetWorkplace(wo.Transform);
        if (showVisuals)
            wo.Select(OwnSelection);
        else
            wo.Select();
        return wo;
    }

    /// <summary>
    /// Selects what a click would select: the object itself if its group was entered, else the outermost group around it in the current
    /// group.
    /// </summary>
    public QBWorldObjectClient? Select(in VoxelHit hit, bool addToSelection, bool showVisuals) =>
        FindSelectable(hit) is { } id ? SelectWO(id, addToSelection, showVisuals) : null;

    /// <summary>Selects what a click at the pointer would select.</summary>
    public QBWorldObjectClient? Select(bool addToSelection, bool showVisuals, int layerMask = EditModeObjectPicker.DefaultMask) =>
        EditModeObjectPicker.Pick(out var hit, layerMask: layerMask) ? Select(hit, addToSelection, showVisuals) : null;

    /// <summary>Leaves the current group and selects it. Returns false in the root group.</summary>
    public bool SelectParent(bool showVisuals)
    {
        DeSelectAll();
        if (ParentGroupIsRoot)
            return false;
        int group = ParentGroupID;
        ExitGroup();
        return SelectWO(group, addToSelection: false, showVisuals) is not null;
    }

    /// <summary>The id of the object that a click would select; null for none.</summary>
    public int? FindSelectable(in VoxelHit hit)
    {
        if (!hit.InteractionFlags.HasFlag(InteractionFlags.Selectable) || Registry.GetWorldObjectClient(hit.WoId) is not { } wo)
            return null;
        if (!hit.InteractionFlags.HasFlag(InteractionFlags.SelectionRequiresEditGroup)
            && (hit.InteractionFlags.HasFlag(InteractionFlags.DirectlySelectable) || parentGroups.Contains(wo.GroupId)))
            return wo.Id;
        int group = QBGroup.GetGroupAbove(ParentGroupID, wo.Id, InteractionFlags.DirectlySelectable);
        return group == -1 ? null : group;
    }

    /// <summary>Whether a click on the object would select it or its group. Players' avatars, for example, can't be selected.</summary>
    public bool CanBeSelected(QBWorldObjectClient wo) =>
        FindSelectable(new VoxelHit { WoId = wo.Id, InteractionFlags = wo.InteractionFlags }) is { } id
            && Registry.GetWorldObjectClient(id)?.HasInteractionFlag(InteractionFlags.Selectable) == true;

    /// <summary>Restores the selection boxes in and around an object after another player has removed them.</summary>
    public void ShowAgain(QBWorldObjectClient wo)
    {
        if (IsSelected(wo.Id))
            wo.Select(OwnSelection);
        else
            foreach (var member in SelectedWOs.Where(selected => IsChildOf(selected.Id, wo.Id)))
                member.Select(OwnSelection);
    }

    public void DeSelectAll()
    {
        int[] before = [.. selectedIDs];
        selectedIDs.Clear();
        foreach (int id in before)
            Registry.GetWorldObjectClient(id)?.DeSelect();
    }

    public void DeSelectAllExcept(int kept)
    {
        foreach (int id in selectedIDs.Where(id => id != kept).ToArray())
        {
            selectedIDs.Remove(id);
            Registry.GetWorldObjectClient(id)?.DeSelect();
        }
    }

    public void DeSelectWorldObject(QBWorldObjectClient wo)
    {
        if (selectedIDs.Remove(wo.Id))
            wo.DeSelect();
    }

    public void EnterGroup(QBGroup group)
    {
        DeSelectAll();
        EnterGroupsAbove(group);
        parentGroups.Push(group.Id);
        entered.Add(group.Id);
    }

    /// <summary>Leaves the innermost group, which then looks like the rest of the world again.</summary>
    public void ExitGroup()
    {
        DeSelectAll();
        if (ParentGroupIsRoot)
        {
            Log.Warning("Trying to exit root group!");
            return;
        }
        if (ParentGroup is { } group)
            SelectionLayers.SetLayerRecursively(group.Transform, select: false);
        parentGroups.Pop();
    }

    public void ExitGroupToRoot()
    {
        DeSelectAll();
        while (!ParentGroupIsRoot)
            parentGroups.Pop();
        foreach (var group in entered.Select(Registry.GetWorldObjectClient).OfType<QBWorldObjectClient>())
            SelectionLayers.SetLayerRecursively(group.Transform, select: false);
        entered.Clear();
    }

    void EnterGroupsAbove(QBWorldObjectClient wo)
    {
        while (!ParentGroupIsRoot)
            parentGroups.Pop();
        var above = new Stack<int>();
        for (var group = Registry.GetWorldObjectClient(wo.GroupId); group is not null
            && group.Id != ParentGroupID; group = Registry.GetWorldObjectClient(group.GroupId))
            if (!group.HasInteractionFlag(InteractionFlags.DontPushGroupToSelectionStack))
                above.Push(group.Id);
        foreach (int id in above)
            parentGroups.Push(id);
    }

    void OnRemoved(int id)
    {
        bool concerns = selectedIDs.Remove(id);
        if (parentGroups.Contains(id) && id != Registry.RootGroup?.Id)
        {
            concerns = true;
            while (parentGroups.Pop() != id)
            {
            }
        }
        if (concerns)
            SelectedWorldObjectDeleted?.Invoke(id);
    }
}
