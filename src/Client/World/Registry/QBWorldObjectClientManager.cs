using System.Diagnostics.CodeAnalysis;
using Pavuro.Client.Session;

namespace Pavuro.Client.World;

/// <summary>
/// All objects of the world, found by id, kind, class, scene object or place in the tree. Keep an id or a
/// <see cref="WorldObjectClientRef"/> across frames, never the object: the server may remove it at any time.
/// </summary>
public abstract partial class QBWorldObjectClientManager : IWorldObjectManager
{
    protected readonly Dictionary<int, QBWorldObjectClient> worldObjects = [];
    private protected readonly WorldObjectMapping worldObjectMapping = new();
    protected int rootGroupId = -1;

    readonly Dictionary<int, EventHandler<WorldObjectDestroyedEventArgs>> woDestroyedEventSubscribers = [];
    readonly Dictionary<Type, EventHandler<WorldObjectCreatedEventArgs>> woCreatedEventSubscribers = [];

    public event EventHandler<OnTransferOwnershipResponseEventArgs>? OnWorldObjectTransferOwnershipResponse;

    public event EventHandler<OnHierarchyLockedEventArgs>? OnHierarchyLockedResponse;

    public event EventHandler<OnTransferWosResponseEventArgs>? OnTransferWosResponse;

    public event EventHandler<CloneWorldObjectTreeResponseEventArgs>? CloneWorldObjectTreeResponse;

    /// <summary>Everything stands as at the start of the round.</summary>
    public event EventHandler? OnResetWorldDone;

    public int Count => worldObjects.Count;

    public WorldObjectMap WorldObjects => worldObjects;

    /// <summary>The group that contains everything else. Null before there is a world.</summary>
    public QBGroup RootGroup
    {
        get => (worldObjects.GetValueOrDefault(rootGroupId) as QBGroup)!;
        set => rootGroupId = value.Id;
    }

    /// <summary>Told with the id of each object that goes.</summary>
    public event Action<int>? Removed;

    /// <summary>Another builder has let go of an object. It shows no longer that it is selected, not even where it is.</summary>
    public event Action<QBWorldObjectClient>? LetGo;

    /// <summary>The box around all that the world has ever had. It never shrinks, and the origin lies in it.</summary>
    public Bounds WorldBounds { get; private set; }

    public void UpdateWorldBounds(Bounds bounds)
    {
        var world = WorldBounds;
        world.Encapsulate(bounds);
        WorldBounds = world;
    }

    public bool Contains(int woID) => worldObjects.ContainsKey(woID);

    /// <summary>Null when the world has no such object (any more).</summary>
    public QBWorldObjectClient? GetWorldObjectClient(int id) => worldObjects.TryGetValue(id, out var wo) ? wo : null;

    /// <inheritdoc cref="GetWorldObjectClient(int)"/>
    public T? GetWorldObjectClient<T>(int id) where T : QBWorldObjectClient => (T?)worldObjects.GetValueOrDefault(id);

    public QBWorldObject GetWorldObject(int id) => worldObjects[id];

    public bool TryGetWorldObject(int id, [MaybeNullWhen(false)] out QBWorldObject worldObject)
    {
        bool found = worldObjects.TryGetValue(id, out var wo);
        worldObject = wo;
        return found;
    }

    public bool IsRootGroup(QBGroup group) => ReferenceEquals(RootGroup, group);

    public bool IsType(int woID, WorldObjectType worldObjectType)
    {
        if (worldObjects.TryGetValue(woID, out var wo))
            return wo.WorldObjectType == worldObjectType;
        Log.Warning("Failed to get worldObject");
        return false;
    }

    public List<QBWorldObjectClient> GetWorldObjectsByType(WorldObjectType type)
    {
        var found = new List<QBWorldObjectClient>();
        foreach (int id in worldObjectMapping.GetIds(type))
            found.Add(worldObjects[id]);
        return found;
    }

    /// <summary>For who asks in every frame.</summary>
    public HashSet<int> GetIdsByType(WorldObjectType type) => worldObjectMapping.GetIds(type);

    /// <summary>The one object of a class of which a world has one at most. Asks for the very class, not for one it derives from.</summary>
    public T? GetSingletonWorldObject<T>() where T : QBWorldObjectClient
    {
        if (worldObjectMapping.GetType(typeof(T)) is not { } type)
            return null;
        var found = worldObjectMapping.GetIds(type);
        if (found.Count == 1)
            foreach (int id in found)
                return (T)worldObjects[id];
        Log.Error($"WorldObjectType {type} is not a singleton object. Count is {found.Count}: ");
        return null;
    }

    /// <inheritdoc cref="GetSingletonWorldObject{T}"/>
    public WorldObjectClientRefT<T>? GetSingletonWorldObjectRef<T>() where T : QBWorldObjectClient =>
        GetSingletonWorldObject<T>() is { } found ? new(found.Id) : null;

    /// <summary>By the id of its scene object.</summary>
    public QBWorldObjectClient? GetWorldObjectByGoId(int goId) =>
        worldObjectMapping.GetWorldObjectId(goId) is { } id ? worldObjects.GetValueOrDefault(id) : null;

    /// <summary>
    /// The world object to which a scene object belongs, be it as a part deep inside. Null for what is no part of the world.
    /// </summary>
    public static QBWorldObjectClient? GetQBObject(Transform transform)
    {
        var registry = QBGameControllerBase.WOCMOrNone;
        for (var place = transform; place is not null && registry is not null; place = place.Parent)
            if (registry.GetWorldObjectByGoId(place.Object.Id) is { } wo)
                return wo;
        return null;
    }

    /// <summary>The first enabled component on the scene object or above it.</summary>
    public static T? GetEnabledEngineComponentHighestInHierarchy<T>(SceneObject sceneObject) where T : Component
    {
        for (var place = sceneObject; place != null; place = place.Parent)
            if (place.Get<T>() is { Enabled: true } component)
                return component;
        return null;
    }

    /// <summary>The highest object on the way from this one to the top whose scene object has a component; -1 for none.</summary>
    public int GetWoIDHighestInHierarchyWithComponent<T>(int woId) where T : class =>
        FindHighest(woId, wo => wo.SceneObject.Get<T>() is not null);

    /// <summary>The highest object on the way from this one to the top that this player owns; -1 for none.</summary>
    public int GetWoIDWithLocalOwnerHighestInHierarchy(int woID) =>
        FindHighest(woID, static wo => wo.OwnerActorNr == QBGameControllerBase.LocalPlayer.ActorNr);

    /// <summary>The object right below the root that is this one or contains it.</summary>
    public QBWorldObjectClient? GetWorldObjectClientRoot(int id)
    {
        for (var wo = GetWorldObjectClient(id); wo is not null; wo = GetWorldObjectClient(wo.GroupId))
        {
            if (wo.GroupId == rootGroupId)
                return wo;
            if (wo.GroupId == -1)
                Log.Error("Group id is -1. This is the world root");
        }
        return null;
    }

    /// <summary>
    /// Adds the id, and for a plain group those of everything in it. What is a group of another kind counts as one thing.
    /// </summary>
    public void GetAllWoIds(int id, HashSet<int> ids)
    {
        ids.Add(id);
        if (GetWorldObjectClient(id) is QBGroup group && group.GetType() == typeof(QBGroup))
            foreach (var child in group.Children)
                GetAllWoIds(child.Id, ids);
    }

    public QBWorldObjectClient? GetWorldObjectClientWhere(Func<QBWorldObjectClient, bool> predicate) =>
        worldObjects.Values.FirstOrDefault(predicate);

    public IEnumerable<QBWorldObjectClient> GetWorldObjectClientsWhere(Func<QBWorldObjectClient, bool> predicate) =>
        worldObjects.Values.Where(predicate);

    /// <summary>Finds an untouched copy of a package's object that this player has placed in the world.</summary>
    public bool GetUnmodifiedWorldObject(PavuroPackageClient package, out int worldObjectId)
    {
        worldObjectId = -1;
        if (package.Root is not { } packageRoot)
            return false;
        foreach (var wo in worldObjects.Values)
        {
            int insertedBy = 0;
            if (wo.GroupId != rootGroupId || wo.ItemId != packageRoot.ItemId || wo.WorldObjectType != packageRoot.WorldObjectType
                || !wo.CompareWithPavuroPackage(packageRoot, package, ref insertedBy)
                || insertedBy != QBGameControllerBase.LocalPlayer.ProfileID)
                continue;
            Log.Info($"InsertedByProfileID {insertedBy}");
            worldObjectId = wo.Id;
            return true;
        }
        return false;
    }

    public WorldObjectClientRef GetWorldObjectClientRef(int id) => new(id);

    public WorldObjectClientRefT<T> GetWorldObjectClientRef<T>(int id) where T : QBWorldObjectClient => new(id);

    /// <summary>Stands for no object, ever.</summary>
    public WorldObjectClientRef GetWorldObjectClientRefNullRef() => new(-1);

    /// <summary>Asks for one call when the object goes. Nothing happens for an object that isn't there.</summary>
    public void SubscribeWODestroyedEvent(int woID, EventHandler<WorldObjectDestroyedEventArgs> handler)
    {
        if (Contains(woID))
            woDestroyedEventSubscribers[woID] = woDestroyedEventSubscribers.GetValueOrDefault(woID) + handler;
    }

    public void UnsubscribeWODestroyedEvent(int woID, EventHandler<WorldObjectDestroyedEventArgs> handler) =>
        Unsubscribe(woDestroyedEventSubscribers, woID, handler);

    /// <summary>Asks for a call with each new object of this very class.</summary>
    public void SubscribeWOCreatedEvent(Type type, EventHandler<WorldObjectCreatedEventArgs> handler) =>
        woCreatedEventSubscribers[type] = woCreatedEventSubscribers.GetValueOrDefault(type) + handler;

    public void UnsubscribeWOCreatedEvent(Type type, EventHandler<WorldObjectCreatedEventArgs> handler) =>
        Unsubscribe(woCreatedEventSubscribers, type, handler);

    /// <summary>Asks the server to remove an object with everything below it. It stays registered until the answer comes.</summary>
    public bool UnregisterWorldObject(int worldObjectId)
    {
        if (!Contains(worldObjectId))
        {
            Log.Warning("trying to unregister none existing worldobject");
            return false;
        }
        QBGameControllerBase.OperationRequests.UnregisterWorldObject(worldObjectId);
        return true;
    }

    /// <summary>Asks the server for a copy of an object with everything below it.</summary>
    public void CloneWorldObjectTree(QBWorldObjectClient root, bool localOwner, bool setAsPreviewItem, bool cloneToRootGroup) =>
        QBGameControllerBase.OperationRequests.CloneWorldObjectTree(root.Id, localOwner, setAsPreviewItem, cloneToRootGroup);

    protected void NotifyCreated(QBWorldObjectClient wo) =>
        woCreatedEventSubscribers.GetValueOrDefault(wo.GetType())?.Invoke(this, new(wo));

    protected void NotifyDestroyed(int id)
    {
        if (!woDestroyedEventSubscribers.Remove(id, out var subscribers))
            return;
        try
        {
            subscribers(this, new(id));
        }
        catch (Exception exception)
        {
            Log.Exception(exception, "Somebody can't bear that an object goes");
        }
    }

    protected void Raise(OnTransferOwnershipResponseEventArgs answer) => OnWorldObjectTransferOwnershipResponse?.Invoke(this, answer);

    protected void Raise(OnHierarchyLockedEventArgs answer) => OnHierarchyLockedResponse?.Invoke(this, answer);

    protected void Raise(OnTransferWosResponseEventArgs answer) => OnTransferWosResponse?.Invoke(this, answer);

    protected void Raise(CloneWorldObjectTreeResponseEventArgs answer) => CloneWorldObjectTreeResponse?.Invoke(this, answer);

    protected void RaiseRemoved(int id) => Removed?.Invoke(id);

    protected void RaiseLetGo(QBWorldObjectClient wo) => LetGo?.Invoke(wo);

    protected void RaiseResetWorldDone() => OnResetWorldDone?.Invoke(this, EventArgs.Empty);

    int FindHighest(int woId, Func<QBWorldObjectClient, bool> predicate)
    {
        int highest = -1;
        for (var wo = GetWorldObjectClient(woId); wo is not null; wo = GetWorldObjectClient(wo.GroupId))
            if (predicate(wo))
                highest = wo.Id;
        return highest;
    }

    static void Unsubscribe<TKey, TArgs>(Dictionary<TKey, EventHandler<TArgs>> subscribers, TKey key, EventHandler<TArgs> handler)
        where TKey : notnull
    {
        if (!subscribers.TryGetValue(key, out var handlers))
            return;
        if (handlers - handler is { } rest)
            subscribers[key] = rest;
        else
            subscribers.Remove(key);
    }
}

/// <summary>The answer to this player's wish to copy objects. The copy stands already.</summary>
public sealed class CloneWorldObjectTreeResponseEventArgs(int rootId, bool success) : EventArgs
{
    public int RootId { get; } = rootId;

    public bool Success { get; } = success;
}

/// <summary>The answer to this player's wish to hold an object, or to let go of it.</summary>
public sealed class OnHierarchyLockedEventArgs(int worldObjectID, bool success) : EventArgs
{
    public int WorldObjectID { get; } = worldObjectID;

    public bool Success { get; } = success;
}

/// <summary>The answer to this player's wish to own an object, or to give it up.</summary>
public sealed class OnTransferOwnershipResponseEventArgs(int worldObjectID, int ownerActorNr, bool success) : EventArgs
{
    public int WorldObjectID { get; } = worldObjectID;

    public int OwnerActorNr { get; } = ownerActorNr;

    public bool Success { get; } = success;
}

/// <summary>The answer to this player's wish to move objects into another group.</summary>
public sealed class OnTransferWosResponseEventArgs(bool success) : EventArgs
{
    public bool Success { get; } = success;
}

public sealed class WorldObjectCreatedEventArgs(QBWorldObjectClient worldObject) : EventArgs
{
    public QBWorldObjectClient WorldObject { get; } = worldObject;
}

public sealed class WorldObjectDestroyedEventArgs(int wordObjectID) : EventArgs
{
    public int WordObjectID { get; } = wordObjectID;
}

/// <summary>Objects that the server sent have been built.</summary>
public sealed class InitializedGameQueryDataEventArgs(QBWorldObjectClient? rootWO, int instigatorActorNumber) : EventArgs
{
    /// <summary>Leads to all others; null when nothing came.</summary>
    public QBWorldObjectClient? RootWO { get; } = rootWO;

    /// <summary>Who asked for them.</summary>
    public int InstigatorActorNumber { get; } = instigatorActorNumber;
}
