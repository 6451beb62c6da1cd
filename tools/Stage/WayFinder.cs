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
/// Finds ways for feet over whatever stands in the world, with leaps where nothing else leads on. It feels the ground with rays, a few
/// in each frame.
/// </summary>
/// <param name="self">What rays pass through: the figure of who walks.</param>
sealed class WayFinder(HashSet<int> self)
{
    /// <summary>
    /// Metres: what feet climb, what a leap brings up, what nobody is hurt by, the widest leap, and the widest that also leads up.
    /// </summary>
    const float Step = 0.8f, Leap = 3, Drop = 7, Widest = 6, WidestUp = 5;

    /// <summary>Of a body, with some room over its head.</summary>
    const float Height = 2;

    /// <summary>Who is in a hurry takes the first good way and not the best.</summary>
    const float Haste = 2;

    const int MostPlaces = 8000;

    /// <summary>Of the time of a frame.</summary>
    const double Share = 0.3;

    /// <summary>Below the water's surface: farther down nobody has the breath to walk.</summary>
    const float Deepest = 9;

    readonly Dictionary<(int, int, int), Place> places = [];
    readonly PriorityQueue<Place, float> open = new();

    /// <summary>From where one stands to where one wants to be, or as near to it as feet come.</summary>
    internal List<(Vector3 Point, bool IsLeap)> Way { get; } = [];

    /// <summary>Ground at its end that throws up to what lies high above it.</summary>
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
        while (open.TryDequeue(out var place, out _) && places.Count < MostPlaces)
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

    /// <summary>Nobody bounces straight.</summary>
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

    /// <summary>Heights count more: who stands below a tower isn't near its top.</summary>
    static float Distance(Vector3 one, Vector3 other) => ((one - other) * new Vector3(1, 2, 1)).Length();

    /// <summary>One step in a direction, or a leap over what can't be stood on.</summary>
    /// <param name="room">Under the ceiling.</param>
    void Look(Place from, float room, int x, int z, Vector3 to)
    {
        var here = from.Point;
        float length = new Vector2(x, z).Length();
        for (int i = 1; i * length <= Widest; i++)
        {
            var there = new Vector3(MathF.Round(here.X) + x * i, here.Y, MathF.Round(here.Z) + z * i);
            // Who wants to leap onto something that moves, or off it, waits for the moment.
            if (Feel(there, MathF.Min(Leap, room)) is not { } ground || ground.Mover != from.Ground.Mover
                || i * length > WidestUp && ground.Point.Y > here.Y + 1)
                continue;
            float climb = ground.Point.Y - here.Y;
            bool isLeap = i > 1 || climb > Step && !IsRamp(here, ground.Point);
            if (!IsFree(here, ground.Point) || isLeap && climb + Height > room)
                return;
            Reach(ground, from, i * length + (isLeap ? 3 : 0) + MathF.Abs(climb) * 0.5f, isLeap, to);
            return;
        }
    }

    /// <summary>Feet climb whatever leans back, however steep.</summary>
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

    /// <summary>No wall stands between, from the higher of both places at the height of knees and heads.</summary>
    bool IsFree(Vector3 here, Vector3 there)
    {
        float ground = MathF.Max(here.Y, there.Y);
        var way = (there - here) with { Y = 0 };
        return !Hit(here with { Y = ground + 0.5f }, way, way.Length(), out _)
            && !Hit(here with { Y = ground + 1.6f }, way, way.Length(), out _);
    }

    /// <summary>The ground at a place, if a leap leads onto it or a fall that hurts nobody, and the ground itself does no harm.</summary>
    /// <param name="above">Where it begins to feel for it.</param>
    internal Ground? Feel(Vector3 point, float above = Leap)
    {
        bool isGround = Hit(point with { Y = point.Y + above }, -Vector3.UnitY, above + Drop, out var hit);
        if (!isGround || Atmosphere.WaterLevel - hit.Point.Y > Deepest)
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

/// <param name="Mover">What carries it away.</param>
/// <param name="IsSpring">It throws up who leaps on it.</param>
readonly record struct Ground(Vector3 Point, QBMovable? Mover = null, bool IsSpring = false)
{
    readonly Vector3 seen = Mover?.CubeModel?.WorldPosition ?? default;

    /// <summary>Where it has gone since it was felt.</summary>
    internal Vector3 Now => Point + (Mover?.CubeModel?.WorldPosition ?? default) - seen;
}
