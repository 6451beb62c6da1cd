namespace Pavuro.Cubes;

/// <summary>The services of the session that cube models need.</summary>
public interface ICubeWorld
{
    QBGameMode GameMode { get; }

    int LocalActorNr { get; }

    /// <summary>Copied for each visible chunk of a world object. Has a <see cref="CubeModelChunkTemplate"/>.</summary>
    SceneObject ChunkTemplate { get; }

    /// <summary>The material of all cube models.</summary>
    Material? CubeModelMaterial { get; }

    /// <summary>The cube model with the given world-object id, or null if it doesn't exist (anymore).</summary>
    ICubeModelObject? FindCubeModel(int worldObjectId);

    /// <summary>Extends the world's bounds to include a box.</summary>
    void UpdateWorldBounds(Bounds bounds);

    void SendCubes(int prototypeId, byte[] deltas);

    /// <summary>Requests a separate prototype for this object.</summary>
    void RequestWoUniquePrototype(int worldObjectId);
}

/// <summary>A world object with a cube model.</summary>
public interface ICubeModelObject
{
    int Id { get; }

    int OwnerActorNr { get; }

    SceneObject SceneObject { get; }

    Vector3 Scale { get; }

    DataDictionary? Data { get; }

    /// <summary>The object's cubes. Many objects can share a prototype.</summary>
    RuntimePrototypeCubeModel PrototypeCubeModel { get; set; }

    /// <summary>The scene objects of the prototype's chunks in this object.</summary>
    ChunkInstances ChunkInstances { get; }

    /// <summary>Whether the first chunk is visible immediately. Later chunks have the same visibility as existing ones.</summary>
    bool ShowsFirstChunk { get; }

    void Select(Color color);

    /// <summary>
    /// Called after chunks got new meshes, if the object was added with <see cref="RuntimePrototypeCubeModel.AddWatcher"/>. The set is only
    /// valid during the call.
    /// </summary>
    void DirtyChunksRegeneratedHandler(IReadOnlySet<IntVector> chunksChanged);
}
