using Pavuro.Model;
using Pavuro.Network;

namespace Pavuro.Server;

/// <summary>Changes of cube models, and what happens to the terrain during play.</summary>
sealed class CubeArea(Room room) : Area(room)
{
    // A joiner has to go through all of them.
    const int MostTerrainEvents = 100_000;

    int terrainEvents;
    QBPrototype? fineTerrain;

    public override void Register(OperationTable operations)
    {
        operations.On(QBOperationCodes.UpdatePrototype, Right.Present, UpdateCubes);
        operations.Answer(QBOperationCodes.RequestWoUniquePrototype, Right.Build, MakeUnique);
        operations.On(QBOperationCodes.RuntimeEvent, Right.Present, ChangeTerrain);
        operations.On(QBOperationCodes.ResetTerrain, Right.Build, (_, _) => ResetTerrain(true));
    }

    public override void OnRoundStarting() => ResetTerrain(false);

    void UpdateCubes(Player sender, ParameterTable parameters)
    {
        int id = parameters.Get<int>(Param.Prototype);
        byte[] deltas = parameters.Get<byte[]>(Param.CubeDeltas);
        if (!World.Prototypes.TryGetValue(id, out var prototype) || World.IsTemporary(prototype))
            throw new Refusal($"No cube model {id}");
        // Players may change what some of their tools do, and no more.
        if (!sender.Has(Right.Build) && prototype != (fineTerrain ??= FindFineTerrain()))
            throw new Refusal("May not build", Refusal.NotAuthorised);
        if (!CubeDeltas.IsValid(deltas, Materials.Count))
            throw new Refusal("No cubes");
        CubeDeltas.Apply(deltas, prototype.Cubes);
        World.Touch(prototype, deltas);
        Room.ToOthers(sender, QBEventCodes.UpdatePrototype, new() { { Param.Prototype, id }, { Param.CubeDeltas, deltas } });
    }

    ParameterTable? MakeUnique(Player sender, ParameterTable parameters)
    {
        var worldObject = Find(parameters.Get<int>(Param.Object));
        if (worldObject.OwnerActorNr > 0 && worldObject.OwnerActorNr != sender.Actor)
            throw new Refusal($"{worldObject} belongs to {worldObject.OwnerActorNr}");
        var shared = World.PrototypeOf(worldObject) ?? throw new Refusal($"{worldObject} shows no cubes");
        var own = World.MakeUnique(worldObject, shared);
        Room.Afterwards(() =>
            Room.ToAll(QBEventCodes.WoUniquePrototype, new() { { Param.Object, worldObject.Id }, { Param.Prototype, own.ID } }));
        return null;
    }

    void ChangeTerrain(Player sender, ParameterTable parameters)
    {
        byte[] bytes = parameters.Get<byte[]>(Param.Payload);
        if (RuntimeEvent.Create(bytes) is not { } change || !change.Data.AsSpan().SequenceEqual(bytes))
            throw new Refusal("Nothing that happens to a terrain");
        if (terrainEvents >= MostTerrainEvents)
            throw new Refusal("Too much has happened to the terrain");
        World.AddTerrainEvent(bytes);
        terrainEvents++;
        Room.ToOthers(sender, QBEventCodes.RuntimeEvent, new() { { Param.Payload, bytes } });
    }

    void ResetTerrain(bool tell)
    {
        World.ForgetTerrainEvents();
        terrainEvents = 0;
        if (tell)
            Room.ToAll(QBEventCodes.ResetTerrainEvent);
    }

    QBPrototype? FindFineTerrain() => World.Objects
        .Where(worldObject => worldObject.WorldObjectType == WorldObjectType.CubeModelTerrainFineGrained)
        .Select(World.PrototypeOf).FirstOrDefault();
}
