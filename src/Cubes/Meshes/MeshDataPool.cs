namespace Pavuro.Cubes;

/// <summary>The shared buffers for creating cube meshes, one at a time on the main thread.</summary>
public static class MeshDataPool
{
    public static ChunkMesher Mesher => SessionState.Get<ChunkMesher>();
}

/// <summary>The mesh and material that all scene objects of a chunk share.</summary>
public readonly record struct SharedMeshData(Mesh Mesh, Material? Material);
