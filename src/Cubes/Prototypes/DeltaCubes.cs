namespace Pavuro.Cubes;

/// <summary>Local changes to a prototype's cubes that haven't been sent to the server, oldest first.</summary>
public sealed class DeltaCubes
{
    readonly Queue<(IntVector Cell, CubeAction Action)> changes;

    readonly Dictionary<IntVector, CubeCell> known;

    public DeltaCubes() => (changes, known) = ([], []);

    /// <summary>Copies the changes in the same order.</summary>
    public DeltaCubes(DeltaCubes other) => (changes, known) = (new(other.changes), new(other.known));

    public int Count => changes.Count;

    /// <summary>The server's content of the cells that were changed locally. Empty where the server has no cube.</summary>
    public IReadOnlyDictionary<IntVector, CubeCell> Known => known;

    public void Clear()
    {
        changes.Clear();
        known.Clear();
    }

    /// <param name="before">The cell's content before the change.</param>
    public void Enqueue(IntVector cell, CubeAction action, CubeCell before)
    {
        changes.Enqueue((cell, action));
        known.TryAdd(cell, before);
    }

    /// <summary>Whether a cell has an unsent change.</summary>
    public bool Contains(IntVector cell) => known.ContainsKey(cell);

    /// <summary>Called when a change of another player arrives.</summary>
    public void OnReceived(IntVector cell, CubeCell cube)
    {
        if (known.ContainsKey(cell))
            known[cell] = cube;
    }

    /// <summary>
    /// Removes the oldest change and encodes it with the cube's current state. Returns null if there is nothing to send. Cubes with an
    /// invalid shape are reverted or removed locally, so that all players see the same world.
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
            // There is a new cube: either a local one, which follows, or one from the server.
            if (!cube.IsEmpty)
                return null;
            known.Remove(cell);
            return new(CubeAction.Deleted, cell);
        }
        // The cube was removed. That change follows.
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
