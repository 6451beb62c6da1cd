namespace Pavuro.Cubes;

/// <summary>The buffers in which all cube meshes are put together, one after another on the main thread.</summary>
public static class MeshDataPool
{
    /// <summary>Made at first use.</summary>
    public static ChunkMesher Mesher => SessionState.Get<ChunkMesher>();
}

/// <summary>What all scene objects of a chunk draw.</summary>
public readonly record struct SharedMeshData(Mesh Mesh, Material? Material);
