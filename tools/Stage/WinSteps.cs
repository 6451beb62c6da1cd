/*
 * Decides what the avatar does next from the winning conditions of the world, and returns it as a
 * coroutine. Choose asks the finders for a target, and GoTo runs there, presses the key that takes
 * it and judges whether that worked. Targets that weren't reached are noted in givenUp, which
 * Nearest consults, so that the next choice falls on something else. The avatar must exist when
 * Choose is called.
 */
using System.Collections;
using System.Numerics;
using Pavuro.Client.Avatars;
using Pavuro.Client.GameModes;
using Pavuro.Client.Goals;
using Pavuro.Client.Items;
using Pavuro.Client.Logic;
using Pavuro.Client.Physics;
using Pavuro.Client.Roles;
using Pavuro.Client.Session;
using Pavuro.Client.World;
using Pavuro.Engine;
using Pavuro.Foundation;
using Pavuro.Model;

namespace Pavuro.Stage;

/// <summary>Plays to win the current world. Only uses keys and mouse.</summary>
static class WinSteps
{
    /// <summary>Seconds before trying an unreachable target again.</summary>
    const double RetryDelay = 60;

    /// <summary>Seconds after which an opponent counts as unreachable.</summary>
    const double MaxApproachTime = 10;

    /// <summary>
    /// From the id of an object to the time it was given up. Nothing is removed: entries lose their
    /// effect when RetryDelay has passed.
    /// </summary>
    static readonly Dictionary<int, double> givenUp = [];

    /// <summary>
    /// Needs a living avatar. After a wait, check RandomPlaySteps.IsPlaying before using this or
    /// anything built on it.
    /// </summary>
    static QBAvatarLocal Avatar => RandomPlaySteps.Avatar!;

    static Vector3 Feet => Avatar.RigidBody.Controller.Transform.Position;

    static HashSet<int> Self => Avatar.WorldIDsRecursive();

    /// <summary>Maximum distance in meters at which the current weapon is useful.</summary>
    static float Reach => Avatar.CurrentPickup.OrNull() is { } item && Weapon.Of(item.Type) is { Range: < 50 } weapon
        ? weapon.Range - 5
        : 55;

    /// <summary>
    /// The order of the checks is the priority: leaving a seat, time attack, collecting, finding a
    /// weapon, fighting, and then flags or the search for an opponent. The first two goals return
    /// even without a target, since GoTo then just walks around.
    /// </summary>
    internal static IEnumerator Choose(Random random)
    {
        if (Avatar.IsSeated)
            return StageSteps.Press(Key.E);
        var played = WinningConditionControl.All.ToArray();
        if (played.OfType<TimeAttackFlagReached>().Any())
            return GoTo(FindStage(), random);
        if (played.OfType<AllCollectiblesCollected>().Any())
            return GoTo(FindErrand() ?? FindStar(), random);
        var opponent = played.OfType<OculusKillLimit>().Any() ? FindNearest(WorldObjectType.AdvancedGhost) : FindOpponent();
        // Comes before the fight, so an unarmed avatar goes for a weapon even with an opponent in
        // sight.
        if (!RandomPlaySteps.IsArmed && FindWeapon() is { } weapon)
            return GoTo(weapon, random);
        if (opponent is not null && Sees(opponent))
            return RandomPlaySteps.Fight(opponent, random);
        // Without an opponent it always tries the flag; with one out of sight, in about half of
        // the calls. If no flag is found, the last line decides.
        if (played.OfType<FlagReached>().Any() && (opponent is null || random.Next(2) == 0) && FindFlag() is { } flag)
            return GoTo(flag, random);
        return opponent is null ? RandomPlaySteps.Walk(random) : GoTo(opponent, random);
    }

    /// <summary>Finds the flag of another team, or a coin to buy it with.</summary>
    static QBWorldObjectClient? FindFlag()
    {
        // Keeps flags without a team number, and those whose number is the local player's team.
        var flag = Nearest(All(WorldObjectType.Flag)
            .Where(flag => flag.Data!.GetValueOrDefault("team") is not int team || (QBTeam)team == QBGameControllerBase.LocalPlayer.Team));
        // With 7 coins a flag for 10 is too dear, and with 10 it isn't. A flag without a price, or
        // no flag at all, is never dear.
        bool isDear = flag?.Data!.GetValueOrDefault("gameCoinAmount") is int price
            && QBGameControllerBase.Game.GameCoinManager.GameCoinAmount < price;
        return isDear ? FindNearest(WorldObjectType.GameCoin) : flag;
    }

    /// <summary>Finds the next checkpoint of a time attack. Checkpoints were built in their order.</summary>
    static QBWorldObjectClient? FindStage()
    {
        // With checkpoints 12, 20 and 31 and 20 as the last one, 31 is next; after 31 only the
        // final flag is left. This doesn't go through Nearest, so givenUp has no influence here.
        int last = QBGameControllerBase.LocalPlayer.CheckpointWOID;
        return All(WorldObjectType.CheckPoint).Where(stage => stage.Id > last).MinBy(stage => stage.Id)
            ?? All(WorldObjectType.TimeAttackFlag).FirstOrDefault();
    }

    /// <summary>Delivery tasks can give access to other targets. Finds first the item to deliver, then its destination.</summary>
    static QBWorldObjectClient? FindErrand()
    {
        int? carried = (Avatar.CurrentPickup.OrNull() as PickupItemCollectTheItem)?.CollectableId;
        // Each open errand offers one target: its destination if its item is being carried,
        // otherwise the item. Carrying nothing, or something else, makes carried null, which
        // equals no id.
        return Nearest(from errand in All(WorldObjectType.CollectTheItem).OfType<CollectTheItem>()
            where errand.DropOff is { IsUsedUp: false } && errand.Collectable is { Original: not null }
            select carried == errand.Collectable!.Id ? errand.DropOff : (QBWorldObjectClient)errand.Collectable.Original!);
    }

    /// <summary>Finds the nearest star, or the teleporter that leads to it. Stars behind a closed teleporter come last.</summary>
    static QBWorldObjectClient? FindStar()
    {
        const float Near = 15;
        int stars = QBGameControllerBase.LocalPlayer.GetGameStat(GameStatCounterType.Collectible);
        var ways = All(WorldObjectType.Teleporter).OfType<QBTeleporter>().Where(end => end.Target is not null).ToArray();
        // A star without a teleporter counts as accessible. Only if no such star is left does the
        // second search include those behind closed teleporters.
        var star = Nearest(All(WorldObjectType.CollectibleItem).Where(star => FindWay(star) is not { } way || IsOpen(way)))
            ?? FindNearest(WorldObjectType.CollectibleItem);
        return star is not null && FindWay(star) is { } open && IsOpen(open) ? open : star;

        // A teleporter helps only if it ends near the star while both its entrance and the avatar
        // are far away. Once the avatar has come out within 15 meters of the star, this gives null
        // and the star itself becomes the target.
        QBTeleporter? FindWay(QBWorldObjectClient star) =>
            Array.Find(ways, end => Vector3.Distance(end.Target!.WorldPosition, star.WorldPosition) < Near
            && Vector3.Distance(Feet, star.WorldPosition) > Near && Vector3.Distance(end.WorldPosition, star.WorldPosition) > Near);

        // Without a number of stars it is open to everybody. One that needs 5 opens with exactly
        // 5.
        bool IsOpen(QBTeleporter end) => end.Data!.GetValueOrDefault("starAmount") is not int needed || needed <= stars;
    }

    static IEnumerable<QBWorldObjectClient> All(WorldObjectType type) => QBGameControllerBase.WOCM.GetWorldObjectsByType(type);

    static QBWorldObjectClient? FindNearest(WorldObjectType type) => Nearest(All(type));

    /// <summary>
    /// Leaves out weapons with an effect of their own and those that heal or change the size of who
    /// is hit.
    /// </summary>
    static QBWorldObjectClient? FindWeapon() => Nearest(QBGameControllerBase.WOCM.WorldObjects.Values.OfType<QBPickupItemBase>()
        .Where(pickup => pickup.CanPickUp
            && ItemKinds.Of(pickup.Type)
                is Weapon { Effect: null,
                    Modifier: not (AvatarModifierPackageType.RayHeal or AvatarModifierPackageType.Shrunken
                        or AvatarModifierPackageType.Enlarged) }));

    /// <summary>
    /// With fewer than two teams everybody else is an opponent. Players without an avatar in the
    /// world drop out at OfType.
    /// </summary>
    static QBWorldObjectClient? FindOpponent()
    {
        var game = QBGameControllerBase.Game;
        return Nearest(game.Players.Where(
            player => player != game.LocalPlayer && (game.TeamManager.TeamCount < 2 || player.Team != game.LocalPlayer.Team))
            .Select(player => QBGameControllerBase.WOCM.GetWorldObjectClient(player.WoId)).OfType<QBAvatar>()
            .Where(avatar => avatar.IsInMode(SpawnRoleModeType.Playing)));
    }

    /// <summary>
    /// Something given up at second 100 is passed over until 160. The default of -RetryDelay lets
    /// through what was never given up, even in the first minute. Null if nothing remains.
    /// </summary>
    static QBWorldObjectClient? Nearest(IEnumerable<QBWorldObjectClient> things) => things
        .Where(thing => Time.Real - givenUp.GetValueOrDefault(thing.Id, -RetryDelay) >= RetryDelay && !IsTaken(thing))
        .MinBy(thing => Vector3.Distance(thing.WorldPosition, Feet));

    static bool IsTaken(QBWorldObjectClient thing) =>
        thing is QBReachable { IsReachable: false }
            || thing.Component is QBCollectibleObject star && star.Effects.State != CollectibleClientState.Visible;

    static bool Sees(QBWorldObjectClient opponent)
    {
        var (eye, target) = (Feet + 1.6f * Vector3.UnitY, RandomPlaySteps.Chest(opponent));
        float distance = Vector3.Distance(eye, target);
        // The ray ignores both bodies, because otherwise it would hit the opponent himself and
        // report a wall. A weapon with a range of 20 sees up to 15 meters; without one, or from a
        // range of 50 on, it is 55.
        return distance < Reach
            && !CollisionDetection.QBHit(new(eye, (target - eye) / distance), out _, distance, [.. Self, .. opponent.WorldIDsRecursive()],
                (int)LayerFlags.Default);
    }

    /// <summary>Goes to an object, takes it, and stops for fights.</summary>
    static IEnumerator GoTo(QBWorldObjectClient? thing, Random random)
    {
        if (thing is null)
        {
            yield return RandomPlaySteps.Walk(random);
            yield break;
        }
        // Start and goal are fixed here. An opponent may move on, but the run still leads to where
        // he stood.
        var (runner, start, goal) = (new Runner(Avatar), Feet, thing.WorldPosition);
        bool isOpponent = thing is QBAvatar || thing.WorldObjectType == WorldObjectType.AdvancedGhost;
        double started = Time.Real;
        // The run to an opponent ends as soon as he can be seen, so that the next choice can be a
        // fight.
        yield return runner.GoTo(goal, isOpponent ? () => Sees(thing) : static () => false);
        // The avatar may have stopped playing during the run, and Feet must not be read then.
        if (!RandomPlaySteps.IsPlaying)
            yield break;
        if (isOpponent)
        {
            // Gives up at the foot of a cliff after a while, and respawns.
            if (!Sees(thing) && Vector3.Distance(start, goal) - Vector3.Distance(Feet, goal) < 1)
                yield return Time.Real - started > MaxApproachTime ? StageSteps.Press(Key.K) : RandomPlaySteps.Walk(random);
            yield break;
        }
        // Stuck: any other direction is better.
        if (Vector3.Distance(start, Feet) < 1)
            yield return RandomPlaySteps.Walk(random);
        yield return StageSteps.Press(Key.E);
        // Leaves time for the key to act before the distance is judged.
        yield return StageSteps.Wait(0.3f);
        // Coming 5 meters closer is enough to keep the target. From 20 meters away it is given up
        // if more than 15 remain; from 6 meters away, if more than 3 remain.
        if (RandomPlaySteps.IsPlaying && Vector3.Distance(Feet, goal) > MathF.Max(3, Vector3.Distance(start, goal) - 5))
            givenUp[thing.Id] = Time.Real;
    }
}
