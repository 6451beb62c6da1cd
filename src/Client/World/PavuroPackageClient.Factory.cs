namespace Pavuro.Client.World;

public sealed partial class PavuroPackageClient
{
    /// <summary>
    /// Builds a world object from its record. It joins its group, which has to be among the world objects, and is not registered yet.
    /// Null for a kind that this client doesn't know. So far it knows groups and cube models.
    /// </summary>
    public static QBWorldObjectClient? WorldObjectFactory(WorldObjectTable data, WorldObjectMap worldObjects, PrototypeMap prototypes) =>
        (WorldObjectType)data[(byte)WorldObjectDataParameters.WorldObjectType]! switch
        {
            WorldObjectType.Group => new QBGroup(data, worldObjects),
            WorldObjectType.CubeModel => new QBCubeModelInstance(data, worldObjects, prototypes),
            WorldObjectType.CubeModelPrototypeTerrain => new QBCubeModelPrototypeTerrain(data, worldObjects, prototypes),
            WorldObjectType.CubeModelTerrainFineGrained => new QBCubeModelFineGrainedTerrain(data, worldObjects, prototypes),
            _ => null,
        };
}
