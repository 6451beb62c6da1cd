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

namespace Pavuro.Game;

/// <summary>
/// Finds ways for feet over whatever stands in the world, with leaps where nothing else leads on. It feels the ground with rays, a few
/// in each frame.
/// </summary>
/// <param name="self">What rays pass through: the figure of who walks.</param>
sealed class WayFinder(HashSet<int> self)
{
    /// <summary>Metres: what feet climb, what a leap brings up, what nobody is hurt by, the widest leap, and the widest that also leads up.</summary>
    const float Step = 0.6f, Leap = 3, Drop = 7, Widest = 6, WidestUp = 5;

    /// <summary>Who is in a hurry takes the first good way and not the best.</summary>
    const float Haste = 2;

    const int MostPlaces = 8000;

    /// <summary>Of the time of a frame.</summary>
    const double Share = 0.3;

    /// <summary>Half a body stands in the water and swims.</summary>
    const float Draught = 1;

    readonly Dictionary<(int, int, int), Place> places = [];
    readonly PriorityQueue<Place, float> open = new();
    bool isSpring, isMoving;

    /// <summary>From where one stands to where one wants to be, or as near to it as feet come.</summary>
    internal List<(Vector3 Point, bool IsLeap)> Way { get; } = [];

    /// <summary>The way leads all the way.</summary>
    internal bool Arrives { get; private set; }

    /// <summary>Ground at its end that throws up to what lies high above it.</summary>
    internal Vector3? Spring { get; private set; }

    internal IEnumerator Find(Vector3 from, Vector3 to)
    {
        places.Clear();
        open.Clear();
        Way.Clear();
        var ground = from;
        var start = new Place(from) { Cost = 0, IsMoving = Stand(ref ground) && isMoving };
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
            for (int x = -1; x <= 1; x++)
                for (int z = -1; z <= 1; z++)
                    if ((x, z) != (0, 0))
                        Look(place, x, z, to);
            if (Stopwatch.GetTimestamp() < until)
                continue;
            yield return null;
            until = Until();
        }
        Arrives = Distance(nearest.Point, to) < 1.5f;
        var spring = Arrives || to.Y - nearest.Point.Y < Leap ? null : places.Values.Where(place => place.IsDone && IsWithinSprings(place)).MinBy(place => Distance(place.Point, to));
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
                count += places.TryGetValue((x + aside, y, z + ahead), out var other) && other.IsSpring ? 1 : 0;
        return count == 9;
    }

    static (int, int, int) KeyOf(Vector3 point) => ((int)point.X, (int)MathF.Round(point.Y), (int)point.Z);

    static long Until() => Stopwatch.GetTimestamp() + (long)(Share * Time.RealDelta * Stopwatch.Frequency);

    /// <summary>Heights count more: who stands below a tower isn't near its top.</summary>
    static float Distance(Vector3 one, Vector3 other) => ((one - other) * new Vector3(1, 2, 1)).Length();

    /// <summary>One step in a direction, or a leap over what can't be stood on.</summary>
    void Look(Place from, int x, int z, Vector3 to)
    {
        float length = new Vector2(x, z).Length();
        for (int i = 1; i * length <= Widest; i++)
        {
            var there = new Vector3(MathF.Round(from.Point.X) + x * i, from.Point.Y, MathF.Round(from.Point.Z) + z * i);
            // Who wants to leap onto something that moves, or off it, waits for the moment.
            if (!Stand(ref there) || i * length > WidestUp && there.Y > from.Point.Y + 1 || isMoving != from.IsMoving)
                continue;
            if (!IsFree(from.Point, there))
                return;
            bool isLeap = i > 1 || there.Y - from.Point.Y > Step;
            Reach(there, from, i * length + (isLeap ? 3 : 0) + MathF.Abs(there.Y - from.Point.Y) * 0.5f, isLeap, to);
            return;
        }
    }

    void Reach(Vector3 point, Place from, float cost, bool isLeap, Vector3 to)
    {
        var key = KeyOf(point);
        if (!places.TryGetValue(key, out var place))
            places.Add(key, place = new(point) { IsSpring = isSpring, IsMoving = isMoving });
        if (place.IsDone || place.Cost <= from.Cost + cost)
            return;
        (place.Cost, place.Before, place.IsLeap) = (from.Cost + cost, from, isLeap);
        open.Enqueue(place, place.Cost + Haste * Distance(point, to));
    }

    /// <summary>No wall stands between, from the higher of both places at the height of knees and heads.</summary>
    bool IsFree(Vector3 here, Vector3 there)
    {
        float ground = MathF.Max(here.Y, there.Y);
        var way = (there - here) with { Y = 0 };
        return !Hit(here with { Y = ground + 0.5f }, way, way.Length(), out _) && !Hit(here with { Y = ground + 1.6f }, way, way.Length(), out _);
    }

    /// <summary>Brings a point to the ground there, if a leap leads onto it or a fall that hurts nobody, and the ground itself does no harm.</summary>
    internal bool Stand(ref Vector3 point)
    {
        float head = point.Y + Leap;
        bool isGround = Hit(point with { Y = head }, -Vector3.UnitY, Leap + Drop, out var hit);
        if (Atmosphere.WaterLevel is { } water && water - Draught > (isGround ? hit.Point.Y : head - Leap - Drop))
        {
            point.Y = water - Draught;
            return water - Draught < head;
        }
        var material = QBMaterialRepository.Current.GetMaterial(hit.MaterialId);
        isMoving = isGround && QBGameControllerBase.WOCM.GetWorldObjectClient(hit.WoId)?.Group is QBMovable;
        isSpring = isGround && material.PhysicalProperties.Bouncyness > 0.3f;
        if (!isGround || material.ModifierPackageType is AvatarModifierPackageType.Fire or AvatarModifierPackageType.Poison or AvatarModifierPackageType.InstantDeath)
            return false;
        point.Y = hit.Point.Y;
        return true;
    }

    bool Hit(Vector3 from, Vector3 way, float distance, out VoxelHit hit) =>
        CollisionDetection.QBHit(new(from, Vectors.Normalize(way)), out hit, distance, self, (int)LayerFlags.Default);

    sealed class Place(Vector3 point)
    {
        public Vector3 Point { get; } = point;

        public float Cost { get; set; } = float.PositiveInfinity;

        public Place? Before { get; set; }

        public bool IsLeap { get; set; }

        public bool IsDone { get; set; }

        public bool IsSpring { get; init; }

        public bool IsMoving { get; init; }
    }
}
