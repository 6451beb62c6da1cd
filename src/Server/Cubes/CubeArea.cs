using Pavuro.Model;
using Pavuro.Network;

namespace Pavuro.Server;

/// <summary>Changes of cube models, and what happens to the terrain during play.</summary>
sealed class CubeArea(Room room) : Area(room)
{
    // Some 150 MB.
    const int MostCubes = 2_000_000;

    // A joiner has to go through all of them, and what they may have broken is remembered cell by cell.
    const int MostTerrainEvents = 100_000, MostBroken = 500_000;

    // A change that is on its way for longer comes from nobody who is still there.
    const int LongestWayMilliseconds = 20_000;

    // Builders in a hurry need a tenth of it; whoever wants to keep the server busy with it goes without.
    const int MostCellsToldPerSecond = 50_000;

    // Several cells may break at once, or turn out to have been broken by two.
    static readonly Rate breaking = new(15, 300);

    readonly ContestedCells contestedCells = new();

    /// <summary>Models that an object got for itself, and from which.</summary>
    readonly Queue<(int Shared, int Own, int Time)> partings = new();

    int cellsTold;
    int cellsToldSince = room.Time;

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
        operations.On<UpdatePrototype>(Right.Present, UpdateCubes);
        operations.Answer<RequestWoUniquePrototype, UniquePrototypeAnswer>(Right.Build, MakeUnique);
        operations.On<ChangeTerrain>(Right.Present, ChangeTerrain);
        operations.On<ResetTerrain>(Right.Build, (_, _) => ResetTerrain());
    }

    // Clients mend their terrain by themselves when they hear of the round.
    public override void OnRoundStarting() => World.Terrain.Clear();

    void UpdateCubes(Player sender, UpdatePrototype change)
    {
        var (id, bytes) = change;
        var prototype = World.Prototypes.GetValueOrDefault(id) ?? throw new Refusal($"No cube model {id}");
        var deltas = CubeDeltas.Read(bytes);
        if (!deltas.TrueForAll(CubeDeltas.CanBeBuilt))
            throw new Refusal("No such cubes");
        if (prototype == FineTerrain)
            ChangeFineTerrain(sender, deltas);
        else if (Room.Mode == QBGameMode.CharacterEditor
            && !World.Root.Members.Exists(thing => TreeArea.IsPracticeModel(thing) && thing.OwnerActorNr == sender.Actor
                && World.PrototypeOf(thing) == prototype))
            Room.Get<WorkshopArea>().Shape(sender, prototype, deltas, bytes);
        else if (sender.Has(Right.Shape))
            ChangeModel(sender, prototype, deltas, bytes);
        else
            throw new Refusal("May not build", Refusal.NotAuthorised);
        Room.ToOthers(sender, new PrototypeUpdated(id, bytes));
        TellOfPartings(sender, id, deltas);
        if (contestedCells.Note(id, sender.Actor, deltas, Room.Time) is { Length: > 0 } contested)
            sender.Send(new PrototypeUpdated(id, contested));
    }

    /// <summary>
    /// Who changes a model may not have heard yet that an object got its own, and then makes that with his change in it. So he is told
    /// what it really holds there.
    /// </summary>
    void TellOfPartings(Player sender, int changed, List<CubeDelta> deltas)
    {
        while (partings.TryPeek(out var oldest) && unchecked(Room.Time - oldest.Time) > LongestWayMilliseconds)
            partings.Dequeue();
        if (unchecked(Room.Time - cellsToldSince) > 1000)
            (cellsTold, cellsToldSince) = (0, Room.Time);
        var concerned = new HashSet<int> { changed };
        foreach (var (shared, own, _) in partings)
        {
            if (!concerned.Contains(shared) || !concerned.Add(own) || !World.Prototypes.TryGetValue(own, out var prototype))
                continue;
            cellsTold += deltas.Count;
            if (cellsTold > MostCellsToldPerSecond)
                return;
            foreach (var delta in deltas)
                contestedCells.Contest(own, delta.Position, Room.Time);
            TellContent(sender, prototype, deltas);
        }
    }

    /// <summary>Tells somebody what is in the cells that he has changed.</summary>
    static void TellContent(Player player, Prototype prototype, List<CubeDelta> deltas)
    {
        var content = new BytePacker();
        foreach (var delta in deltas)
            content.Write(CubeDeltas.ContentOf(delta.Position, prototype).ToBytes());
        player.Send(new PrototypeUpdated(prototype.Id, content.ToArray()));
    }

    void ChangeModel(Player sender, Prototype prototype, List<CubeDelta> deltas, byte[] bytes)
    {
        // Those who look alike share their models.
        if (World.IsTemporary(prototype))
            throw new Refusal("A figure isn't built here");
        int more = deltas.Count(delta => delta.HasCube && prototype[delta.Position].IsEmpty);
        if (HasNoRoom(more))
            // He sees them already, and would build on.
            TellContent(sender, prototype, deltas);
        CheckRoom(more);
        Room.Get<CatalogueArea>().CheckMaterials(sender, prototype, deltas);
        World.ChangeCubes(prototype, deltas, bytes);
    }

    // Some tools put plain cubes over the terrain and take them away. They belong to the running game like craters, and among
    // those they have to stand, for what comes later may depend on them.
    void ChangeFineTerrain(Player sender, List<CubeDelta> deltas)
    {
        if (!sender.Has(Right.Build) && !deltas.TrueForAll(delta => Room.Get<HitArea>().CanBuild(sender, delta.Position)))
            throw new Refusal("No cube gun does that");
        foreach (var delta in deltas)
            if (delta.HasCube ? !delta.Cube.IsFull || !delta.Cube.HasOneMaterial : !World.Terrain.HasAddedCube(delta.Position))
                throw new Refusal("No tool does that");
        foreach (var delta in deltas)
        {
            Remember(delta.HasCube
                ? new SingleCubeFineGrainedEvent(delta.Position, delta.Cube[Face.Top])
                : new SingleCubeFineGrainedEvent(delta.Position));
        }
    }

    UniquePrototypeAnswer MakeUnique(Player sender, RequestWoUniquePrototype wish)
    {
        var worldObject = FindMovable(sender, wish.Object);
        var shared = World.PrototypeOf(worldObject) ?? throw new Refusal($"{worldObject} shows no cubes");
        if (World.IsTemporary(shared))
            throw new Refusal("A figure isn't built here");
        // Two may ask at once, and what shared it may have gone meanwhile: then the answer names the model that it has.
        var own = shared;
        if (shared.InstanceCount > 1)
        {
            CheckRoom(shared.CubeCount);
            own = World.MakeUnique(worldObject, shared);
            partings.Enqueue((shared.Id, own.Id, Room.Time));
        }
        Room.OnceAnswered(() => Room.ToAll(new PrototypeMadeUnique(worldObject.Id, own.Id)));
        return new(worldObject.Id);
    }

    void ChangeTerrain(Player sender, ChangeTerrain message)
    {
        if (RuntimeEvent.Create(message.Change) is not { } change || !change.Data.AsSpan().SequenceEqual(message.Change)
            || change is SingleCubeFineGrainedEvent { Material: var material } && material >= Materials.Count)
            throw new Refusal("Nothing that happens to a terrain");
        if (!sender.Has(Right.Build) && !sender.Spends("break", breaking))
            throw new Refusal("Nobody breaks so much");
        if (!Room.Get<HitArea>().CanBreak(sender, change))
            throw new Refusal($"Has nothing that does so: {change.RuntimeEventType}");
        Room.ToOthers(sender, new TerrainChanged(message.Change));
        Remember(change);
    }

    /// <summary>It has happened for all who are there.</summary>
    public void Remember(RuntimeEvent change)
    {
        bool wasFull = IsTerrainFull;
        World.Terrain.Add(change);
        // Once only: many may come with one message.
        if (IsTerrainFull && !wasFull)
            Room.OnceAnswered(ResetTerrain);
    }

    bool IsTerrainFull => World.Terrain.Count >= MostTerrainEvents || World.Terrain.BrokenCount >= MostBroken;

    void ResetTerrain()
    {
        World.Terrain.Clear();
        Room.ToAll(new TerrainReset());
    }

    public void CheckRoom(int more)
    {
        if (HasNoRoom(more))
            throw new Refusal(WorldLimit.Cubes);
    }

    bool HasNoRoom(int more) => more > 0 && World.CubeCount + more > MostCubes;
}
