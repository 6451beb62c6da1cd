using System.Collections;

namespace Pavuro.Cubes;

/// <summary>
/// The chunks of a cube model as scene objects under one world object, by chunk position. The prototype fills it; culling,
/// collisions and bounds follow it.
/// </summary>
public sealed class ChunkInstances : IEnumerable<KeyValuePair<IntVector, ChunkInstances.ChunkInstanceVariables>>
{
    public readonly record struct ChunkInstanceVariables(SceneObject SceneObject, BoxCollider Collider, MeshRenderer Renderer, MeshFilter Filter);

    readonly Dictionary<IntVector, ChunkInstanceVariables> chunkInstances = [];

    /// <summary>After every chunk that came, after every removal asked for, and after a clearing.</summary>
    public event EventHandler<ChunkInstancesChanged>? Changed;

    public int Count => chunkInstances.Count;

    public void Add(IntVector chunkPos, ChunkInstanceVariables variables)
    {
        chunkInstances.Add(chunkPos, variables);
        Changed?.Invoke(this, new(ChunkInstancesChanged.ChangeType.Added, chunkPos));
    }

    public void Remove(IntVector chunkPos)
    {
        chunkInstances.Remove(chunkPos);
        Changed?.Invoke(this, new(ChunkInstancesChanged.ChangeType.Removed, chunkPos));
    }

    public void Clear()
    {
        chunkInstances.Clear();
        Changed?.Invoke(this, new(ChunkInstancesChanged.ChangeType.Clear, IntVector.One));
    }

    public bool Contains(IntVector chunkPos) => chunkInstances.ContainsKey(chunkPos);

    public bool TryGetValue(IntVector chunkPos, out ChunkInstanceVariables variables) => chunkInstances.TryGetValue(chunkPos, out variables);

    public ChunkInstanceVariables GetChunk(IntVector chunkPos) => chunkInstances[chunkPos];

    /// <summary>Without allocating, when used by foreach.</summary>
    public Dictionary<IntVector, ChunkInstanceVariables>.Enumerator GetEnumerator() => chunkInstances.GetEnumerator();

    IEnumerator<KeyValuePair<IntVector, ChunkInstanceVariables>> IEnumerable<KeyValuePair<IntVector, ChunkInstanceVariables>>.GetEnumerator() => GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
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
