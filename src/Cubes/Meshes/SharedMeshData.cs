namespace Pavuro.Cubes;

/// <summary>What all scene objects of a chunk draw.</summary>
public readonly record struct SharedMeshData(Mesh Mesh, Material? Material);
