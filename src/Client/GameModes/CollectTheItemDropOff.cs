namespace Pavuro.Client.GameModes;

/// <summary>Where collected items have to go. So far only what the server says about it.</summary>
public abstract class CollectTheItemDropOff(WorldObjectTable data, ObjectTemplate template, WorldObjectMap worldObjects) : QBLogicObject(data, template, worldObjects)
{
    /// <summary>Somebody has brought an item.</summary>
    public abstract void DropWoId(int instigatorWoId);
}
