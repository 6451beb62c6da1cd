using Pavuro.Model;
using Pavuro.Network;

namespace Pavuro.Server;

/// <summary>Changes of cube models, and damage to the terrain during play.</summary>
sealed class CubeModule(Room room) : RoomModule(room)
{
    /// <summary>About 150 MB.</summary>
    const int MaxCubes = 2_000_000;

    // Joining clients have to replay all events, and the cells that these may have broken are stored one by one.
    const int MaxTerrainEvents = 100_000, MaxBroken = 500_000;

    /// <summary>In ms. Older changes can only come from clients that are already disconnected.</summary>
    const int MaxDelay = 20_000;

    // Fast builders need a tenth of this. Clients that only want to keep the server busy don't receive more.
    const int MaxCellsSentPerSecond = 50_000;

    // Several cells can break at the same time, and two players can break the same cell.
    static readonly RateLimit breaking = new(15, 300);

    readonly CellConflicts contestedCells = new();

    /// <summary>Models that an object got for itself, and the shared models from which they were copied.</summary>
    readonly Queue<(int Shared, int Own, int Time)> uniqueCopies = new();

    int cellsSent;
    int cellsSentSince = room.Time;
    int restoredAt = room.Time - MaxDelay;

    WorldObjectNode? fineTerrain;

    Prototype? FineTerrain
    {
        get
        {
            fineTerrain ??= World.Objects.FirstOrDefault(part => part.WorldObjectType == WorldObjectType.CubeModelTerrainFineGrained);
            return fineTerrain == null ? null : World.PrototypeOf(fineTerrain);
        }
    }

    public override void Register(OperationTable operations)
    {
        operations.On<UpdatePrototype>(Permission.Present, UpdateCubes);
        operations.Answer<RequestWoUniquePrototype, UniquePrototypeAnswer>(Permission.Build, MakeUnique);
        operations.On<ChangeTerrain>(Permission.Present, ChangeTerrain);
        operations.On<ResetTerrain>(Permission.Build, (_, _) => ResetTerrain());
    }

    // Clients repair their terrain by themselves when a round starts.
    public override void OnRoundStarting() => World.Terrain.Clear();

    void UpdateCubes(Player sender, UpdatePrototype change)
    {
        var (id, bytes) = change;
        var prototype = World.Prototypes.GetValueOrDefault(id) ?? throw new RejectedException($"No cube model {id}");
        var deltas = CubeDeltas.Read(bytes);
        if (!deltas.TrueForAll(CubeDeltas.CanBeBuilt))
            throw new RejectedException("Invalid cubes");
        if (prototype == FineTerrain)
            ChangeFineTerrain(sender, prototype, deltas);
        else if (Room.Mode == QBGameMode.CharacterEditor
            && !World.Root.Members.Exists(thing => ObjectTreeModule.IsPracticeModel(thing) && thing.OwnerActorNr == sender.Actor
                && World.PrototypeOf(thing) == prototype))
            Room.Get<AvatarEditorModule>().Shape(sender, prototype, deltas, bytes);
        else if (sender.Has(Permission.Shape))
            ChangeModel(sender, prototype, deltas, bytes);
        else
            throw new RejectedException("The player may not build", RejectedException.NotAuthorised);
        Room.BroadcastExcept(sender, new PrototypeUpdated(id, bytes));
        SendCopiedCells(sender, id, deltas);
        if (contestedCells.Note(id, sender.Actor, deltas, Room.Time) is { Length: > 0 } contested)
            sender.Send(new PrototypeUpdated(id, contested));
    }

    /// <summary>
    /// The client that changes a shared model may not know yet that an object has its own copy, and would then copy the model with the
    /// change. So it receives the real content of these cells.
    /// </summary>
    void SendCopiedCells(Player sender, int changed, List<CubeDelta> deltas)
    {
        while (uniqueCopies.TryPeek(out var oldest) && unchecked(Room.Time - oldest.Time) > MaxDelay)
            uniqueCopies.Dequeue();
        if (unchecked(Room.Time - cellsSentSince) > 1000)
            (cellsSent, cellsSentSince) = (0, Room.Time);
        var concerned = new HashSet<int> { changed };
        foreach (var (shared, own, _) in uniqueCopies)
        {
            if (!concerned.Contains(shared) || !concerned.Add(own) || !World.Prototypes.TryGetValue(own, out var prototype))
                continue;
            cellsSent += deltas.Count;
            if (cellsSent > MaxCellsSentPerSecond)
                return;
            SendContent(sender, prototype, deltas);
        }
    }

    /// <summary>
    /// Sends a player the content of the cells that they have changed. If they have changed a cell again meanwhile, they receive that too.
    /// </summary>
    void SendContent(Player player, Prototype prototype, List<CubeDelta> deltas)
    {
        var content = new BytePacker();
        foreach (var delta in deltas)
        {
            contestedCells.Contest(prototype.Id, delta.Position, Room.Time);
            content.Write(CubeDeltas.ContentOf(delta.Position, prototype).ToBytes());
        }
        player.Send(new PrototypeUpdated(prototype.Id, content.ToArray()));
    }

    void ChangeModel(Player sender, Prototype prototype, List<CubeDelta> deltas, byte[] bytes)
    {
        // Avatars that look alike share their models.
        if (World.IsTemporary(prototype))
            throw new RejectedException("Avatars can't be changed here");
        int more = deltas.Count(delta => delta.HasCube && prototype[delta.Position].IsEmpty);
        if (HasNoRoom(more))
            // The player already sees these cubes, and would continue to build on them.
            SendContent(sender, prototype, deltas);
        CheckRoom(more);
        Room.Get<CatalogModule>().CheckMaterials(sender, prototype, deltas);
        World.ChangeCubes(prototype, deltas, bytes);
    }

    // Some tools add and remove plain cubes on the terrain. Like craters, these belong to the running game. They are stored in the same
    // order, because later events may depend on them.
    void ChangeFineTerrain(Player sender, Prototype terrain, List<CubeDelta> deltas)
    {
        if (!sender.Has(Permission.Build) && !deltas.TrueForAll(delta => Room.Get<HitModule>().CanBuild(sender, delta.Position)))
        {
            // The player already sees these cubes, for example if another player was faster to take the cube gun.
            SendContent(sender, terrain, deltas.FindAll(delta => delta.HasCube && !World.Terrain.HasAddedCube(delta.Position)));
            throw new RejectedException("The player has no cube gun that can do this");
        }
        foreach (var delta in deltas)
            if (delta.HasCube ? !delta.Cube.IsFull || !delta.Cube.HasOneMaterial : !World.Terrain.HasAddedCube(delta.Position))
                throw new RejectedException("No tool can make this change");
        foreach (var delta in deltas)
        {
            Remember(delta.HasCube
                ? new SingleCubeFineGrainedEvent(delta.Position, delta.Cube[Face.Top])
                : new SingleCubeFineGrainedEvent(delta.Position));
        }
    }

    UniquePrototypeAnswer MakeUnique(Player sender, RequestWoUniquePrototype request)
    {
        var worldObject = Find(request.Object);
        CheckEditable(sender, worldObject);
        if (World.IsFixture(worldObject))
            throw new RejectedException($"The world needs {worldObject}");
        var shared = World.PrototypeOf(worldObject) ?? throw new RejectedException($"{worldObject} has no cube model");
        if (World.IsTemporary(shared))
            throw new RejectedException("Avatars can't be changed here");
        // Two clients may request this at the same time, and the other objects with the same model may have been removed meanwhile. Then
        // the response contains the current model.
        var own = shared;
        if (shared.InstanceCount > 1)
        {
            CheckRoom(shared.CubeCount);
            own = World.MakeUnique(worldObject, shared);
            uniqueCopies.Enqueue((shared.Id, own.Id, Room.Time));
        }
        Room.AfterResponse(() => Room.Broadcast(new PrototypeMadeUnique(worldObject.Id, own.Id)));
        return new(worldObject.Id);
    }

    void ChangeTerrain(Player sender, ChangeTerrain message)
    {
        if (RuntimeEvent.Create(message.Change) is not { } change || !change.Data.AsSpan().SequenceEqual(message.Change)
            || change is SingleCubeFineGrainedEvent { Material: var material } && material >= Materials.Count)
            throw new RejectedException("Invalid terrain event");
        if (!sender.Has(Permission.Build) && !sender.TryAcquire("break", breaking))
            throw new RejectedException("Breaks too many cubes");
        if (!Room.Get<HitModule>().CanBreak(sender, change))
            throw new RejectedException($"The player has nothing that causes {change.RuntimeEventType}");
        var news = new TerrainChanged(message.Change);
        Room.BroadcastExcept(sender, news);
        // It may be from before the terrain was restored. The sender's client then restores this damage, too.
        if (unchecked(Room.Time - restoredAt) < MaxDelay)
            sender.Send(news);
        Remember(change);
    }

    /// <summary>Stores an event that all present clients already know.</summary>
    public void Remember(RuntimeEvent change)
    {
        bool wasFull = IsTerrainFull;
        World.Terrain.Add(change);
        // Only once, because one message can cause many events.
        if (IsTerrainFull && !wasFull)
            Room.AfterResponse(ResetTerrain);
    }

    bool IsTerrainFull => World.Terrain.Count >= MaxTerrainEvents || World.Terrain.BrokenCount >= MaxBroken;

    void ResetTerrain()
    {
        World.Terrain.Clear();
        restoredAt = Room.Time;
        Room.Broadcast(new TerrainReset());
    }

    public void CheckRoom(int more)
    {
        if (HasNoRoom(more))
            throw new RejectedException(WorldLimit.Cubes);
    }

    bool HasNoRoom(int more) => more > 0 && World.CubeCount + more > MaxCubes;
}
