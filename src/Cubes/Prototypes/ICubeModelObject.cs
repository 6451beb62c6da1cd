namespace Pavuro.Cubes;

/// <summary>A world object whose body is a cube model.</summary>
public interface ICubeModelObject
{
    int Id { get; }

    int OwnerActorNr { get; }

    SceneObject SceneObject { get; }

    Vector3 Scale { get; }

    DataDictionary? Data { get; }

    /// <summary>What the object shows; many objects may show the same.</summary>
    RuntimePrototypeCubeModel PrototypeCubeModel { get; set; }

    /// <summary>The chunks of the prototype as they stand in this object's scene.</summary>
    ChunkInstances ChunkInstances { get; }

    void Select(Color color);
}
