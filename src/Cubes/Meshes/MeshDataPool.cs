namespace Pavuro.Cubes;

/// <summary>The buffers in which all cube meshes are put together, one after another on the main thread.</summary>
public static class MeshDataPool
{
    static ChunkMesher? mesher;

    /// <summary>Made now or at first use.</summary>
    public static ChunkMesher Mesher => mesher ??= new();

    public static void Create() => mesher ??= new();

    public static void Destroy() => mesher = null;
}

/// <summary>What all scene objects of a chunk draw.</summary>
public readonly record struct SharedMeshData(Mesh Mesh, Material? Material);
