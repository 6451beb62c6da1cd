namespace Pavuro.Cubes;

/// <summary>A chunk came or went. The position means nothing when all of them went.</summary>
public sealed class ChunkInstancesChanged(ChunkInstancesChanged.ChangeType changeType, IntVector chunkPos) : EventArgs
{
    public enum ChangeType
    {
        Added,
        Removed,
        Clear,
    }

    public ChangeType Type => changeType;

    public IntVector ChunkPos => chunkPos;
}
