using System.Collections;
using Pavuro.Client.Session;
using Pavuro.Cubes;

namespace Pavuro.Client.World;

/// <summary>The session's world: its objects, cube models and links.</summary>
[OnlyInSessions("game.Find<WorldNetwork>()")]
public sealed class WorldNetwork
{
    readonly Links links = new();
    readonly ObjectLinks objectLinks = new();

    public WorldNetwork() => WorldInventory = new(new SessionCubeWorld(WorldObjectClientManager));

    /// <summary>Raised when objects from the server have been built. Handlers are called in the order in which they subscribed.</summary>
    public event EventHandler<InitializedGameQueryDataEventArgs>? InitializedGameQueryData;

    /// <summary>Raised when the server has restored the terrain. Players may be inside it now.</summary>
    public event Action? TerrainRestored;

    public QBWorldObjectClientManagerNetwork WorldObjectClientManager { get; } = new();

    public QBWorldInventory WorldInventory { get; }

    /// <summary>Null until the world is loaded.</summary>
    public RuntimeEventManagerNetwork? RuntimeEventManager { get; private set; }

    /// <summary>Builds the whole world, over several frames if it is large.</summary>
    public void CreateGameWorldFromQueryData(BytePacker data, int instigatorActorNumber)
    {
        if (Camera.Main is { } camera)
            CullingApiWrapper.Init(CullingApiWrapper.InitialSphereCount, camera, CullingApiWrapper.BaseDistance);
        PavuroDataHandler.GetPavuroDataAsync(data, HandleDeserializedWorldData, readRuntimeData: true,
            rootId => RoutineHost.Start(Finish(rootId, data, instigatorActorNumber)), OnGameDataDamaged);
    }

    /// <summary>Adds objects that a player has placed in the world.</summary>
    public void AddGameQueryDataToGameWorld(BytePacker data, int instigatorActorNumber) =>
        InitializeQueryData(PavuroDataHandler.GetPavuroData(data, HandleDeserializedWorldData, readRuntimeData: true),
            instigatorActorNumber);

    /// <summary>
    /// Copies a tree at the same moment as all other clients, because the server only sends the first of the new ids. Returns the copy of
    /// the root.
    /// </summary>
    public QBWorldObjectClient OnCloneWorldObjectTreeEvent(int ownerActorNumber, int previewOwnerProfileId,
        bool cloneToRootGroup, int rootId,
        int firstCloneId, int firstCloneLinkId, int firstCloneObjectLinkId)
    {
        var original = WorldObjectClientManager.GetWorldObjectClient(rootId)
            ?? throw new InvalidOperationException($"Can't copy world object {rootId}: it doesn't exist.");
        // If another player is moving it, the copy must be at its actual position, not at the interpolated one.
        original.TraverseRecursiveTail(static wo => QBNetworkListener.Of(wo)?.SetOwnerTransformToMostResentPackage());
        var bookkeeping = new CloneBookkeeping(firstCloneId, firstCloneLinkId, firstCloneObjectLinkId);
        var copy = original.Clone(ownerActorNumber, original.GroupId, bookkeeping, WorldObjectClientManager.WorldObjects,
            WorldInventory.RuntimePrototypes);
        // The local builder already sees these parts elsewhere.
        foreach (var (id, copiedId) in bookkeeping.WorldObjectIdsMaps)
            if (Find(id)?.PendingMove is { } move && Find(copiedId) is { } part)
                (part.Position, part.Rotation) = move.Confirmed;
        if (previewOwnerProfileId != 0)
            copy.PreviewOwnerProfileId = previewOwnerProfileId;
        if (cloneToRootGroup)
            WorldObjectClientManager.RootGroup.TransferChild(copy.Id);
        foreach (var link in bookkeeping.CopyLinks(links.All))
            AddLink(link);
        foreach (var link in bookkeeping.CopyObjectLinks(objectLinks.All))
            AddObjectLink(link);
        copy.Initialize();
        return copy;
    }

    /// <summary>Removes an object with everything below it. Returns false if it doesn't exist.</summary>
    public bool OnUnregisterWorldObject(int id)
    {
        if (!WorldObjectClientManager.Contains(id))
            return false;
        WorldObjectClientManager.DestroyWO(id);
        return true;
    }

    public void OnTerrainReset()
    {
        RuntimeEventManager?.ResetTerrain();
        TerrainRestored?.Invoke();
    }

    public void AddLink(Link link) => links.AddLink(link, Find(link.OutputWOID), Find(link.InputWOID));

    /// <summary>Returns the removed link, or null if there is none with this id.</summary>
    public Link? RemoveLink(int linkId)
    {
        if (!links.Contains(linkId))
        {
            Log.Error("RemoveLink event, but link not registered!");
            return null;
        }
        var link = links.GetLink(linkId)!;
        links.RemoveLink(linkId, Find(link.OutputWOID), Find(link.InputWOID));
        return link;
    }

    public IReadOnlyDictionary<int, Link> Links => links.All;

    public IReadOnlyDictionary<int, ObjectLink> ObjectLinks => objectLinks.All;

    public bool LinksContains(int linkId) => links.Contains(linkId);

    public void AddObjectLink(ObjectLink link) => objectLinks.AddObjectLink(link, Find(link.ObjectConnectorWOID), Find(link.ObjectWOID));

    public void RemoveObjectLink(int objectLinkId)
    {
        if (!objectLinks.Contains(objectLinkId))
        {
            Log.Error("RemoveLink event, but link not registered!");
            return;
        }
        var link = objectLinks.GetObjectLink(objectLinkId)!;
        objectLinks.RemoveObjectLink(objectLinkId, Find(link.ObjectConnectorWOID), Find(link.ObjectWOID));
    }

    public bool ObjectLinksContains(int objectLinkId) => objectLinks.Contains(objectLinkId);

    QBWorldObjectClient? Find(int id) => WorldObjectClientManager.GetWorldObjectClient(id);

    IEnumerable<object?>? HandleDeserializedWorldData(Dictionary<byte, object?> record, PavuroDataType kind)
    {
        switch (kind)
        {
            case PavuroDataType.Prototypes:
                return WorldInventory.AddPrototypeInSteps(record);
            case PavuroDataType.WorldObjects:
                WorldObjectClientManager.AddWorldObject(record, WorldInventory);
                break;
            case PavuroDataType.Links:
                AddLink(PavuroDataHandler.ReadLink(record));
                break;
            case PavuroDataType.ObjectLinks:
                AddObjectLink(PavuroDataHandler.ReadObjectLink(record));
                break;
        }
        return null;
    }

    /// <summary>Initializes all objects and replays the terrain damage, over as many frames as necessary.</summary>
    IEnumerator Finish(int rootId, BytePacker data, int instigatorActorNumber)
    {
        var slice = new FrameBudget();
        slice.Begin();
        using var steps = FinishOneByOne(rootId, data).GetEnumerator();
        while (GoOn())
        {
            if (!slice.IsOver)
                continue;
            slice.End();
            yield return null;
            // Another session may have replaced this one.
            if (QBGameControllerBase.GameOrNull?.Find<WorldNetwork>() != this)
                yield break;
            slice.Begin();
        }

        bool GoOn()
        {
            try
            {
                if (steps.MoveNext())
                    return true;
                InitializedGameQueryData?.Invoke(this, new(Find(rootId), instigatorActorNumber));
            }
            catch (Exception exception)
            {
                OnGameDataDamaged(exception);
            }
            return false;
        }
    }

    IEnumerable<object?> FinishOneByOne(int rootId, BytePacker data)
    {
        foreach (var _ in (Find(rootId) as QBGroup)?.InitializeOneByOne() ?? [])
            yield return null;
        RuntimeEventManager?.Destroy();
        RuntimeEventManager = new(WorldObjectClientManager.GetSingletonWorldObject<QBCubeModelPrototypeTerrain>(),
            WorldObjectClientManager.GetSingletonWorldObject<QBCubeModelFineGrainedTerrain>());
        foreach (var _ in RuntimeEventManager.RestoreOneByOne(data))
            yield return null;
    }

    /// <summary>Quits, because the game can't continue without a world.</summary>
    static void OnGameDataDamaged(Exception exception)
    {
        Log.Exception(exception, "The world can't be built");
        QBGameControllerBase.ApplicationQuit(new QuitConnectionError());
    }

    void InitializeQueryData(int rootId, int instigatorActorNumber)
    {
        var root = Find(rootId);
        root?.Initialize();
        InitializedGameQueryData?.Invoke(this, new(root, instigatorActorNumber));
    }
}
