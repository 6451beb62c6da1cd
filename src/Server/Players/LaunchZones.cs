using System.Numerics;
using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>
/// Finds the places where a world makes players faster than on foot, and how fast: near wind, movers and NPCs, and on cubes that are
/// slippery, bouncy or made for wall jumps. None of this changes during play. Speeds are in meters per second.
/// </summary>
sealed class LaunchZones
{
    /// <summary>Players who jump from wall to wall become faster with each jump.</summary>
    public const float WallJumping = 40;

    /// <summary>On level ice, players are twice as fast as usual. On slopes, their fall makes them faster.</summary>
    const float Sliding = MovementSpeeds.Walking;

    /// <summary>In meters. The precision of the positions.</summary>
    const float BlockSize = 16;

    /// <summary>In meters. Players don't touch the center of an object, and they move between two reports.</summary>
    const float Near = 8;

    /// <summary>In meters. The maximum distance to check, and the maximum range of an object. Others may throw players anywhere.</summary>
    const float MaxDistance = 48, MaxReach = 150;

    /// <summary>The range of a tower's beam.</summary>
    const float Beam = 60;

    /// <summary>In meters. How high a material with bounciness 1 throws players.</summary>
    const float BounceHeight = 10;

    /// <summary>Movers can be carried by others. Longer chains than this don't exist.</summary>
    const int MaxCarriers = 8;

    const float Earth = 30;

    readonly Blocks blocks = new();

    readonly float gravity = Earth;

    public LaunchZones(World world)
    {
        if (world.Objects.FirstOrDefault(worldObject => worldObject.WorldObjectType == WorldObjectType.GravityCube) is { } cube)
            gravity = cube.GetSetting<float>("gravity");
        var springy = world.Prototypes.Values.Where(model => !world.IsTemporary(model))
            .Select(model => (model, Rows: FindRows(model))).Where(entry => entry.Rows.Count > 0)
            .ToDictionary(entry => entry.model, entry => entry.Rows);
        foreach (var worldObject in world.Objects)
        {
            if (worldObject.Kind.LaunchesPlayers)
                Add(worldObject, world);
            if (!blocks.AreFull && world.PrototypeOf(worldObject) is { } model && springy.TryGetValue(model, out var rows))
                AddCubes(rows, Pose.Of(worldObject, world));
        }
    }

    /// <summary>The speed from falling or sliding down.</summary>
    public float SpeedOfFall(float height) => MathF.Sqrt(2 * gravity * MathF.Max(0, height));

    /// <summary>How many ms it takes until a player lands who was thrown up at this speed.</summary>
    public int DurationOf(float speed) => (int)(2000 * speed / gravity);

    /// <summary>How fast anything near a position can make a player. 0 if there is nothing.</summary>
    /// <param name="distance">How many meters the player can have moved from there.</param>
    public float SpeedNear(Vector3 place, float distance) => blocks.MaxWithin(place, Near + MathF.Min(distance, MaxDistance));

    static IEnumerable<(int X, int Y, int Z)> BlocksBetween(Vector3 from, Vector3 to)
    {
        int steps = 1 + (int)(Vector3.Distance(from, to) / BlockSize);
        for (int step = 0; step <= steps; step++)
            yield return BlockAt(Vector3.Lerp(from, to, (float)step / steps));
    }

    static (int X, int Y, int Z) BlockAt(Vector3 place) => ((int)MathF.Floor(place.X / BlockSize), (int)MathF.Floor(place.Y / BlockSize),
        (int)MathF.Floor(place.Z / BlockSize));

    void Add(WorldObjectNode worldObject, World world)
    {
        var place = Pose.Of(worldObject, world).Position;
        var (speed, reach) = LaunchOf(worldObject, world);
        IEnumerable<(int, int, int)> around;
        // The platform moves between these positions.
        if (worldObject.Kind.Blueprint == BlueprintType.MovingPlatform && world.Find(worldObject.GroupId) is { } group)
            around = group.Members.SelectMany(stop => BlocksBetween(place, Pose.Of(stop, world).Position)).Distinct();
        else if (reach <= MaxReach)
            around = BlocksAround(place, reach);
        else
        {
            blocks.Everywhere = MathF.Max(blocks.Everywhere, speed);
            return;
        }
        blocks.Add(around, speed, addsUp: true);
    }

    static IEnumerable<(int, int, int)> BlocksAround(Vector3 place, float reach)
    {
        var (low, high) = (BlockAt(place - new Vector3(reach)), BlockAt(place + new Vector3(reach)));
        for (int x = low.X; x <= high.X; x++)
            for (int y = low.Y; y <= high.Y; y++)
                for (int z = low.Z; z <= high.Z; z++)
                    yield return (x, y, z);
    }

    /// <summary>How fast an object can make players, and its range in meters.</summary>
    (float Speed, float Reach) LaunchOf(WorldObjectNode worldObject, World world) => worldObject.WorldObjectType switch
    {
        // The speed at the end of its range.
        WorldObjectType.WindTurbine when worldObject.GetSetting<float>("windSize") is var size => (4 + 3 * size, size),
        // Its body and its eye can push the player at the same time.
        WorldObjectType.AdvancedGhost => (MovementSpeeds.Thrown, OculusTerritory.Of(worldObject).Roam),
        WorldObjectType.Explosives => (MovementSpeeds.Thrown, 10),
        // Its beam can make the ground slippery, and its force field throws players back.
        WorldObjectType.SentryGun => (2 * Sliding, Beam),
        // A player with a cube gun can build such cubes anywhere.
        WorldObjectType.PickupCubeGun => worldObject.Data?.GetValueOrDefault("itemData") is DataDictionary item
            && item.GetValueOrDefault("material") is byte material && material < Materials.Count
            ? (LaunchOf(material), float.PositiveInfinity) : (MovementSpeeds.Thrown, float.PositiveInfinity),
        _ when worldObject.Kind.Type == WorldObjectType.Blueprint => LaunchOfMover(worldObject, world),
        _ => (MovementSpeeds.Thrown, 0),
    };

    static (float Speed, float Reach) LaunchOfMover(WorldObjectNode worldObject, World world)
    {
        var (speed, reach) = (0f, 0f);
        var mover = worldObject;
        for (int carriers = 0; mover != null && carriers < MaxCarriers; carriers++)
        {
            var settings = Blueprints.Settings(mover.Data);
            float scale = Pose.Of(mover, world).Scale.X;
            foreach (var part in mover.Members)
                if (world.PrototypeOf(part) is { CubeCount: > 0, Bounds: var (low, high) })
                    reach = MathF.Max(reach, (Vector3.Max(Vector3.Abs(low), Vector3.Abs(high)) * Pose.Of(part, world).Scale).Length());
            speed += scale * Length("Velocity") + reach * Number("AngularSpeed") * Length("AngularDirection");
            reach += Number("Distance");
            mover = settings?.GetValueOrDefault("ParentID") is int carrier ? world.Find(carrier) : null;

            float Number(string name) => settings?.GetValueOrDefault(name) as float? ?? 0;

            float Length(string name) => settings?.GetValueOrDefault(name) is string text ? VectorText.ReadVector(text)?.Length() ?? 0 : 0;
        }
        return (speed, reach);
    }

    /// <summary>The first and last cell of each row of cubes that make players faster, and how fast.</summary>
    List<(IntVector First, IntVector Last, float Speed)> FindRows(Prototype model)
    {
        var rows = new List<(IntVector, IntVector, float)>();
        foreach (var row in new CubeRowReader(model.Rows))
        {
            float speed = 0;
            for (var face = Face.Top; face <= Face.Right; face++)
                speed = MathF.Max(speed, LaunchOf(row.Cube[face]));
            if (speed > 0)
                rows.Add((row.Start, row.Start + new IntVector(row.Length - 1, 0, 0), speed));
        }
        return rows;
    }

    float LaunchOf(int material)
    {
        var (bounciness, isSlippery, hasWallJumps) = Materials.LaunchOf(material);
        return hasWallJumps ? WallJumping : MathF.Max(SpeedOfFall(BounceHeight * bounciness), isSlippery ? Sliding : 0);
    }

    void AddCubes(List<(IntVector First, IntVector Last, float Speed)> rows, Pose pose)
    {
        foreach (var (first, last, speed) in rows)
            blocks.Add(BlocksBetween(PlaceOf(first), PlaceOf(last)), speed, addsUp: false);

        Vector3 PlaceOf(IntVector cell) =>
            pose.Position + Vector3.Transform(new Vector3(cell.X, cell.Y, cell.Z) * pose.Scale, pose.Rotation);
    }

    /// <summary>
    /// How fast players can become in each block. Builders can quickly create copies of copies, and paths from one end of the world to the
    /// other. If these take too long to check or too much memory, players can be thrown everywhere.
    /// </summary>
    sealed class Blocks
    {
        const int MaxChecks = 2_000_000, MaxCount = 100_000;

        readonly Dictionary<(int, int, int), float> speeds = [];
        int checks;

        public float Everywhere { get; set; }

        public bool AreFull => checks == MaxChecks;

        /// <summary>Called for each position that a player reports.</summary>
        public float MaxWithin(Vector3 place, float distance)
        {
            float max = Everywhere;
            if (speeds.Count > 0)
                foreach (var block in BlocksAround(place, distance))
                    max = MathF.Max(max, speeds.GetValueOrDefault(block));
            return max;
        }

        /// <param name="addsUp">Whether several such objects make players faster than one.</param>
        public void Add(IEnumerable<(int, int, int)> more, float speed, bool addsUp)
        {
            if (AreFull)
                return;
            foreach (var block in more)
            {
                float other = speeds.GetValueOrDefault(block);
                speeds[block] = addsUp ? new Vector2(other, speed).Length() : MathF.Max(other, speed);
                if (++checks < MaxChecks && speeds.Count <= MaxCount)
                    continue;
                checks = MaxChecks;
                Everywhere = MovementSpeeds.Thrown;
                speeds.Clear();
                speeds.TrimExcess();
                return;
            }
        }
    }
}
