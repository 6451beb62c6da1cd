using Pavuro.Client.World;

namespace Pavuro.Client.GameModes;

/// <summary>Where collected items have to go.</summary>
[Kind(WorldObjectType.CollectTheItemDropOff)]
public sealed class CollectTheItemDropOff(WorldObjectTable data, WorldObjectMap worldObjects) : QBBlueprintBase(data, worldObjects)
{
    /// <summary>Somebody has brought an item. Being built here.</summary>
    public void DropWoId(int instigatorWoId)
    {
    }
}
