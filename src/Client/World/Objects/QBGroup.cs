using Pavuro.Client.Session;

namespace Pavuro.Client.World;

/// <summary>
/// A world object that contains others. Every object except the world's root is in a group, and the scene objects have the same hierarchy.
/// </summary>
[Kind(WorldObjectType.Group)]
public class QBGroup(WorldObjectTable data, WorldObjectMap worldObjects) : QBWorldObjectClient(data, worldObjects)
{
    const float FocusSeconds = 2;

    /// <summary>Minimum W of the rotation of a member that isn't rotated within the group.</summary>
    const float Upright = 0.9999f;

    readonly Dictionary<int, QBWorldObjectClient> children = [];
    QBGroup? followedGroup;

    /// <summary>The direct members. The list is a copy, so members can be added or removed while it is used.</summary>
    public List<QBWorldObjectClient> Children => [.. children.Values];

    /// <summary>Whether the members move by themselves. Every client computes their positions.</summary>
    public virtual bool MovesMembers => false;

    public QBWorldObjectClient? GetChild(int woID) => children.GetValueOrDefault(woID);

    /// <summary>The first direct member of the given type.</summary>
    public T? GetChild<T>() where T : QBWorldObjectClient
    {
        foreach (var child in children.Values)
            if (child is T found)
                return found;
        return null;
    }

    /// <summary>Adds a new object. The position in its record is relative to this group.</summary>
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

    /// <summary>Moves an object from its current group to this one. Its position in the world doesn't change.</summary>
    public virtual void TransferChild(int id)
    {
        var registry = QBGameControllerBase.WOCM;
        if (registry.GetWorldObjectClient(id) is not { } child)
            return;
        if (id == Id || IsDescendant(id, Id))
            throw new InvalidOperationException($"{child} can't contain itself.");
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

    /// <summary>Initializes the group and everything below it. The caller can pause after each object.</summary>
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

    /// <summary>Everything below the group has moved as well.</summary>
    public override void PositionChangedNotify()
    {
        if (QBGameControllerBase.WOCMOrNull?.IsRootGroup(this) == true)
        {
            Log.Error("root group cannot notify as this will cause massive spike");
            return;
        }
        base.PositionChangedNotify();
        NotifyMembers();
    }

    /// <summary>Members are cloned in order of their ids, so that all clients assign the same new ids.</summary>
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

    /// <summary>Selects all members. The group itself has no box.</summary>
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

    /// <summary>Lets the builder edit the objects in the group.</summary>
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

    /// <summary>Aligns the largest upright member of a builder's group, because the others were usually placed on the same grid.</summary>
    internal override Vector3 GetClosestGridPoint(float gridSize, Vector3 position, Quaternion rotation)
    {
        if (WorldObjectType != WorldObjectType.Group || children.Count == 0)
            return base.GetClosestGridPoint(gridSize, position, rotation);
        var member = children.Values.MaxBy(static wo => (MathF.Abs(wo.Rotation.W) > Upright, wo.ComputeObjectSqrRadius()))!;
        var offset = member.WorldPosition - WorldPosition;
        return member.GetClosestGridPoint(gridSize, position + offset, rotation) - offset;
    }

    public override Bounds GetLocalBounds(BoundsContext boundsContext) => ComputeBoundsForWOs(Children, boundsContext);

    /// <summary>The bounds of an object in the space of its group.</summary>
    public static Bounds ComputeLocalChildBounds(QBWorldObjectClient wo, BoundsContext boundsContext) =>
        wo.GetLocalBounds(boundsContext).Transform(
            Matrix4x4.CreateScale(wo.Scale) * Matrix4x4.CreateFromQuaternion(wo.Rotation) * Matrix4x4.CreateTranslation(wo.Position));

    /// <summary>The bounds of several objects of one group, in the group's space.</summary>
    public static Bounds ComputeBoundsForWOs(IReadOnlyList<QBWorldObjectClient> woList, BoundsContext boundsContext)
    {
        if (woList.Count == 0)
            return default;
        var bounds = ComputeLocalChildBounds(woList[0], boundsContext);
        for (int i = 1; i < woList.Count; i++)
            bounds.Encapsulate(ComputeLocalChildBounds(woList[i], boundsContext));
        return bounds;
    }

    /// <summary>Whether the leaf is below the parent, at any depth.</summary>
    public static bool IsDescendant(int parentId, int leafId)
    {
        for (int id = GroupIdOf(leafId); id != -1; id = GroupIdOf(id))
            if (id == parentId)
                return true;
        return false;
    }

    /// <summary>
    /// Searches upward from the leaf. Returns the first group with all the given flags, if there are any, or the object directly below
    /// <paramref name="currentParent"/>. Returns -1 if there is neither.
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

    /// <summary>The object directly below the parent that is or contains the child. Returns -1 if the child is elsewhere.</summary>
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

    /// <summary>A single broken object must not keep players out of the world.</summary>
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

    /// <summary>Makes this group move with its parent, except if that is the root, which never moves.</summary>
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

    /// <summary>
    /// The parent also notifies the members. If this did too, each level of nested groups would double the number of calls.
    /// </summary>
    void OnPositionChanged(object? sender, PositionChangedEventArgs moved) => base.PositionChangedNotify();

    static int GroupIdOf(int id) => QBGameControllerBase.WOCM.GetWorldObjectClient(id)?.GroupId ?? -1;
}
