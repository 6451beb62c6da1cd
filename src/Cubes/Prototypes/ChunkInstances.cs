using System.Collections;

namespace Pavuro.Cubes;

/// <summary>
/// The chunks of a cube model as scene objects of one world object, by chunk position. The prototype adds them; culling, collisions and
/// bounds depend on it.
/// </summary>
public sealed class ChunkInstances : IEnumerable<KeyValuePair<IntVector, ChunkInstances.ChunkInstanceVariables>>
{
    public readonly record struct ChunkInstanceVariables(SceneObject SceneObject, BoxCollider Collider, MeshRenderer Renderer,
        MeshFilter Filter);

    // Most models have one chunk, and there are thousands of such models. Terrains have many chunks.
    const int MaxWithoutIndex = 8;

    KeyValuePair<IntVector, ChunkInstanceVariables>[] chunks = [];
    Dictionary<IntVector, int>? indexes;

    /// <summary>Raised after adding a chunk, after each call of Remove, and after clearing.</summary>
    public event EventHandler<ChunkInstancesChanged>? Changed;

    public int Count { get; private set; }

    public void Add(IntVector chunkPos, ChunkInstanceVariables variables)
    {
        if (Find(chunkPos) >= 0)
            throw new ArgumentException($"The model already has a chunk {chunkPos}.");
        if (Count == chunks.Length)
            Array.Resize(ref chunks, Math.Max(1, 2 * Count));
        chunks[Count] = new(chunkPos, variables);
        indexes?.Add(chunkPos, Count);
        Count++;
        if (Count > MaxWithoutIndex && indexes is null)
            indexes = Enumerable.Range(0, Count).ToDictionary(index => chunks[index].Key);
        Changed?.Invoke(this, new(ChunkInstancesChanged.ChangeType.Added, chunkPos));
    }

    /// <summary>The last chunk fills the gap.</summary>
    public void Remove(IntVector chunkPos)
    {
        int index = Find(chunkPos);
        if (index >= 0)
        {
            var last = chunks[--Count];
            chunks[index] = last;
            chunks[Count] = default;
            indexes?[last.Key] = index;
            indexes?.Remove(chunkPos);
        }
        Changed?.Invoke(this, new(ChunkInstancesChanged.ChangeType.Removed, chunkPos));
    }

    public void Clear()
    {
        (chunks, indexes, Count) = ([], null, 0);
        Changed?.Invoke(this, new(ChunkInstancesChanged.ChangeType.Clear, IntVector.One));
    }

    public bool Contains(IntVector chunkPos) => Find(chunkPos) >= 0;

    public bool TryGetValue(IntVector chunkPos, out ChunkInstanceVariables variables)
    {
        int index = Find(chunkPos);
        variables = index >= 0 ? chunks[index].Value : default;
        return index >= 0;
    }

    public ChunkInstanceVariables GetChunk(IntVector chunkPos) =>
        TryGetValue(chunkPos, out var variables) ? variables : throw new KeyNotFoundException($"The model has no chunk {chunkPos}.");

    /// <summary>Doesn't allocate when used by foreach.</summary>
    public ReadOnlySpan<KeyValuePair<IntVector, ChunkInstanceVariables>>.Enumerator GetEnumerator() =>
        new ReadOnlySpan<KeyValuePair<IntVector, ChunkInstanceVariables>>(chunks, 0, Count).GetEnumerator();

    IEnumerator<KeyValuePair<IntVector,
        ChunkInstanceVariables>> IEnumerable<KeyValuePair<IntVector, ChunkInstanceVariables>>.GetEnumerator()
    {
        for (int i = 0; i < Count; i++)
            yield return chunks[i];
    }

    IEnumerator IEnumerable.GetEnumerator() => ((IEnumerable<KeyValuePair<IntVector, ChunkInstanceVariables>>)this).GetEnumerator();

    int Find(IntVector chunkPos)
    {
        if (indexes is not null)
            return indexes.GetValueOrDefault(chunkPos, -1);
        for (int i = 0; i < Count; i++)
            if (chunks[i].Key == chunkPos)
                return i;
        return -1;
    }
}

/// <summary>A chunk was added or removed. The position is meaningless if all were removed.</summary>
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
