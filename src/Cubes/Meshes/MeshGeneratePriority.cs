namespace Pavuro.Cubes;

/// <summary>How soon changed chunks get a new mesh. With the highest priority, all of them are updated in the same frame.</summary>
public enum MeshGeneratePriority
{
    None,
    Low,
    Medium,
    HighGenerateAllDirty,
}
