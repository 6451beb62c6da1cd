using System.Collections;

namespace Pavuro.Cubes;

/// <summary>
/// The chunks of a cube model as scene objects under one world object, by chunk position. The prototype fills it; culling,
/// collisions and bounds follow it.
/// </summary>
public sealed class ChunkInstances : IEnumerable<KeyValuePair<IntVector, ChunkInstances.ChunkInstanceVariables>>
{
    public readonly record struct ChunkInstanceVariables(SceneObject SceneObject, BoxCollider Collider, MeshRenderer Renderer,
        MeshFilter Filter);

    // Most models have one chunk, and there are thousands of them. Terrains have many.
    const int Many = 8;

    KeyValuePair<IntVector, ChunkInstanceVariables>[] chunks = [];
    Dictionary<IntVector, int>? places;

    /// <summary>After every chunk that came, after every removal asked for, and after a clearing.</summary>
    public event EventHandler<ChunkInstancesChanged>? Changed;

    public int Count { get; private set; }

    public void Add(IntVector chunkPos, ChunkInstanceVariables variables)
    {
        if (Find(chunkPos) >= 0)
            throw new ArgumentException($"The model has a chunk {chunkPos} already.");
        if (Count == chunks.Length)
            Array.Resize(ref chunks, Math.Max(1, 2 * Count));
        chunks[Count] = new(chunkPos, variables);
        places?.Add(chunkPos, Count);
        Count++;
        if (Count > Many && places is null)
            places = Enumerable.Range(0, Count).ToDictionary(place => chunks[place].Key);
        Changed?.Invoke(this, new(ChunkInstancesChanged.ChangeType.Added, chunkPos));
    }

    /// <summary>The last one takes its place.</summary>
    public void Remove(IntVector chunkPos)
    {
        int place = Find(chunkPos);
        if (place >= 0)
        {
            var last = chunks[--Count];
            chunks[place] = last;
            chunks[Count] = default;
            places?[last.Key] = place;
            places?.Remove(chunkPos);
        }
        Changed?.Invoke(this, new(ChunkInstancesChanged.ChangeType.Removed, chunkPos));
    }

    public void Clear()
    {
        (chunks, places, Count) = ([], null, 0);
        Changed?.Invoke(this, new(ChunkInstancesChanged.ChangeType.Clear, IntVector.One));
    }

    public bool Contains(IntVector chunkPos) => Find(chunkPos) >= 0;

    public bool TryGetValue(IntVector chunkPos, out ChunkInstanceVariables variables)
    {
        int place = Find(chunkPos);
        variables = place >= 0 ? chunks[place].Value : default;
        return place >= 0;
    }

    public ChunkInstanceVariables GetChunk(IntVector chunkPos) =>
        TryGetValue(chunkPos, out var variables) ? variables : throw new KeyNotFoundException($"The model has no chunk {chunkPos}.");

    /// <summary>Without allocating, when used by foreach.</summary>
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
        if (places is not null)
            return places.GetValueOrDefault(chunkPos, -1);
        for (int i = 0; i < Count; i++)
            if (chunks[i].Key == chunkPos)
                return i;
        return -1;
    }
}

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
