using System.Globalization;
using System.Numerics;
using Pavuro.Client.Session;
using Pavuro.Client.Tests.Session;
using Pavuro.Client.World;
using Pavuro.Cubes;
using Pavuro.Model;
using Pavuro.Server.Tests;

namespace Pavuro.Client.Tests.World;

/// <summary>
/// Everything in a world that must be equal for the server and all clients, to compare them:
/// <c>WorldState.OfClient().Compare(WorldState.OfServer(run))</c>. Take the client's state before it rejoins to compare it with the one
/// after.
/// </summary>
sealed class WorldState
{
    /// <summary>In meters.</summary>
    const float MaxPositionError = 0.01f;

    /// <summary>For <see cref="rotated"/>, because players send their rotation as four bytes.</summary>
    const float MaxRotationError = 0.1f;

    /// <summary>Shows a rotation: both of its quaternions move this point to the same position.</summary>
    static readonly Vector3 rotated = new(1, 2, 3);

    /// <summary>Facts by name for each object. Facts without a value can't be compared, such as the position of a moving platform.</summary>
    readonly Dictionary<int, SortedDictionary<string, object?>> objects = [];

    /// <summary>The world that the real client shows.</summary>
    public static WorldState OfClient()
    {
        var state = new WorldState();
        var cubes = new Dictionary<RuntimePrototypeCubeModel, Dictionary<IntVector, CubeCell>>();
        foreach (var wo in QBGameControllerBase.WOCM.WorldObjects.Values)
        {
            var facts = state.Add(wo);
            // Avatars turn their bodies.
            if (wo.Group is { MovesMembers: true } or { WorldObjectType: WorldObjectType.PlayModeAvatar })
                facts["position"] = facts["rotation"] = facts["scale"] = null;
            foreach (var link in wo.OutputLinkRefs)
                facts[$"link {link.Id} to"] = link.InputWOID;
            foreach (var link in wo.InputLinkRefs)
                facts[$"link {link.Id} from"] = link.OutputWOID;
            foreach (var link in wo.ObjectLinkRefs)
                facts[$"object link {link.Id}"] = (link.ObjectConnectorWOID, link.ObjectWOID);
            if (wo is QBCubeModelBase { PrototypeCubeModel: var model })
                facts["cubes"] = cubes.TryGetValue(model, out var known) ? known : cubes[model] = CubesOf(model);
        }
        return state;
    }

    /// <summary>The server's version of the client's world.</summary>
    public static WorldState OfServer(RunningGame run) =>
        run.AskServer(world => Of(PavuroDataPackage.Read(world.TakeSnapshot(), readRuntimeData: true), world.Terrain.Count > 0));

    /// <summary>Everything that has to be the same after the world was closed and opened again.</summary>
    public static WorldState OfSaved(Server.World world)
    {
        var state = Of(PavuroDataPackage.Read(new(world.WritePart(world.Root, running: false)), readRuntimeData: false), false);
        foreach (var temporary in world.Objects.Where(world.IsTemporary))
            state.objects.Remove(temporary.Id);
        return state;
    }

    /// <summary>The world that a client received when it joined.</summary>
    public static WorldState Of(SimulatedClient client) => Of(client.World, client.TerrainEvents.Any(part => part != 0));

    /// <summary>The differences from the state that this one should be equal to, with the object's id.</summary>
    /// <param name="ignores">Facts that may differ, by the object's type and the name of the fact, such as "value health".</param>
    public List<(int Object, string Text)> Compare(WorldState expected, Func<WorldObjectType, string, bool>? ignores = null)
    {
        var found = new List<(int, string)>();
        foreach (int id in objects.Keys.Union(expected.objects.Keys).Order())
        {
            var actual = objects.GetValueOrDefault(id);
            var wanted = expected.objects.GetValueOrDefault(id);
            var type = (WorldObjectType)(actual ?? wanted)!["type"]!;
            string name = $"{type} {id} in {(actual ?? wanted)!["group"]}";
            if (actual is null || wanted is null)
                found.Add((id, $"{name}: {(actual is null ? "missing" : "unexpected")}"));
            else
                // Clients add the default settings of the theme.
                foreach (string fact in type == WorldObjectType.Theme ? wanted.Keys : actual.Keys.Union(wanted.Keys))
                    if (ignores?.Invoke(type, fact) != true && Describe(actual, wanted, fact) is { } difference)
                        found.Add((id, $"{name}: {fact} {difference}"));
        }
        return found;
    }

    static WorldState Of(PavuroDataPackage package, bool isTerrainDamaged)
    {
        var state = new WorldState();
        var cubes = package.Prototypes.ToDictionary(entry => entry.Key, entry => CubesOf(entry.Value));
        foreach (var wo in package.WorldObjects.Values)
        {
            var facts = state.Add(wo);
            if (wo.Data?.GetValueOrDefault(QBPrototype.IdKey) is int prototype)
                // Clients apply explosions to the terrain themselves.
                facts["cubes"] = isTerrainDamaged && wo.WorldObjectType is WorldObjectType.CubeModelPrototypeTerrain
                    or WorldObjectType.CubeModelTerrainFineGrained ? null : cubes.GetValueOrDefault(prototype);
        }
        foreach (var (id, link) in package.Links)
        {
            state.objects[link.OutputWOID][$"link {id} to"] = link.InputWOID;
            state.objects[link.InputWOID][$"link {id} from"] = link.OutputWOID;
        }
        foreach (var (id, link) in package.ObjectLinks)
            state.objects[link.ObjectConnectorWOID][$"object link {id}"] = state.objects[link.ObjectWOID][$"object link {id}"] =
                (link.ObjectConnectorWOID, link.ObjectWOID);
        return state;
    }

    SortedDictionary<string, object?> Add(QBWorldObject wo)
    {
        var facts = new SortedDictionary<string, object?>(StringComparer.Ordinal)
        {
            ["type"] = wo.WorldObjectType, ["group"] = wo.GroupId, ["item"] = wo.ItemId, ["owner"] = wo.OwnerActorNr,
            ["tested by"] = wo.PreviewOwnerProfileId, ["position"] = wo.Position, ["scale"] = wo.Scale,
            ["rotation"] = Vector3.Transform(rotated, wo.Rotation),
        };
        AddValues("setting", wo.Data);
        AddValues("value", wo.RunTimeData);
        objects.Add(wo.Id, facts);
        return facts;

        void AddValues(string name, object? value)
        {
            if (value is DataDictionary inner)
                foreach (var (key, part) in inner)
                    AddValues($"{name} {key}", part);
            else if (value is Array values)
                facts[name] = string.Join(", ", values.Cast<object>().Select(part => Convert.ToString(part, CultureInfo.InvariantCulture)));
            else if (value is not null)
                facts[name] = value;
        }
    }

    static Dictionary<IntVector, CubeCell> CubesOf(QBPrototype prototype)
    {
        var cubes = new Dictionary<IntVector, CubeCell>();
        foreach (var row in new CubeRowReader(CubeDataPacker.WriteRows(prototype.Cubes)))
            for (int i = 0; i < row.Length; i++)
                cubes[row.Start + new IntVector(i, 0, 0)] = row.Cube;
        return cubes;
    }

    static Dictionary<IntVector, CubeCell> CubesOf(RuntimePrototypeCubeModel model)
    {
        var cubes = new Dictionary<IntVector, CubeCell>();
        foreach (var chunk in model.Chunks.Values)
            foreach (var (x, y, z) in chunk.Cells)
                cubes.Add(chunk.FirstCell + new IntVector(x, y, z), chunk.Cells[x, y, z].Broken(0));
        return cubes;
    }

    /// <summary>Null if both are equal.</summary>
    static string? Describe(SortedDictionary<string, object?> actual, SortedDictionary<string, object?> expected, string fact)
    {
        bool isHere = actual.TryGetValue(fact, out object? value), isThere = expected.TryGetValue(fact, out object? other);
        if (isHere && value is null || isThere && other is null)
            return null;
        if (value is Dictionary<IntVector, CubeCell> cubes && other is Dictionary<IntVector, CubeCell> otherCubes)
        {
            IntVector[] cells = [.. cubes.Keys.Union(otherCubes.Keys)
                .Where(cell => cubes.GetValueOrDefault(cell) != otherCubes.GetValueOrDefault(cell))];
            return cells.Length == 0 ? null : $"differ in {cells.Length} cells: {string.Join(", ", cells.Take(5))}";
        }
        bool isEqual = (value, other) switch
        {
            (Vector3 a, Vector3 b) => Vector3.Distance(a, b) < (fact == "rotation" ? MaxRotationError : MaxPositionError),
            (float a, float b) => MathF.Abs(a - b) <= 0.001f * MathF.Max(1, MathF.Abs(a)),
            _ => Equals(value, other),
        };
        return isEqual ? null : string.Create(CultureInfo.InvariantCulture, $"is {value ?? "missing"} instead of {other ?? "missing"}");
    }
}
