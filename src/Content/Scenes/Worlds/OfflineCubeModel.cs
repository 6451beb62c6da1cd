/*
 * Joins a scene object to a prototype of cubes, so that the cube code can treat it like an object
 * of a joined world. Cubes are read from and written to the prototype, so an edit through one
 * object concerns all objects that share it. OfflineCubeWorld creates these and registers them
 * with the prototype.
 */
using Pavuro.Cubes;
using Pavuro.Model;

namespace Pavuro.Content;

/// <summary>An object that only consists of its cube model.</summary>
public sealed class OfflineCubeModel : ICubeModelCollider, ICubeModel
{
    public OfflineCubeModel(int id, RuntimePrototypeCubeModel prototype)
    {
        Id = id;
        PrototypeCubeModel = prototype;
        SceneObject = SceneObject.Create($"CubeModel {id}");
        // Taken once, on creation: assigning another prototype later leaves the scale as it is.
        SceneObject.Transform.LocalScale = new(prototype.Scale);
    }

    public int Id { get; }

    public int OwnerActorNr { get; set; }

    public SceneObject SceneObject { get; }

    public Vector3 Scale => SceneObject.Transform.LocalScale;

    public DataDictionary Data { get; } = [];

    public RuntimePrototypeCubeModel PrototypeCubeModel { get; set; }

    public ChunkInstances ChunkInstances { get; } = new();

    public bool IsInWorld => true;

    public InteractionFlags InteractionFlags => InteractionFlags.None;

    public bool ShowsFirstChunk => true;

    public Color? Selection { get; private set; }

    public CubeCell this[IntVector position] => PrototypeCubeModel[position];

    public bool ContainsCube(IntVector position) => !this[position].IsEmpty;

    public void AddCubeNetworkUpdate(IntVector position, CubeCell cube) =>
        PrototypeCubeModel.AddCubeNetworkUpdate(position, cube, MeshGeneratePriority.Medium);

    public void RemoveCubeNetworkUpdate(IntVector position) =>
        PrototypeCubeModel.RemoveCubeNetworkUpdate(position, MeshGeneratePriority.Medium);

    /// <summary>
    /// Only remembers the color; nothing is drawn here.
    /// </summary>
    public void Select(Color color) => Selection = color;

    /// <summary>
    /// Required by the interface; this object keeps nothing that depends on the changed chunks.
    /// </summary>
    public void DirtyChunksRegeneratedHandler(IReadOnlySet<IntVector> chunksChanged)
    {
    }
}
