using System.Numerics;
using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>
/// Finds the places where a world makes players faster than on foot: near wind, movers and creatures, and on cubes that are slippery,
/// bouncy or made for wall jumps. None of this changes during play.
/// </summary>
sealed class LaunchZones
{
    // In meters. The precision of the positions.
    const float BlockSize = 16;
    const int MaxBlocks = 3;

    // In meters around each object, in addition to its settings. Objects with a larger range than the maximum may throw players anywhere.
    const float UsualReach = 12, MaxReach = 150;

    // The range of a rotator, and of a tower's beam.
    const float Arm = 30, Beam = 60;

    const float Earth = 30;

    /// <summary>Blocks near anything that makes players faster, and near objects that also move players who stand still.</summary>
    readonly Blocks blocks = new(), moving = new();

    public LaunchZones(World world)
    {
        var springy = world.Prototypes.Values.Where(model => !world.IsTemporary(model))
            .Select(model => (model, Rows: FindRows(model))).Where(entry => entry.Rows.Count > 0)
            .ToDictionary(entry => entry.model, entry => entry.Rows);
        float gravity = Earth;
        foreach (var thing in world.Objects)
        {
            if (thing.WorldObjectType == WorldObjectType.GravityCube)
                gravity = thing.GetSetting<float>("gravity");
            else if (thing.Kind.LaunchesPlayers)
                Add(thing, world);
            if (!blocks.AreAll && world.PrototypeOf(thing) is { } model && springy.TryGetValue(model, out var rows))
                AddCubes(rows, Pose.Of(thing, world));
        }
        Flight = 2 * MovementSpeeds.Thrown * MovementSpeeds.Thrown / gravity;
    }

    /// <summary>How many meters the strongest throw carries a player over level ground.</summary>
    public float Flight { get; }

    /// <summary>Whether anything near a position makes players faster.</summary>
    /// <param name="distance">The distance to check, in meters. It is rounded up, and limited to a few blocks.</param>
    public bool AreNear(Vector3 place, float distance)
    {
        if (blocks.AreAll || blocks.AreNone)
            return blocks.AreAll;
        int around = 1 + (int)MathF.Min(distance / BlockSize, MaxBlocks);
        var (x, y, z) = BlockAt(place);
        for (int i = -around; i <= around; i++)
            for (int j = -around; j <= around; j++)
                for (int k = -around; k <= around; k++)
                    if (blocks.Contains((x + i, y + j, z + k)))
                        return true;
        return false;
    }

    /// <summary>Whether something can move a player who stands still at this position.</summary>
    public bool Move(Vector3 place) => moving.Contains(BlockAt(place));

    static IEnumerable<(int X, int Y, int Z)> BlocksBetween(Vector3 from, Vector3 to)
    {
        int steps = 1 + (int)(Vector3.Distance(from, to) / BlockSize);
        for (int step = 0; step <= steps; step++)
            yield return BlockAt(Vector3.Lerp(from, to, (float)step / steps));
    }

    static (int X, int Y, int Z) BlockAt(Vector3 place) => ((int)MathF.Floor(place.X / BlockSize), (int)MathF.Floor(place.Y / BlockSize),
        (int)MathF.Floor(place.Z / BlockSize));

    void Add(WorldObjectNode thing, World world)
    {
        if (blocks.AreAll && moving.AreAll)
            return;
        var place = Pose.Of(thing, world).Position;
        float reach = UsualReach + ReachOf(thing);
        IEnumerable<(int, int, int)> around;
        // The platform moves between these positions.
        if (thing.Kind.Blueprint == BlueprintType.MovingPlatform && world.Find(thing.GroupId) is { } group)
            around = group.Members.SelectMany(stop => BlocksBetween(place, Pose.Of(stop, world).Position));
        else if (reach <= MaxReach)
            around = BlocksAround(place, reach);
        else
        {
            blocks.AreAll = true;
            return;
        }
        blocks.Add(around);
        // The others don't move until a player takes them.
        if (thing.Kind.Travel == Travel.None
            && thing.WorldObjectType is not (WorldObjectType.WorldObjectSpawnerVehicle or WorldObjectType.PickupCubeGun))
            moving.Add(around);
    }

    static IEnumerable<(int, int, int)> BlocksAround(Vector3 place, float reach)
    {
        var (low, high) = (BlockAt(place - new Vector3(reach)), BlockAt(place + new Vector3(reach)));
        for (int x = low.X; x <= high.X; x++)
            for (int y = low.Y; y <= high.Y; y++)
                for (int z = low.Z; z <= high.Z; z++)
                    yield return (x, y, z);
    }

    static float ReachOf(WorldObjectNode thing) => thing.WorldObjectType switch
    {
        WorldObjectType.WindTurbine => thing.GetSetting<float>("windSize"),
        WorldObjectType.AdvancedGhost => OculusTerritory.Of(thing).Roam,
        WorldObjectType.SentryGun => Beam,
        // A player with a cube gun can build such cubes anywhere.
        WorldObjectType.PickupCubeGun => thing.Data?.GetValueOrDefault("itemData") is DataDictionary item
            && item.GetValueOrDefault("material") is byte material && material < Materials.Count && !Materials.Throws(material)
            ? 0 : float.PositiveInfinity,
        _ => thing.Kind.Blueprint switch
        {
            BlueprintType.Movable => Blueprints.Settings(thing.Data)?.GetValueOrDefault("Distance") as float? ?? float.PositiveInfinity,
            BlueprintType.Rotator => Arm,
            _ => 0,
        },
    };

    /// <summary>The first and last cell of each row of cubes that make players faster.</summary>
    static List<(IntVector First, IntVector Last)> FindRows(Prototype model)
    {
        var rows = new List<(IntVector, IntVector)>();
        foreach (var row in new CubeRowReader(model.Rows))
            for (var face = Face.Top; face <= Face.Right; face++)
                if (Materials.Throws(row.Cube[face]))
                {
                    rows.Add((row.Start, row.Start + new IntVector(row.Length - 1, 0, 0)));
                    break;
                }
        return rows;
    }

    void AddCubes(List<(IntVector First, IntVector Last)> rows, Pose pose)
    {
        blocks.Add(rows.SelectMany(row => BlocksBetween(PlaceOf(row.First), PlaceOf(row.Last))));

        Vector3 PlaceOf(IntVector cell) =>
            pose.Position + Vector3.Transform(new Vector3(cell.X, cell.Y, cell.Z) * pose.Scale, pose.Rotation);
    }

    /// <summary>
    /// A set of blocks. Builders can quickly create copies of copies, and paths from one end of the world to the other. If these take too
    /// long to check or too much memory, the set contains all blocks.
    /// </summary>
    sealed class Blocks
    {
        const int MaxChecks = 2_000_000, MaxCount = 100_000;

        readonly HashSet<(int, int, int)> known = [];
        int checks;

        public bool AreAll { get; set; }

        public bool AreNone => known.Count == 0;

        public bool Contains((int, int, int) block) => AreAll || known.Contains(block);

        public void Add(IEnumerable<(int, int, int)> more)
        {
            if (AreAll)
                return;
            foreach (var block in more)
            {
                known.Add(block);
                if (++checks < MaxChecks && known.Count <= MaxCount)
                    continue;
                AreAll = true;
                known.Clear();
                known.TrimExcess();
                return;
            }
        }
    }
}
