using System.Collections;
using System.Diagnostics;
using System.Numerics;
using Pavuro.Client.Logic;
using Pavuro.Client.Physics;
using Pavuro.Client.Session;
using Pavuro.Client.World;
using Pavuro.Cubes;
using Pavuro.Engine;
using Pavuro.Foundation;
using Pavuro.Model;

namespace Pavuro.Stage;

/// <summary>
/// Finds walkable paths over everything in the world, with jumps where necessary. Samples the ground with rays, a few in each frame.
/// </summary>
/// <param name="self">Ids that rays ignore: those of the player's own avatar.</param>
sealed class Pathfinder(HashSet<int> self)
{
    /// <summary>
    /// In meters: maximum height of a step and of a jump, maximum fall without damage, and maximum jump distance on the level and upwards.
    /// </summary>
    const float Step = 0.8f, Leap = 3, Drop = 7, MaxJump = 6, MaxJumpUp = 5;

    /// <summary>Height of a body, with some space above the head.</summary>
    const float Height = 2;

    /// <summary>Weight of the remaining distance. Above 1, the search is faster, but the path may not be the shortest.</summary>
    const float Haste = 2;

    const int MaxPlaces = 8000;

    /// <summary>Fraction of the frame time for the search.</summary>
    const double Share = 0.3;

    /// <summary>Meters below the water surface. Deeper paths would take longer than the player's breath lasts.</summary>
    const float MaxDepth = 9;

    readonly Dictionary<(int, int, int), Place> places = [];
    readonly PriorityQueue<Place, float> open = new();

    /// <summary>The path from the start to the goal, or to the nearest reachable position.</summary>
    internal List<(Vector3 Point, bool IsLeap)> Way { get; } = [];

    /// <summary>Bouncy ground at the end of the path that leads to a goal high above it.</summary>
    internal Vector3? Spring { get; private set; }

    internal IEnumerator Find(Vector3 from, Vector3 to)
    {
        places.Clear();
        open.Clear();
        Way.Clear();
        var start = new Place(new(from, Feel(from)?.Mover)) { Cost = 0 };
        var nearest = start;
        open.Enqueue(start, 0);
        long until = Until();
        while (open.TryDequeue(out var place, out _) && places.Count < MaxPlaces)
        {
            if (place.IsDone)
                continue;
            place.IsDone = true;
            if (Distance(place.Point, to) < Distance(nearest.Point, to))
                nearest = place;
            if (Distance(nearest.Point, to) < 1.5f)
                break;
            var knees = place.Point + 0.5f * Vector3.UnitY;
            float room = Hit(knees, Vector3.UnitY, Leap + Height, out var ceiling) ? ceiling.Distance + 0.4f : Leap + Height;
            for (int x = -1; x <= 1; x++)
                for (int z = -1; z <= 1; z++)
                    if ((x, z) != (0, 0))
                        Look(place, room, x, z, to);
            if (Stopwatch.GetTimestamp() < until)
                continue;
            yield return null;
            until = Until();
        }
        var spring = to.Y - nearest.Point.Y < Leap ? null : places.Values.Where(place => place.IsDone && IsWithinSprings(place))
            .MinBy(place => Distance(place.Point, to));
        Spring = spring?.Point;
        nearest = spring ?? nearest;
        for (var place = nearest; place is not null; place = place.Before)
            Way.Add((place.Point, place.IsLeap));
        Way.Reverse();
    }

    /// <summary>Whether there are more springs around a position, because players never bounce straight up.</summary>
    bool IsWithinSprings(Place place)
    {
        const int Room = 2;
        var ((x, y, z), count) = (KeyOf(place.Point), 0);
        for (int aside = -Room; aside <= Room; aside += Room)
            for (int ahead = -2 * Room; ahead <= 2 * Room; ahead += 2 * Room)
                count += places.TryGetValue((x + aside, y, z + ahead), out var other) && other.Ground.IsSpring ? 1 : 0;
        return count == 9;
    }

    static (int, int, int) KeyOf(Vector3 point) => ((int)point.X, (int)MathF.Round(point.Y), (int)point.Z);

    static long Until() => Stopwatch.GetTimestamp() + (long)(Share * Time.RealDelta * Stopwatch.Frequency);

    /// <summary>Heights count double: the foot of a tower isn't near its top.</summary>
    static float Distance(Vector3 one, Vector3 other) => ((one - other) * new Vector3(1, 2, 1)).Length();

    /// <summary>Takes one step in a direction, or jumps over a gap.</summary>
    /// <param name="room">Height below the ceiling.</param>
    void Look(Place from, float room, int x, int z, Vector3 to)
    {
        var here = from.Point;
        float length = new Vector2(x, z).Length();
        for (int i = 1; i * length <= MaxJump; i++)
        {
            var there = new Vector3(MathF.Round(here.X) + x * i, here.Y, MathF.Round(here.Z) + z * i);
            // Jumping onto or off a moving platform needs the right moment, so it isn't part of a path.
            if (Feel(there, MathF.Min(Leap, room)) is not { } ground || ground.Mover != from.Ground.Mover
                || i * length > MaxJumpUp && ground.Point.Y > here.Y + 1)
                continue;
            float climb = ground.Point.Y - here.Y;
            bool isLeap = i > 1 || climb > Step && !IsRamp(here, ground.Point);
            if (!IsFree(here, ground.Point) || isLeap && climb + Height > room)
                return;
            Reach(ground, from, i * length + (isLeap ? 3 : 0) + MathF.Abs(climb) * 0.5f, isLeap, to);
            return;
        }
    }

    /// <summary>Whether the ground is a slope. Players can walk up any surface that isn't vertical.</summary>
    bool IsRamp(Vector3 foot, Vector3 top) =>
        Feel(Vector3.Lerp(foot, top, 0.25f)) is { Point.Y: var below } && Feel(Vector3.Lerp(foot, top, 0.75f)) is { Point.Y: var above }
        && MathF.Max(below - foot.Y, MathF.Max(above - below, top.Y - above)) < Step;

    void Reach(Ground ground, Place from, float cost, bool isLeap, Vector3 to)
    {
        var key = KeyOf(ground.Point);
        if (!places.TryGetValue(key, out var place))
            places.Add(key, place = new(ground));
        if (place.IsDone || place.Cost <= from.Cost + cost)
            return;
        (place.Cost, place.Before, place.IsLeap) = (from.Cost + cost, from, isLeap);
        open.Enqueue(place, place.Cost + Haste * Distance(ground.Point, to));
    }

    /// <summary>Whether there is no wall between two positions, at the height of knees and heads above the higher one.</summary>
    bool IsFree(Vector3 here, Vector3 there)
    {
        float ground = MathF.Max(here.Y, there.Y);
        var way = (there - here) with { Y = 0 };
        return !Hit(here with { Y = ground + 0.5f }, way, way.Length(), out _)
            && !Hit(here with { Y = ground + 1.6f }, way, way.Length(), out _);
    }

    /// <summary>Returns the ground at a position, if it is safe and can be reached with a jump or a harmless fall.</summary>
    /// <param name="above">Height above the position at which the search starts.</param>
    internal Ground? Feel(Vector3 point, float above = Leap)
    {
        bool isGround = Hit(point with { Y = point.Y + above }, -Vector3.UnitY, above + Drop, out var hit);
        if (!isGround || Atmosphere.WaterLevel - hit.Point.Y > MaxDepth)
            return null;
        var material = QBMaterialRepository.Current.GetMaterial(hit.MaterialId);
        return material.ModifierPackageType
            is AvatarModifierPackageType.Fire or AvatarModifierPackageType.Poison or AvatarModifierPackageType.InstantDeath ? null
            : new(point with { Y = hit.Point.Y }, QBGameControllerBase.WOCM.GetWorldObjectClient(hit.WoId)?.Group as QBMovable,
                material.PhysicalProperties.Bouncyness > 0.3f);
    }

    bool Hit(Vector3 from, Vector3 way, float distance, out VoxelHit hit) =>
        CollisionDetection.QBHit(new(from, Vectors.Normalize(way)), out hit, distance, self, (int)LayerFlags.Default);

    sealed class Place(Ground ground)
    {
        public Ground Ground { get; } = ground;

        public Vector3 Point => Ground.Point;

        public float Cost { get; set; } = float.PositiveInfinity;

        public Place? Before { get; set; }

        public bool IsLeap { get; set; }

        public bool IsDone { get; set; }
    }
}

/// <param name="Mover">The moving platform that the ground belongs to.</param>
/// <param name="IsSpring">Whether it bounces players.</param>
readonly record struct Ground(Vector3 Point, QBMovable? Mover = null, bool IsSpring = false)
{
    readonly Vector3 seen = Mover?.CubeModel?.WorldPosition ?? default;

    /// <summary>The current position, if the platform has moved since.</summary>
    internal Vector3 Now => Point + (Mover?.CubeModel?.WorldPosition ?? default) - seen;
}
