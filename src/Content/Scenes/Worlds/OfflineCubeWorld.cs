/*
 * Keeps cube models by id and answers the inventory's questions about them without any network.
 * Show and Remove keep three things in step: the dictionary, the prototype's instances and the
 * scene object. The messages to a server do nothing here, but a derived class can override them.
 */
using Pavuro.Cubes;
using Pavuro.Model;

namespace Pavuro.Content;

/// <summary>A world of cube models without a server, for test scenes, benchmarks and tests.</summary>
public class OfflineCubeWorld : ICubeWorld
{
    readonly Dictionary<int, OfflineCubeModel> models = [];

    public OfflineCubeWorld() => Inventory = new(this);

    public QBWorldInventory Inventory { get; }

    public QBGameMode GameMode { get; set; } = QBGameMode.Play;

    public int LocalActorNr { get; set; } = 1;

    public SceneObject ChunkTemplate { get; } = CubeModelTemplates.Chunk();

    public Material? CubeModelMaterial { get; set; }

    public Bounds Bounds { get; private set; }

    /// <summary>Adds a new object with the given prototype to the scene.</summary>
    public OfflineCubeModel Show(RuntimePrototypeCubeModel prototype, int id)
    {
        var model = new OfflineCubeModel(id, prototype);
        // Throws if the id is taken. It comes before CreateInstance, so the model can already be
        // found by id while its instance is created.
        models.Add(id, model);
        prototype.CreateInstance(model);
        return model;
    }

    public void Remove(OfflineCubeModel model)
    {
        models.Remove(model.Id);
        model.PrototypeCubeModel.RemoveInstance(model.Id);
        model.SceneObject.Destroy();
    }

    public ICubeModelObject? FindCubeModel(int worldObjectId) => models.GetValueOrDefault(worldObjectId);

    public void UpdateWorldBounds(Bounds bounds)
    {
        // Bounds is a value, so the copy is enlarged and stored again. The bounds only grow;
        // Remove does not shrink them.
        var all = Bounds;
        all.Encapsulate(bounds);
        Bounds = all;
    }

    public virtual void SendCubes(int prototypeId, byte[] deltas) { }

    public virtual void RequestWoUniquePrototype(int worldObjectId) { }
}
