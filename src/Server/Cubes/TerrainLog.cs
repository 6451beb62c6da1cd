using System.Numerics;
using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>
/// All terrain events since the terrain was intact. Every client applies them itself, and joining clients replay them in order.
/// </summary>
public sealed class TerrainLog
{
    const float CellSize = 4;

    readonly BytePacker events = new();
    readonly HashSet<IntVector> addedCubes = new(RandomizedCellComparer.Comparer);

    /// <summary>Explosions since the last cube was added. Repeating one breaks nothing, and machines can do so for hours.</summary>
    readonly HashSet<(RuntimeEventType, IntVector)> explosions = [];

    /// <summary>Terrain cells that may be damaged.</summary>
    readonly HashSet<IntVector> broken = new(RandomizedCellComparer.Comparer);

    public int Count { get; private set; }

    /// <summary>The number of terrain cells that may be damaged.</summary>
    public int BrokenCount => broken.Count;

    /// <summary>The terrain cell at a position in the world.</summary>
    public static IntVector CellAt(Vector3 place) =>
        new(MathF.Round(place.X / CellSize), MathF.Round(place.Y / CellSize), MathF.Round(place.Z / CellSize));

    /// <summary>Whether a terrain cell may be damaged.</summary>
    public bool IsBroken(IntVector cell) => broken.Contains(cell);

    public void Add(RuntimeEvent change)
    {
        if (change is ExplosionEvent && !explosions.Add((change.RuntimeEventType, change.Position)))
            return;
        events.Write(change.Data);
        Count++;
        Break(CubeMathFunctions.FineGrainedLocalPosToWorldPos(change.Position),
            change is ExplosionEvent explosion ? explosion.ExplosionValuesStruct.Radius + 1 : 1);
        if (change.RuntimeEventType == RuntimeEventType.FineGrainedSingleCubeAdd)
        {
            addedCubes.Add(change.Position);
            explosions.Clear();
        }
        else if (change is SingleCubeFineGrainedEvent)
            addedCubes.Remove(change.Position);
    }

    /// <summary>Whether a player's tool has added a cube here that no tool has removed.</summary>
    public bool HasAddedCube(IntVector cell) => addedCubes.Contains(cell);

    public void Clear()
    {
        events.Clear();
        addedCubes.Clear();
        explosions.Clear();
        broken.Clear();
        Count = 0;
    }

    void Break(Vector3 place, float radius)
    {
        IntVector low = CellAt(place - new Vector3(radius)), high = CellAt(place + new Vector3(radius));
        for (int x = low.X; x <= high.X; x++)
            for (int y = low.Y; y <= high.Y; y++)
                for (int z = low.Z; z <= high.Z; z++)
                    broken.Add(new(x, y, z));
    }

    public void WriteTo(BytePacker stream)
    {
        stream.Write(Count);
        stream.Write(events.ToArray());
    }
}
