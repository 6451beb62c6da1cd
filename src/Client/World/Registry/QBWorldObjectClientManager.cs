using System.Diagnostics.CodeAnalysis;
using Pavuro.Client.Session;

namespace Pavuro.Client.World;

/// <summary>
/// All objects of the world, with lookup by id, kind, class, scene object or position in the tree. Across frames, store an id or a
/// <see cref="WorldObjectClientRef"/>, never the object: the server may remove it at any time.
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

    /// <summary>Raised when all objects have been reset for a new round.</summary>
    public event EventHandler? OnResetWorldDone;

    public int Count => worldObjects.Count;

    public WorldObjectMap WorldObjects => worldObjects;

    /// <summary>The group that contains everything else. Null before the world is loaded.</summary>
    public QBGroup RootGroup
    {
        get => (worldObjects.GetValueOrDefault(rootGroupId) as QBGroup)!;
        set => rootGroupId = value.Id;
    }

    /// <summary>Called with the id of each removed object.</summary>
    public event Action<int>? Removed;

    /// <summary>Raised when another builder releases an object. It is no longer shown as selected.</summary>
    public event Action<QBWorldObjectClient>? LetGo;

    /// <summary>The bounds of everything that has ever been in the world. They never shrink, and always contain the origin.</summary>
    public Bounds WorldBounds { get; private set; }

    public void UpdateWorldBounds(Bounds bounds)
    {
        var world = WorldBounds;
        world.Encapsulate(bounds);
        WorldBounds = world;
    }

    public bool Contains(int woID) => worldObjects.ContainsKey(woID);

    /// <summary>Null if the object doesn't exist (anymore).</summary>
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

    /// <summary>For callers that need the ids in every frame.</summary>
    public HashSet<int> GetIdsByType(WorldObjectType type) => worldObjectMapping.GetIds(type);

    /// <summary>The only object of a class. Derived classes don't count.</summary>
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

    /// <summary>Finds an object by the id of its scene object.</summary>
    public QBWorldObjectClient? GetWorldObjectByGoId(int goId) =>
        worldObjectMapping.GetWorldObjectId(goId) is { } id ? worldObjects.GetValueOrDefault(id) : null;

    /// <summary>The world object that a scene object belongs to, at any depth. Null if it isn't part of the world.</summary>
    public static QBWorldObjectClient? GetQBObject(Transform transform)
    {
        var registry = QBGameControllerBase.WOCMOrNull;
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

    /// <summary>The highest object, from this one up to the root, whose scene object has the given component; -1 for none.</summary>
    public int GetWoIDHighestInHierarchyWithComponent<T>(int woId) where T : class =>
        FindHighest(woId, wo => wo.SceneObject.Get<T>() is not null);

    /// <summary>The highest object, from this one up to the root, that the local player owns; -1 for none.</summary>
    public int GetWoIDWithLocalOwnerHighestInHierarchy(int woID) =>
        FindHighest(woID, static wo => wo.OwnerActorNr == QBGameControllerBase.LocalPlayer.ActorNr);

    /// <summary>The object directly below the root that is or contains this one.</summary>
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

    /// <summary>Adds the id and, for a plain group, the ids of everything in it. Other groups count as one object.</summary>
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

    /// <summary>Finds an unmodified copy of a package's object that the local player has placed in the world and can clone.</summary>
    public bool GetUnmodifiedWorldObject(PavuroPackageClient package, out int worldObjectId)
    {
        worldObjectId = -1;
        if (package.Root is not { } packageRoot)
            return false;
        foreach (var wo in worldObjects.Values)
        {
            int insertedBy = 0;
            if (wo.GroupId != rootGroupId || wo.ItemId != packageRoot.ItemId || wo.WorldObjectType != packageRoot.WorldObjectType
                || !wo.HasInteractionFlag(InteractionFlags.CanClone)
                || !wo.CompareWithPavuroPackage(packageRoot, package, ref insertedBy)
                || insertedBy != QBGameControllerBase.LocalPlayer.ProfileID || !HasSameSettings(wo, packageRoot))
                continue;
            Log.Info($"InsertedByProfileID {insertedBy}");
            worldObjectId = wo.Id;
            return true;
        }
        return false;
    }

    public WorldObjectClientRef GetWorldObjectClientRef(int id) => new(id);

    public WorldObjectClientRefT<T> GetWorldObjectClientRef<T>(int id) where T : QBWorldObjectClient => new(id);

    /// <summary>A reference that never has an object.</summary>
    public WorldObjectClientRef GetWorldObjectClientRefNullRef() => new(-1);

    /// <summary>Calls the handler once when the object is removed. Does nothing if the object doesn't exist.</summary>
    public void SubscribeWODestroyedEvent(int woID, EventHandler<WorldObjectDestroyedEventArgs> handler)
    {
        if (Contains(woID))
            woDestroyedEventSubscribers[woID] = woDestroyedEventSubscribers.GetValueOrDefault(woID) + handler;
    }

    public void UnsubscribeWODestroyedEvent(int woID, EventHandler<WorldObjectDestroyedEventArgs> handler) =>
        Unsubscribe(woDestroyedEventSubscribers, woID, handler);

    /// <summary>Calls the handler for each new object of exactly this class.</summary>
    public void SubscribeWOCreatedEvent(Type type, EventHandler<WorldObjectCreatedEventArgs> handler) =>
        woCreatedEventSubscribers[type] = woCreatedEventSubscribers.GetValueOrDefault(type) + handler;

    public void UnsubscribeWOCreatedEvent(Type type, EventHandler<WorldObjectCreatedEventArgs> handler) =>
        Unsubscribe(woCreatedEventSubscribers, type, handler);

    /// <summary>
    /// Requests that the server removes an object with everything below it. It stays registered until the response arrives.
    /// </summary>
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

    /// <summary>Requests a copy of an object with everything below it.</summary>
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
            Log.Exception(exception, $"A handler for the removal of world object {id} failed");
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

    /// <summary>Compares the settings of two objects and of all their parts, and the positions of the parts.</summary>
    static bool HasSameSettings(QBWorldObjectClient wo, QBWorldObjectClient other)
    {
        const float SamePosition = 0.01f;
        var (parts, otherParts) = (Blueprints.Children(wo.Data) ?? [], Blueprints.Children(other.Data) ?? []);
        return WorldListing.Of(WithoutIds(wo.Data)) == WorldListing.Of(WithoutIds(other.Data)) && parts.Keys.All(name =>
            FindPart(wo, parts, name) is { } part && FindPart(other, otherParts, name) is { } otherPart
            && (part.Group!.MovesMembers || Vector3.Distance(part.Position, otherPart.Position) < SamePosition)
            && HasSameSettings(part, otherPart));

        static QBWorldObjectClient? FindPart(QBWorldObjectClient whole, DataDictionary parts, string name) =>
            parts.GetValueOrDefault(name) is int id ? (whole as QBGroup)?.GetChild(id) : null;

        static DataDictionary WithoutIds(DataDictionary? data)
        {
            var settings = HashtableFunctions.DeepCopyHashTable(data ?? []);
            settings.Remove(QBPrototype.IdKey);
            Blueprints.Children(settings)?.Clear();
            return settings;
        }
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

/// <summary>The response to the local player's request to copy objects. The copy already exists.</summary>
public sealed class CloneWorldObjectTreeResponseEventArgs(int rootId, bool success) : EventArgs
{
    public int RootId { get; } = rootId;

    public bool Success { get; } = success;
}

/// <summary>The response to the local player's request to lock or unlock an object.</summary>
public sealed class OnHierarchyLockedEventArgs(int worldObjectID, bool success) : EventArgs
{
    public int WorldObjectID { get; } = worldObjectID;

    public bool Success { get; } = success;
}

/// <summary>The response to the local player's request to take or release the ownership of an object.</summary>
public sealed class OnTransferOwnershipResponseEventArgs(int worldObjectID, int ownerActorNr, bool success) : EventArgs
{
    public int WorldObjectID { get; } = worldObjectID;

    public int OwnerActorNr { get; } = ownerActorNr;

    public bool Success { get; } = success;
}

/// <summary>The response to the local player's request to move objects to another group.</summary>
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

/// <summary>Raised when objects from the server have been built.</summary>
public sealed class InitializedGameQueryDataEventArgs(QBWorldObjectClient? rootWO, int instigatorActorNumber) : EventArgs
{
    /// <summary>The object that contains all others; null if there are none.</summary>
    public QBWorldObjectClient? RootWO { get; } = rootWO;

    /// <summary>The player who requested them.</summary>
    public int InstigatorActorNumber { get; } = instigatorActorNumber;
}
