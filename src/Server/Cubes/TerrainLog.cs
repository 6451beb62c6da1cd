using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>
/// What has happened to the terrain since it was whole. Every client applies these events itself, and a joiner goes through
/// all of them in their order.
/// </summary>
public sealed class TerrainLog
{
    readonly BytePacker events = new();
    readonly HashSet<IntVector> addedCubes = new(CellHash.Comparer);

    /// <summary>Explosions since a cube was added. The same one once more breaks nothing, and machines may go on with it for hours.</summary>
    readonly HashSet<(RuntimeEventType, IntVector)> explosions = [];

    public int Count { get; private set; }

    public void Add(RuntimeEvent change)
    {
        if (change is ExplosionEvent && !explosions.Add((change.RuntimeEventType, change.Position)))
            return;
        events.Write(change.Data);
        Count++;
        if (change.RuntimeEventType == RuntimeEventType.FineGrainedSingleCubeAdd)
        {
            addedCubes.Add(change.Position);
            explosions.Clear();
        }
        else if (change is SingleCubeFineGrainedEvent)
            addedCubes.Remove(change.Position);
    }

    /// <summary>Whether a player's tool has put a cube there that no tool has taken away.</summary>
    public bool HasAddedCube(IntVector cell) => addedCubes.Contains(cell);

    public void Clear()
    {
        events.Clear();
        addedCubes.Clear();
        explosions.Clear();
        Count = 0;
    }

    public void WriteTo(BytePacker stream)
    {
        stream.Write(Count);
        stream.Write(events.ToArray());
    }
}
