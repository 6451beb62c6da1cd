using Pavuro.Cubes;

namespace Pavuro.Client.World;

/// <summary>The registry of the joined world. The server adds, changes and removes the objects.</summary>
[OnlyInSessions("QBGameControllerBase.WOCMOrNull")]
public sealed partial class QBWorldObjectClientManagerNetwork : QBWorldObjectClientManager
{
    static readonly Color othersSelection = "#2060FF";

    /// <summary>Builds an object from its record. If that fails, only this object is missing in the world.</summary>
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
    /// Builds an object for the world. If that fails, an empty group replaces it. So its members still have a parent, and copies get the
    /// same ids as on all other clients.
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
        // The constructor may have failed after the object joined its group.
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

    /// <summary>Destroys all objects at the end of the session.</summary>
    public void Cleanup()
    {
        foreach (var wo in worldObjects.Values)
            Finish(wo);
        worldObjects.Clear();
    }

    /// <summary>Resets all objects for a new round.</summary>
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
                Log.Exception(exception, $"{wo} couldn't be reset for the new round");
            }
        }
        RaiseResetWorldDone();
    }

    /// <summary>Resets the stars and coins, because the local player starts again and can collect them again.</summary>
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

    /// <summary>If one object fails, the others must still be destroyed.</summary>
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
