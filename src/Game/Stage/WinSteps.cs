/*
 * Picks one errand at a time for the local avatar and carries it out by feeding key states to the
 * input, frame by frame. Choose decides by the world's winning conditions and returns an
 * enumerator, which its caller steps. For most errands that is GoTo: it searches with a WayFinder,
 * walks the result in Follow, and covers what is left in Strive. Both of these steer through RunTo
 * and LeapTo, which read the avatar's position and velocity anew in each frame. Keys stay as they
 * were last fed, so one phase has to release them before the next. What couldn't be reached is
 * remembered across errands in givenUp.
 */
using System.Collections;
using System.Numerics;
using Pavuro.Client.Avatar;
using Pavuro.Client.GameModes;
using Pavuro.Client.Goals;
using Pavuro.Client.Items;
using Pavuro.Client.Physics;
using Pavuro.Client.Session;
using Pavuro.Client.SpawnRoles;
using Pavuro.Client.World;
using Pavuro.Engine;
using Pavuro.Foundation;
using Pavuro.Model;

namespace Pavuro.Game;

/// <summary>Plays like somebody who wants to win what there is to win in a world. Only keys and the mouse move him.</summary>
static class WinSteps
{
    /// <summary>
    /// Metres from eye to target, beyond which Sees doesn't even cast its ray.
    /// </summary>
    const float Sight = 55;

    /// <summary>Seconds in which he doesn't try again what he couldn't reach.</summary>
    const double Sulk = 60;

    /// <summary>
    /// World object id to the Time.Real at which GoTo gave it up. Entries aren't removed; Nearest
    /// ignores them once Sulk has passed.
    /// </summary>
    static readonly Dictionary<int, double> givenUp = [];

    /// <summary>
    /// There has to be a local avatar before anything here runs, as null isn't checked.
    /// </summary>
    static QBAvatarLocal Avatar => WanderSteps.Avatar!;

    static Vector3 Feet => Avatar.RigidBody.Controller.Transform.Position;

    static HashSet<int> Self => Avatar.WorldIDsRecursive();

    /// <summary>
    /// The order of the tests is the order of importance. The decision is made during this call,
    /// while the body of GoTo starts only with the first MoveNext.
    /// </summary>
    internal static IEnumerator Choose(Random random)
    {
        if (Avatar.IsSeated)
            return WanderSteps.Tap(Key.E);
        var played = WinningConditionControl.All.ToArray();
        // The null that FindStage gives when nothing is left makes GoTo wander instead.
        if (played.OfType<TimeAttackFlagReached>().Any())
            return GoTo(FindStage(), random);
        if (played.OfType<AllCollectiblesCollected>().Any())
            return GoTo(FindNearest(WorldObjectType.CollectibleItem), random);
        // Everything below presumes an opponent; without one he wanders.
        if (FindOpponent() is not { } opponent)
            return WanderSteps.Walk(random);
        // Comes before the fight, so an unarmed player turns to a weapon even with an opponent in
        // sight. If there is none to fetch, he goes on unarmed.
        if (!WanderSteps.IsArmed && FindWeapon() is { } weapon)
            return GoTo(weapon, random);
        if (Sees(opponent))
            return WanderSteps.Fight(opponent, random);
        // The die is cast last, only if there is a flag to go to, and lets one choice in six go
        // there. A flag that asks for more coins than he has sends him to the nearest coin first;
        // one without an amount counts as 0 and is open at once.
        if (played.OfType<FlagReached>().Any() && FindNearest(WorldObjectType.Flag) is { } flag && random.Next(6) == 0)
            return GoTo(QBGameControllerBase.Game.GameCoinManager.GameCoinAmount < (int)(flag.Data!.GetValueOrDefault("gameCoinAmount") ?? 0) ? FindNearest(WorldObjectType.GameCoin) : flag, random);
        // He doesn't see the opponent here, so this trip ends as soon as he does, and the next
        // choice can be to fight.
        return GoTo(opponent, random);
    }

    /// <summary>The next part of a run: its stages were built in their order.</summary>
    static QBWorldObjectClient? FindStage()
    {
        int last = QBGameControllerBase.LocalPlayer.CheckpointWOID;
        // With 12 as the last checkpoint and stages 5, 12, 20 and 31, this gives 20. After the
        // highest id comes the flag. It doesn't go through Nearest, so a stage that was given up
        // is still chosen.
        return All(WorldObjectType.CheckPoint).Where(stage => stage.Id > last).MinBy(stage => stage.Id) ?? All(WorldObjectType.TimeAttackFlag).FirstOrDefault();
    }

    static IEnumerable<QBWorldObjectClient> All(WorldObjectType type) => QBGameControllerBase.WOCM.GetWorldObjectsByType(type);

    static QBWorldObjectClient? FindNearest(WorldObjectType type) => Nearest(All(type));

    static QBWorldObjectClient? FindWeapon() => Nearest(QBGameControllerBase.WOCM.WorldObjects.Values.OfType<QBPickupItemBase>()
        .Where(pickup => pickup.CanPickUp && TemplatePool.PickupTemplateLUT[pickup.Type].Type == AvatarEquipableType.Weapon && pickup.Type is not (AvatarItemType.HealRay or AvatarItemType.MouseGun or AvatarItemType.GrowthGun)));

    static QBWorldObjectClient? FindOpponent()
    {
        var game = QBGameControllerBase.Game;
        // With fewer than two teams everybody else is an opponent. OfType also drops players who
        // have no avatar in the world, for whom the lookup gives null.
        return Nearest(game.QBPlayerContainer.Values.Where(player => player != game.LocalPlayer && (game.TeamManager.TeamCount < 2 || player.Team != game.LocalPlayer.Team))
            .Select(player => QBGameControllerBase.WOCM.GetWorldObjectClient(player.WoId)).OfType<QBAvatar>().Where(avatar => avatar.IsInMode(SpawnRoleModeType.Playing)));
    }

    /// <summary>
    /// Something given up at second 100 is left out until second 160. The default of -Sulk lets
    /// through what was never given up, even at time 0. Nearness is the straight line and not the
    /// length of a way; null if nothing remains.
    /// </summary>
    static QBWorldObjectClient? Nearest(IEnumerable<QBWorldObjectClient> things) => things
        .Where(thing => Time.Real - givenUp.GetValueOrDefault(thing.Id, -Sulk) >= Sulk && !IsTaken(thing))
        .MinBy(thing => Vector3.Distance(thing.WorldPosition, Feet));

    /// <summary>
    /// Only collectibles can count as taken; anything else passes.
    /// </summary>
    static bool IsTaken(QBWorldObjectClient thing) => thing.Component is QBCollectibleObject star && star.Effects.State != CollectibleClientState.Visible;

    static bool Sees(QBWorldObjectClient opponent)
    {
        var (eye, target) = (Feet + 1.6f * Vector3.UnitY, opponent.GetTargetPosition());
        float distance = Vector3.Distance(eye, target);
        // The ray ignores both bodies, so whatever it hits stands between them.
        return distance < Sight && !CollisionDetection.QBHit(new(eye, (target - eye) / distance), out _, distance, [.. Self, .. opponent.WorldIDsRecursive()], (int)LayerFlags.Default);
    }

    /// <summary>Goes there, takes what lies there, and stops for a fight.</summary>
    static IEnumerator GoTo(QBWorldObjectClient? thing, Random random)
    {
        if (thing is null)
        {
            // Inner routines are stepped by hand throughout, with one frame for each of their
            // steps.
            for (var walk = WanderSteps.Walk(random); walk.MoveNext();)
                yield return null;
            yield break;
        }
        var finder = new WayFinder(Self);
        // The goal is fixed here: if the thing moves during the trip, he still goes to where it
        // was.
        var (start, goal) = (Feet, thing.WorldPosition);
        for (var search = finder.Find(Feet, goal); search.MoveNext();)
        {
            yield return null;
            if (!WanderSteps.IsPlaying)
                yield break;
        }
        bool isOpponent = thing is QBAvatar;
        for (var walk = Follow(finder, isOpponent ? () => Sees(thing) : () => false); walk.MoveNext();)
            yield return null;
        // Follow can return in the middle of a run or leap with its keys still held.
        ReleaseAll();
        // Wedged in somewhere: any other way is better.
        if (WanderSteps.IsPlaying && finder.Way.Count > 3 && Vector3.Distance(start, Feet) < 1)
            for (var walk = WanderSteps.Walk(random); walk.MoveNext();)
                yield return null;
        // Way has at least the starting point, so its last element exists. Opponents, and trips
        // that stopped short of the way's end, leave before anything is entered in givenUp.
        if (isOpponent || !WanderSteps.IsPlaying || IsAway(finder.Way[^1].Point, 1.5f))
            yield break;
        for (var last = Strive(finder, goal); last.MoveNext();)
            yield return null;
        ReleaseAll();
        for (var press = WanderSteps.Tap(Key.E); press.MoveNext();)
            yield return null;
        for (var rest = WanderSteps.Pause(0.3f); rest.MoveNext();)
            yield return null;
        // Measured after the pause, from the goal as it was at the start.
        if (WanderSteps.IsPlaying && Vector3.Distance(Feet, goal) > 3)
            givenUp[thing.Id] = Time.Real;
    }

    static IEnumerator Follow(WayFinder finder, Func<bool> isEnough)
    {
        // Seconds for each point of the way, not for the whole of it. After half of them he tries
        // to leap even where the way is walked.
        const double Patience = 2.5;
        // A run ends in a leap before its edge.
        const float Runway = 6;
        var way = finder.Way;
        for (int i = 1; i < way.Count; i++)
        {
            // Skips walked points within the runway to aim at the leap behind them. If points 1 to
            // 3 are walked and point 4 is a leap 5 metres away, i goes from 1 to 4, and LeapTo
            // finds the moment to take off.
            for (int next = i + 1; next < way.Count && !way[i].IsLeap && Away(way[next].Point) < Runway; next++)
                if (way[next].IsLeap)
                    i = next;
            var (point, isLeap) = way[i];
            // Not right onto the edge.
            if (isLeap && i + 1 < way.Count && !way[i + 1].IsLeap)
                point = way[i + 1].Point;
            // During a leap the reach is 0 in the air, so he steers until he has landed instead of
            // moving on while flying over the point. Not playing keeps the loop going so that the
            // test inside ends the whole walk.
            for (double start = Time.Real; !WanderSteps.IsPlaying || IsAway(point, isLeap && !Avatar.RigidBody.Grounded ? 0 : 0.7f);)
            {
                if (!WanderSteps.IsPlaying || isEnough() || Time.Real - start > Patience)
                    yield break;
                if (isLeap || Time.Real - start > Patience / 2)
                    LeapTo(point, finder);
                else
                    RunTo(point);
                yield return null;
            }
        }
    }

    /// <summary>What no way leads to: bounces up to it where the ground throws him, waits at an edge for something to leap onto, and leaps.</summary>
    static IEnumerator Strive(WayFinder finder, Vector3 goal)
    {
        const double Patience = 15;
        Vector3? landing = null;
        for (double start = Time.Real; WanderSteps.IsPlaying && IsAway(goal, 0.7f) && Time.Real - start < Patience;)
        {
            // Bounces until the time in the air suffices, at 8 metres a second, to come within 6
            // metres of the goal. At 20 metres that takes 1.75 seconds; from then on LeapTo steers
            // him over. While the goal's height is out of reach TimeTo is 0, so he keeps bouncing
            // if the goal is over 6 metres away.
            if (finder.Spring is { } spring && 8 * TimeTo(goal.Y) < Away(goal) - 6)
            {
                // Who stands still first bounces straight up.
                bool rises = Input.IsHeld(Key.Space) && !Input.IsHeld(Key.W);
                // Whether he rises is read from the keys of the frame before, so it has to be
                // known before either branch releases them.
                if (Away(spring) > 2 && !rises)
                    RunTo(spring);
                else
                    ReleaseAll();
                var drift = Avatar.RigidBody.Velocity with { Y = 0 };
                // The first jump waits until he hardly drifts; after that Space stays held, even
                // if he comes down away from the spring's middle.
                Input.FeedKey(Key.Space, rises || Away(spring) <= 2 && drift.Length() < 0.3f);
            }
            else if (!Avatar.RigidBody.Grounded)
            {
                // Holds on to the landing chosen on the ground, because the search would give
                // other places as he flies.
                LeapTo(landing ?? goal, finder);
            }
            else if (FindGround(finder, goal, 0, 2, 2) is not null)
            {
                RunTo(goal);
            }
            else if ((landing = FindLanding(finder, goal)) is { } there)
            {
                LeapTo(there, finder);
            }
            else
            {
                // Stands still and searches again in the next frame, when something may have moved
                // within reach.
                ReleaseAll();
            }
            yield return null;
        }
    }

    /// <summary>Something to leap onto that lies nearer to a place, straight ahead or aside.</summary>
    static Vector3? FindLanding(WayFinder finder, Vector3 goal)
    {
        // Tries 0, 20, 40 and 60 degrees to both sides, so the straightest landing wins.
        for (int degrees = 0; degrees <= 60; degrees += 20)
            if ((FindGround(finder, goal, degrees, 2, 5) ?? FindGround(finder, goal, -degrees, 2, 5)) is { } there)
                return there;
        return null;
    }

    /// <param name="degrees">Away from the straight way to the goal.</param>
    /// <param name="from">Metres from here.</param>
    static Vector3? FindGround(WayFinder finder, Vector3 goal, float degrees, int from, int to)
    {
        var ahead = Vector3.Transform(Vectors.Normalize((goal - Feet) with { Y = 0 }), Quaternion.CreateFromAxisAngle(Vector3.UnitY, degrees * (MathF.PI / 180)));
        for (int metres = from; metres <= to; metres++)
        {
            var there = Feet + ahead * metres;
            // Stand also moves the point to the height of the ground. Ground found at 3 metres
            // gives a point 4 metres away, at that height.
            if (finder.Stand(ref there))
                // Not right onto the edge.
                return there + ahead;
        }
        return null;
    }

    static float Away(Vector3 point) => ((point - Feet) with { Y = 0 }).Length();

    /// <summary>
    /// Height has its own, wider limit, as Away measures only along the ground.
    /// </summary>
    static bool IsAway(Vector3 point, float reach) => Away(point) > reach || MathF.Abs(point.Y - Feet.Y) > 2.5f;

    /// <summary>Turns to a place, and goes when he faces it.</summary>
    static bool RunTo(Vector3 point)
    {
        float aside = WanderSteps.TurnTo(point, level: true);
        // Also clears what steering in the air left held, such as S or Space.
        ReleaseAll();
        // At 30 he already runs but doesn't count as facing the point, which keeps LeapTo from
        // taking off askew.
        Input.FeedKey(Key.W, aside < 40);
        return aside < 15;
    }

    /// <summary>Jumps off at the edge, or before it where the run is long enough, and steers in the air.</summary>
    static void LeapTo(Vector3 point, WayFinder finder)
    {
        const float Short = 6;
        var way = (point - Feet) with { Y = 0 };
        float distance = way.Length();
        var (velocity, toward) = (Avatar.RigidBody.Velocity, way / distance);
        // To the right of the way.
        float aside = Vector3.Dot(velocity, new(toward.Z, 0, -toward.X));
        if (Avatar.RigidBody.Grounded)
        {
            var ahead = Feet + toward;
            bool isReady = RunTo(point) && MathF.Abs(aside) < 1;
            Input.FeedKey(Key.W, isReady);
            // Stand fails one metre ahead where the ground ends, which marks the edge. A point
            // nearer than Short needs no run, so he jumps at once.
            Input.FeedKey(Key.Space, isReady && (distance < Short || !finder.Stand(ref ahead)));
            return;
        }
        // Where he would come down now.
        float reach = Vector3.Dot(velocity, toward) * TimeTo(point.Y);
        // Space is held only while he rises and would still fall short. With a reach of 3 metres,
        // W is held for a point 4 metres away, neither W nor S at 2.8, and S at 2.
        Input.FeedKey(Key.Space, velocity.Y > 0 && reach < distance);
        Input.FeedKey(Key.W, reach < distance);
        Input.FeedKey(Key.S, reach > distance + 0.5f);
        Input.FeedKey(Key.A, aside > 0.7f);
        Input.FeedKey(Key.D, aside < -0.7f);
    }

    /// <summary>Seconds until he comes down to a height; 0 when he doesn't get there.</summary>
    static float TimeTo(float height)
    {
        // The later solution of height = feet + speed * t - gravity * t² / 2, which is the one on
        // the way down. With gravity 10 and speed 5, his own height is reached again after (5 + 5)
        // / 10 = 1 second; 2 metres higher makes left -15, above the top of the jump, and gives 0.
        float speed = Avatar.RigidBody.Velocity.Y, left = speed * speed + 2 * QBPhysics.Gravity * (Feet.Y - height);
        return left > 0 ? MathF.Max(0, speed + MathF.Sqrt(left)) / QBPhysics.Gravity : 0;
    }

    /// <summary>
    /// Covers the keys for moving and jumping, not E.
    /// </summary>
    static void ReleaseAll()
    {
        foreach (var key in (ReadOnlySpan<Key>)[Key.W, Key.A, Key.S, Key.D, Key.Space])
            Input.FeedKey(key, false);
    }
}
