namespace Pavuro.Cubes;

/// <summary>Local changes to the cubes of a prototype that the server hasn't heard of yet, oldest first.</summary>
public sealed class DeltaCubes
{
    readonly Queue<(IntVector Cell, CubeAction Action)> changes;

    readonly Dictionary<IntVector, CubeCell> known;

    public DeltaCubes() => (changes, known) = ([], []);

    /// <summary>The same changes in the same order.</summary>
    public DeltaCubes(DeltaCubes other) => (changes, known) = (new(other.changes), new(other.known));

    public int Count => changes.Count;

    /// <summary>What the server still has in the cells that were changed here; empty where it has no cube.</summary>
    public IReadOnlyDictionary<IntVector, CubeCell> Known => known;

    public void Clear()
    {
        changes.Clear();
        known.Clear();
    }

    /// <param name="before">What the cell held before the change.</param>
    public void Enqueue(IntVector cell, CubeAction action, CubeCell before)
    {
        changes.Enqueue((cell, action));
        known.TryAdd(cell, before);
    }

    /// <summary>Whether a cell has a change that waits to be sent.</summary>
    public bool Contains(IntVector cell) => known.ContainsKey(cell);

    /// <summary>Somebody else's change arrived.</summary>
    public void OnReceived(IntVector cell, CubeCell cube)
    {
        if (known.ContainsKey(cell))
            known[cell] = cube;
    }

    /// <summary>
    /// Takes the oldest change and describes it with the cube as it is now. Null when there is nothing to send. A cube that can't
    /// be sent doesn't stay here either, or this player would see another world than everybody else.
    /// </summary>
    public byte[]? Dequeue(RuntimePrototypeCubeModel prototype)
    {
        if (TakeOldest(prototype) is not { } delta)
            return null;
        prototype.OnBuilt(delta.Position);
        return delta.ToBytes();
    }

    CubeDelta? TakeOldest(RuntimePrototypeCubeModel prototype)
    {
        var (cell, action) = changes.Dequeue();
        if (action == CubeAction.CornersChanged)
            return null;
        var cube = prototype[cell];
        if (action == CubeAction.Deleted)
        {
            // Another cube has come since: from here, and follows, or from the server.
            if (!cube.IsEmpty)
                return null;
            known.Remove(cell);
            return new(CubeAction.Deleted, cell);
        }
        // Removed since: its removal follows.
        if (cube.IsEmpty)
            return null;

        var corners = new Cube(cube).Corners;
        known.Remove(cell, out var before);
        if (!Cube.IsLegal(corners))
        {
            Log.Error("Illegal cube detected in delta cube dequeue");
            prototype.Restore(cell, before);
            return null;
        }
        if (Cube.IsCollapsed(corners))
        {
            Log.Warning("IsCollapsed  cube detected in delta cube dequeue");
            prototype.Restore(cell, default);
            return new(CubeAction.Deleted, cell);
        }
        return new(action, cell, cube);
    }
}
