using Pavuro.Cubes;

namespace Pavuro.Client.World;

/// <summary>The registry of the joined world. Objects come, change and go here as the server says.</summary>
[OnlyInSessions("QBGameControllerBase.WOCMOrNone")]
public sealed partial class QBWorldObjectClientManagerNetwork : QBWorldObjectClientManager
{
    static readonly Color othersSelection = "#2060FF";

    /// <summary>The objects that the server was asked to remove and hasn't responded to yet, in order of the requests.</summary>
    internal Queue<int> PendingRemovals { get; } = [];

    /// <summary>Builds an object from its record. One that can't be built is missing in the world, no more.</summary>
    public void AddWorldObject(WorldObjectTable data, QBWorldInventory worldInventory)
    {
        try
        {
            if (Build(data, worldObjects, worldInventory.RuntimePrototypes) is { } wo)
                AddToWorldObjects(wo);
        }
        catch (Exception exception)
        {
            Log.Exception(exception, "A world object can't be built");
        }
    }

    /// <summary>
    /// An object for the world. Where a thing fails to be built, an empty group stands in for it: what lies in it has a place, and copies
    /// get the same numbers as on all other clients.
    /// </summary>
    public static QBWorldObjectClient? Build(WorldObjectTable data, WorldObjectMap worldObjects, PrototypeMap prototypes)
    {
        int id = (int)data[(byte)WorldObjectDataParameters.Id]!;
        var group = worldObjects.GetValueOrDefault((int)data[(byte)WorldObjectDataParameters.GroudId]!) as QBGroup;
        try
        {
            return PavuroPackageClient.WorldObjectFactory(data, worldObjects, prototypes);
        }
        catch (Exception exception) when (group is not null && !worldObjects.ContainsKey(id))
        {
            Log.Exception(exception, "A world object can't be built");
        }
        // It may have come as far as into its group.
        group.GetChild(id)?.SceneObject.Destroy();
        group.RemoveChild(id);
        data[(byte)WorldObjectDataParameters.WorldObjectType] = WorldObjectType.Group;
        return new QBGroup(data, worldObjects);
    }

    public void AddToWorldObjects(QBWorldObjectClient wo)
    {
        if (!worldObjects.TryAdd(wo.Id, wo))
        {
            Log.Error("Key already in WorldObjects dictionary");
            wo.SceneObject.Destroy();
            return;
        }
        worldObjectMapping.Add(wo);
        NotifyCreated(wo);
        if (wo.GroupId == -1)
            rootGroupId = wo.Id;
    }

    /// <summary>Removes an object with everything below it, the deepest first.</summary>
    public void DestroyWO(int id)
    {
        if (GetWorldObjectClient(id) is QBGroup group)
            foreach (var child in group.Children)
                DestroyWO(child.Id);
        DeleteWO(id);
    }

    /// <summary>The session ends: every object goes.</summary>
    public void Cleanup()
    {
        foreach (var wo in worldObjects.Values)
            Finish(wo);
        worldObjects.Clear();
    }

    /// <summary>A new round begins: everything stands as it was built.</summary>
    public void ResetWorld()
    {
        foreach (var wo in worldObjects.Values.ToArray())
        {
            try
            {
                wo.Reset();
            }
            catch (Exception exception)
            {
                Log.Exception(exception, $"{wo} goes into the new round as it was");
            }
        }
        RaiseResetWorldDone();
    }

    /// <summary>This player starts anew: the stars and coins that no longer count for him are there again.</summary>
    public void ResetLocalWorldObject()
    {
        foreach (var type in (ReadOnlySpan<WorldObjectType>)[WorldObjectType.CollectibleItem, WorldObjectType.GameCoin,
            WorldObjectType.GameCoinChest])
            foreach (var wo in GetWorldObjectsByType(type))
                wo.Reset();
    }

    void DeleteWO(int id)
    {
        if (GetWorldObjectClient(id) is not { } wo)
        {
            Log.Error("Wo not found. This is most likely because non recursive delete server side");
            return;
        }
        worldObjectMapping.Remove(wo);
        NotifyDestroyed(id);
        if (wo.GroupId != -1)
        {
            if (GetWorldObjectClient(wo.GroupId) is QBGroup group)
                group.RemoveChild(id);
            else
                Log.Error("Could not find group when destroying wo");
        }
        Finish(wo);
        worldObjects.Remove(id);
        RaiseRemoved(id);
    }

    /// <summary>Whatever goes wrong in it, the others have to go too.</summary>
    static void Finish(QBWorldObjectClient wo)
    {
        try
        {
            wo.Destroy();
        }
        catch (Exception exception)
        {
            Log.Exception(exception, $"{wo} can't be destroyed");
        }
    }
}
