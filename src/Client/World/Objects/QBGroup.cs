using Pavuro.Client.Session;

namespace Pavuro.Client.World;

/// <summary>
/// A world object that contains others. Every object but the world's root lies in one, and the scene objects hang below each other
/// in the same way.
/// </summary>
[Kind(WorldObjectType.Group)]
public class QBGroup(WorldObjectTable data, WorldObjectMap worldObjects) : QBWorldObjectClient(data, worldObjects)
{
    const float FocusSeconds = 2;

    readonly Dictionary<int, QBWorldObjectClient> children = [];
    QBGroup? followedGroup;

    /// <summary>What lies directly in it, as a list that stays when members come and go.</summary>
    public List<QBWorldObjectClient> Children => [.. children.Values];

    /// <summary>Its members go by themselves: every client computes where they are.</summary>
    public virtual bool MovesMembers => false;

    public QBWorldObjectClient? GetChild(int woID) => children.GetValueOrDefault(woID);

    /// <summary>The first of a kind that lies directly in it.</summary>
    public T? GetChild<T>() where T : QBWorldObjectClient
    {
        foreach (var child in children.Values)
            if (child is T found)
                return found;
        return null;
    }

    /// <summary>Takes in a new object. Its place, as the record names it, is meant within this group.</summary>
    public virtual void AddChild(QBWorldObjectClient child)
    {
        var (position, rotation, scale) = (child.Position, child.Rotation, child.Scale);
        child.SceneObject.SetParent(SceneObject, keepWorldPose: false);
        child.Position = position;
        child.Rotation = rotation;
        child.Scale = scale;
        if (!children.TryAdd(child.Id, child))
            Log.Info($"Group {Id}already contains child {child.Id}");
        ForgetIdsBelow();
    }

    /// <summary>Takes an object out of its present group into this one. Its place in the world stays.</summary>
    public virtual void TransferChild(int id)
    {
        var registry = QBGameControllerBase.WOCM;
        if (registry.GetWorldObjectClient(id) is not { } child)
            return;
        if (id == Id || IsDescendant(id, Id))
            throw new InvalidOperationException($"{child} can't lie within itself.");
        (registry.GetWorldObjectClient(child.GroupId) as QBGroup)?.RemoveChild(id);
        child.SceneObject.SetParent(SceneObject);
        child.GroupId = Id;
        child.Group = this;
        children[id] = child;
        ForgetIdsBelow();
        (child as QBGroup)?.Follow(this);
        (child as QBCubeModelInstance)?.ShowByItself();
    }

    public void RemoveChild(int childId)
    {
        if (!children.Remove(childId, out var child))
            return;
        ForgetIdsBelow();
        (child as QBGroup)?.Follow(null);
    }

    /// <summary>The ids of this group and of everything below it.</summary>
    public HashSet<int> GetHierarchyWorldObjectIDs() => WorldIDsRecursive();

    public override void Initialize()
    {
        foreach (var _ in InitializeOneByOne())
        {
        }
    }

    /// <summary>Initialises the group and all below it; after each object its caller may rest.</summary>
    internal IEnumerable<QBWorldObjectClient> InitializeOneByOne()
    {
        base.Initialize();
        foreach (var child in Children)
        {
            if (child.GetType() == typeof(QBGroup))
                foreach (var member in ((QBGroup)child).InitializeOneByOne())
                    yield return member;
            else
                InitializeMember(child);
            yield return child;
        }
        Follow(Group);
        RotationChanged += (_, _) => NotifyMembers();
        ScaleChanged += (_, _) => NotifyMembers();
    }

    public override void InitializeInventory()
    {
        base.InitializeInventory();
        foreach (var child in Children)
            child.InventoryInitialize();
    }

    public override void PlayModeInitialize()
    {
        base.PlayModeInitialize();
        foreach (var child in Children)
            child.PlayModeInitialize();
    }

    public override void TraverseRecursiveTail(Action<QBWorldObjectClient> callback)
    {
        callback(this);
        foreach (var child in Children)
            child.TraverseRecursiveTail(callback);
    }

    /// <summary>Everything below the group has moved along.</summary>
    public override void PositionChangedNotify()
    {
        if (QBGameControllerBase.WOCMOrNone?.IsRootGroup(this) == true)
        {
            Log.Error("root group cannot notify as this will cause massive spike");
            return;
        }
        base.PositionChangedNotify();
        NotifyMembers();
    }

    /// <summary>Members follow by their ids, so that all clients count alike.</summary>
    public override QBWorldObjectClient Clone(int ownerActorNumber, int cloneGroupId, CloneBookkeeping cloneBookkeeping,
        WorldObjectMap worldObjects, PrototypeMap prototypes)
    {
        var members = CloneBookkeeping.InCloneOrder(children.Values);
        var copy = base.Clone(ownerActorNumber, cloneGroupId, cloneBookkeeping, worldObjects, prototypes);
        foreach (var member in members)
            member.Clone(ownerActorNumber, copy.Id, cloneBookkeeping, worldObjects, prototypes);
        return copy;
    }

    public override void Select()
    {
        Selected = true;
        foreach (var child in Children)
            child.Select();
    }

    /// <summary>The group has no box of its own: its members show theirs.</summary>
    public override void Select(Color color)
    {
        Selected = true;
        foreach (var child in Children)
            child.Select(color);
    }

    public override void DeSelect()
    {
        Selected = false;
        foreach (var child in Children)
            child.DeSelect();
    }

    /// <summary>The builder goes on working with what lies in the group.</summary>
    public override bool OnEnterObject(IEditorStateMachine editor)
    {
        editor.FocusOn(this, FocusSeconds);
        Log.Info($"*** Entering group: {this}");
        editor.EnterGroup(this);
        if (editor.ParentGroup is { } parent)
            SelectionLayers.SetLayerRecursively(parent.Transform, select: true);
        editor.Event = EditorEvent.ObjectSelected;
        return true;
    }

    public override Bounds GetLocalBounds(BoundsContext boundsContext) => ComputeBoundsForWOs(Children, boundsContext);

    /// <summary>An object's box in the space of its group.</summary>
    public static Bounds ComputeLocalChildBounds(QBWorldObjectClient wo, BoundsContext boundsContext) =>
        wo.GetLocalBounds(boundsContext).Transform(
            Matrix4x4.CreateScale(wo.Scale) * Matrix4x4.CreateFromQuaternion(wo.Rotation) * Matrix4x4.CreateTranslation(wo.Position));

    /// <summary>The box around objects of one group, in the group's space.</summary>
    public static Bounds ComputeBoundsForWOs(IReadOnlyList<QBWorldObjectClient> woList, BoundsContext boundsContext)
    {
        if (woList.Count == 0)
            return default;
        var bounds = ComputeLocalChildBounds(woList[0], boundsContext);
        for (int i = 1; i < woList.Count; i++)
            bounds.Encapsulate(ComputeLocalChildBounds(woList[i], boundsContext));
        return bounds;
    }

    /// <summary>Whether one object lies somewhere below another.</summary>
    public static bool IsDescendant(int parentId, int leafId)
    {
        for (int id = GroupIdOf(leafId); id != -1; id = GroupIdOf(id))
            if (id == parentId)
                return true;
        return false;
    }

    /// <summary>
    /// From the leaf upwards: the first group that has all the flags, if any are given, or the object right below
    /// <paramref name="currentParent"/>. -1 for neither.
    /// </summary>
    public static int GetGroupAbove(int currentParent, int leaf, InteractionFlags returnParentIfHasFlags = InteractionFlags.None)
    {
        for (int group = GroupIdOf(leaf); group != -1; group = GroupIdOf(leaf))
        {
            if (returnParentIfHasFlags != InteractionFlags.None
                && QBGameControllerBase.WOCM.GetWorldObjectClient(group)?.HasInteractionFlag(returnParentIfHasFlags) == true)
                return group;
            if (group == currentParent)
                return leaf;
            leaf = group;
        }
        return -1;
    }

    /// <summary>The object right below the parent that is the child or contains it; -1 when the child lies elsewhere.</summary>
    public static int GetParentBelow(int parentId, int childId)
    {
        if (!QBGameControllerBase.WOCM.Contains(childId))
        {
            Log.Warning($"childId is not valid. Id is: {childId}");
            return -1;
        }
        return GetGroupAbove(parentId, childId);
    }

    /// <inheritdoc cref="GetParentBelow(int, int)"/>
    public static int GetParentBelow(QBWorldObjectClient parent, QBWorldObjectClient child) => GetParentBelow(parent.Id, child.Id);

    /// <summary>One thing that doesn't work must not keep the players out of the world.</summary>
    static void InitializeMember(QBWorldObjectClient member)
    {
        try
        {
            member.Initialize();
        }
        catch (Exception exception)
        {
            Log.Exception(exception, $"{member} can't be initialised");
        }
    }

    /// <summary>Moves count for this group too, unless they are the root's: that never moves.</summary>
    void Follow(QBGroup? group)
    {
        followedGroup?.PositionChanged -= OnPositionChanged;
        followedGroup = group is { GroupId: not -1 } ? group : null;
        followedGroup?.PositionChanged += OnPositionChanged;
    }

    void NotifyMembers()
    {
        foreach (var child in children.Values)
            child.PositionChangedNotify();
    }

    void OnPositionChanged(object? sender, PositionChangedEventArgs moved) => PositionChangedNotify();

    static int GroupIdOf(int id) => QBGameControllerBase.WOCM.GetWorldObjectClient(id)?.GroupId ?? -1;
}
