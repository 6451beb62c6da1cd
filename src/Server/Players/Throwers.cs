using System.Numerics;
using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>
/// Where a world makes players faster than their legs: at wind, movers and creatures, and on cubes that are slippery, springy or
/// to be jumped off. Nothing of that changes while they play.
/// </summary>
sealed class Throwers
{
    // In metres: so coarsely it is known.
    const float BlockSize = 16;
    const int MostBlocks = 3;

    // Around each, beside what its settings say. What reaches farther may throw players anywhere.
    const float UsualReach = 12, FarthestReach = 150;

    // Of a rotator, and of a tower's beam.
    const float Arm = 30, Beam = 60;

    const float Earth = 30;

    /// <summary>Where there are any, and where there are things that move who stands still.</summary>
    readonly Blocks blocks = new(), moving = new();

    public Throwers(World world)
    {
        var springy = world.Prototypes.Values.Where(model => !world.IsTemporary(model))
            .Select(model => (model, Rows: FindRows(model))).Where(entry => entry.Rows.Count > 0)
            .ToDictionary(entry => entry.model, entry => entry.Rows);
        float gravity = Earth;
        foreach (var thing in world.Objects)
        {
            if (thing.WorldObjectType == WorldObjectType.GravityCube)
                gravity = thing.GetSetting<float>("gravity");
            else if (thing.Kind.Throws)
                Add(thing, world);
            if (!blocks.AreAll && world.PrototypeOf(thing) is { } model && springy.TryGetValue(model, out var rows))
                AddCubes(rows, Pose.Of(thing, world));
        }
        Flight = 2 * Pace.Thrown * Pace.Thrown / gravity;
    }

    /// <summary>How many metres the hardest throw carries somebody over level ground.</summary>
    public float Flight { get; }

    /// <summary>Whether there is one near a place.</summary>
    /// <param name="distance">So far from it, in metres, and a little farther; but no more than a few blocks.</param>
    public bool AreNear(Vector3 place, float distance)
    {
        if (blocks.AreAll || blocks.AreNone)
            return blocks.AreAll;
        int around = 1 + (int)MathF.Min(distance / BlockSize, MostBlocks);
        var (x, y, z) = BlockAt(place);
        for (int i = -around; i <= around; i++)
            for (int j = -around; j <= around; j++)
                for (int k = -around; k <= around; k++)
                    if (blocks.Contains((x + i, y + j, z + k)))
                        return true;
        return false;
    }

    /// <summary>Whether something may move a player who stands still there.</summary>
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
        // It goes from one of these to the next.
        if (thing.Kind.Blueprint == BlueprintType.MovingPlatform && world.Find(thing.GroupId) is { } group)
            around = group.Members.SelectMany(stop => BlocksBetween(place, Pose.Of(stop, world).Position));
        else if (reach <= FarthestReach)
            around = BlocksAround(place, reach);
        else
        {
            blocks.AreAll = true;
            return;
        }
        blocks.Add(around);
        // The others wait for somebody to take them.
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
        WorldObjectType.AdvancedGhost => OculusGround.Of(thing).Roam,
        WorldObjectType.SentryGun => Beam,
        // Whoever has one builds such cubes wherever he is.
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

    /// <summary>Where a model throws: the first and the last cell of each row of such cubes.</summary>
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
    /// Blocks of the world. Copies of copies and ways from one end of it to the other are built in no time: what takes too long to look at,
    /// or is too much to remember, counts as everywhere.
    /// </summary>
    sealed class Blocks
    {
        const int MostLooks = 2_000_000, Most = 100_000;

        readonly HashSet<(int, int, int)> known = [];
        int looks;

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
                if (++looks < MostLooks && known.Count <= Most)
                    continue;
                AreAll = true;
                known.Clear();
                known.TrimExcess();
                return;
            }
        }
    }
}
