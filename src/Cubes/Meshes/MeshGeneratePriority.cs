namespace Pavuro.Cubes;

/// <summary>How soon changed chunks are meshed; the highest makes all of them new in the same frame.</summary>
public enum MeshGeneratePriority
{
    None,
    Low,
    Medium,
    HighGenerateAllDirty,
}
