/*
 * Forwards what cube models need to the session, the object registry or the server requests. Only
 * the registry is stored; the other values are looked up at each access.
 */
using Pavuro.Client.Session;
using Pavuro.Cubes;

namespace Pavuro.Client.World;

/// <summary>Gives cube models access to the session.</summary>
sealed class SessionCubeWorld(QBWorldObjectClientManager worldObjects) : ICubeWorld
{
    public QBGameMode GameMode => QBGameControllerBase.GameMode;

    /// <summary>
    /// Without a local player this is 0, the number that also marks an object without an owner.
    /// </summary>
    public int LocalActorNr => QBGameControllerBase.LocalPlayerOrNull?.ActorNr ?? 0;

    public SceneObject ChunkTemplate => TemplatePool.Instance.CubeModelChunkTemplate.Object;

    public Material? CubeModelMaterial => QBGameControllerBase.MaterialLoader.OrNull()?.CubeModelMaterial;

    /// <summary>
    /// Null both for an unknown id and for an object that isn't a cube model.
    /// </summary>
    public ICubeModelObject? FindCubeModel(int worldObjectId) => worldObjects.GetWorldObjectClient(worldObjectId) as ICubeModelObject;

    public void UpdateWorldBounds(Bounds bounds) => worldObjects.UpdateWorldBounds(bounds);

    public void SendCubes(int prototypeId, byte[] deltas) =>
        QBGameControllerBase.OperationRequests.UpdatePrototype(prototypeId, deltas);

    public void RequestWoUniquePrototype(int worldObjectId) =>
        QBGameControllerBase.OperationRequests.RequestWoUniquePrototype(worldObjectId);
}
