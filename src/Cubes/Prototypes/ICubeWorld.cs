namespace Pavuro.Cubes;

/// <summary>What the cube models of a world need of the session around them.</summary>
public interface ICubeWorld
{
    QBGameMode GameMode { get; }

    int LocalActorNr { get; }

    /// <summary>Copied for every chunk that a world object shows; has a <see cref="CubeModelChunkTemplate"/>.</summary>
    SceneObject ChunkTemplate { get; }

    /// <summary>What all cube models are drawn with.</summary>
    Material? CubeModelMaterial { get; }

    /// <summary>The cube model with that world-object id; null when there is none (any more).</summary>
    ICubeModelObject? FindCubeModel(int worldObjectId);

    /// <summary>Makes the world at least as large as a box.</summary>
    void UpdateWorldBounds(Bounds bounds);

    /// <summary>Sends changed cubes to the server.</summary>
    void SendCubes(int prototypeId, byte[] deltas);

    /// <summary>Asks the server for a prototype that only this object shows.</summary>
    void RequestWoUniquePrototype(int worldObjectId);
}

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

    /// <summary>Whether its first chunk is seen at once. Those that come later are like those before them.</summary>
    bool ShowsFirstChunk { get; }

    void Select(Color color);

    /// <summary>
    /// Chunks have new meshes. The set is valid during the call. Told to whom <see cref="RuntimePrototypeCubeModel.AddWatcher"/> names.
    /// </summary>
    void DirtyChunksRegeneratedHandler(IReadOnlySet<IntVector> chunksChanged);
}
