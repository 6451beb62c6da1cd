using System.Collections;
using System.Numerics;
using Pavuro.Client.Avatar;
using Pavuro.Client.GameModes;
using Pavuro.Client.Goals;
using Pavuro.Client.Items;
using Pavuro.Client.Logic;
using Pavuro.Client.Physics;
using Pavuro.Client.Session;
using Pavuro.Client.SpawnRoles;
using Pavuro.Client.World;
using Pavuro.Engine;
using Pavuro.Foundation;
using Pavuro.Model;

namespace Pavuro.Stage;

/// <summary>Plays like somebody who wants to win what there is to win in a world. Only keys and the mouse move him.</summary>
static class WinSteps
{
    /// <summary>Seconds in which he doesn't try again what he couldn't reach.</summary>
    const double Sulk = 60;

    /// <summary>Seconds after which he believes that no way leads to an opponent.</summary>
    const double LongestStrife = 10;

    static readonly Dictionary<int, double> givenUp = [];

    static QBAvatarLocal Avatar => WanderSteps.Avatar!;

    static Vector3 Feet => Avatar.RigidBody.Controller.Transform.Position;

    static HashSet<int> Self => Avatar.WorldIDsRecursive();

    /// <summary>Metres from which his weapon is of use.</summary>
    static float Reach => Avatar.CurrentPickup.OrNone() is { } item && Weapon.Of(item.Type) is { Range: < 50 } weapon
        ? weapon.Range - 5
        : 55;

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
        if (!WanderSteps.IsArmed && FindWeapon() is { } weapon)
            return GoTo(weapon, random);
        if (opponent is not null && Sees(opponent))
            return WanderSteps.Fight(opponent, random);
        if (played.OfType<FlagReached>().Any() && (opponent is null || random.Next(2) == 0) && FindFlag() is { } flag)
            return GoTo(flag, random);
        return opponent is null ? WanderSteps.Walk(random) : GoTo(opponent, random);
    }

    /// <summary>That of the others, or a coin for it.</summary>
    static QBWorldObjectClient? FindFlag()
    {
        var flag = Nearest(All(WorldObjectType.Flag)
            .Where(flag => flag.Data!.GetValueOrDefault("team") is not int team || (QBTeam)team == QBGameControllerBase.LocalPlayer.Team));
        bool isDear = flag?.Data!.GetValueOrDefault("gameCoinAmount") is int price
            && QBGameControllerBase.Game.GameCoinManager.GameCoinAmount < price;
        return isDear ? FindNearest(WorldObjectType.GameCoin) : flag;
    }

    /// <summary>The next part of a run: its stages were built in their order.</summary>
    static QBWorldObjectClient? FindStage()
    {
        int last = QBGameControllerBase.LocalPlayer.CheckpointWOID;
        return All(WorldObjectType.CheckPoint).Where(stage => stage.Id > last).MinBy(stage => stage.Id)
            ?? All(WorldObjectType.TimeAttackFlag).FirstOrDefault();
    }

    /// <summary>What is to be carried somewhere opens the way to other things: first the thing itself, then the place.</summary>
    static QBWorldObjectClient? FindErrand()
    {
        int? carried = (Avatar.CurrentPickup.OrNone() as PickupItemCollectTheItem)?.CollectableId;
        return Nearest(from errand in All(WorldObjectType.CollectTheItem).OfType<CollectTheItem>()
            where errand.DropOff is { IsUsedUp: false } && errand.Collectable is { Original: not null }
            select carried == errand.Collectable!.Id ? errand.DropOff : (QBWorldObjectClient)errand.Collectable.Original!);
    }

    /// <summary>The nearest star, or the teleporter that leads to it. Those behind one that is still closed come last.</summary>
    static QBWorldObjectClient? FindStar()
    {
        const float Near = 15;
        int stars = QBGameControllerBase.LocalPlayer.GetGameStat(GameStatCounterType.Collectible);
        var ways = All(WorldObjectType.Teleporter).OfType<QBTeleporter>().Where(end => end.Target is not null).ToArray();
        var star = Nearest(All(WorldObjectType.CollectibleItem).Where(star => FindWay(star) is not { } way || IsOpen(way)))
            ?? FindNearest(WorldObjectType.CollectibleItem);
        return star is not null && FindWay(star) is { } open && IsOpen(open) ? open : star;

        QBTeleporter? FindWay(QBWorldObjectClient star) =>
            Array.Find(ways, end => Vector3.Distance(end.Target!.WorldPosition, star.WorldPosition) < Near
            && Vector3.Distance(Feet, star.WorldPosition) > Near && Vector3.Distance(end.WorldPosition, star.WorldPosition) > Near);

        bool IsOpen(QBTeleporter end) => end.Data!.GetValueOrDefault("starAmount") is not int needed || needed <= stars;
    }

    static IEnumerable<QBWorldObjectClient> All(WorldObjectType type) => QBGameControllerBase.WOCM.GetWorldObjectsByType(type);

    static QBWorldObjectClient? FindNearest(WorldObjectType type) => Nearest(All(type));

    static QBWorldObjectClient? FindWeapon() => Nearest(QBGameControllerBase.WOCM.WorldObjects.Values.OfType<QBPickupItemBase>()
        .Where(pickup => pickup.CanPickUp
            && ItemKinds.Of(pickup.Type)
                is Weapon { Effect: null,
                    Modifier: not (AvatarModifierPackageType.RayHeal or AvatarModifierPackageType.Shrunken
                        or AvatarModifierPackageType.Enlarged) }));

    static QBWorldObjectClient? FindOpponent()
    {
        var game = QBGameControllerBase.Game;
        return Nearest(game.Players.Where(
            player => player != game.LocalPlayer && (game.TeamManager.TeamCount < 2 || player.Team != game.LocalPlayer.Team))
            .Select(player => QBGameControllerBase.WOCM.GetWorldObjectClient(player.WoId)).OfType<QBAvatar>()
            .Where(avatar => avatar.IsInMode(SpawnRoleModeType.Playing)));
    }

    static QBWorldObjectClient? Nearest(IEnumerable<QBWorldObjectClient> things) => things
        .Where(thing => Time.Real - givenUp.GetValueOrDefault(thing.Id, -Sulk) >= Sulk && !IsTaken(thing))
        .MinBy(thing => Vector3.Distance(thing.WorldPosition, Feet));

    static bool IsTaken(QBWorldObjectClient thing) =>
        thing is QBReachable { IsReachable: false }
            || thing.Component is QBCollectibleObject star && star.Effects.State != CollectibleClientState.Visible;

    static bool Sees(QBWorldObjectClient opponent)
    {
        var (eye, target) = (Feet + 1.6f * Vector3.UnitY, WanderSteps.Chest(opponent));
        float distance = Vector3.Distance(eye, target);
        return distance < Reach
            && !CollisionDetection.QBHit(new(eye, (target - eye) / distance), out _, distance, [.. Self, .. opponent.WorldIDsRecursive()],
                (int)LayerFlags.Default);
    }

    /// <summary>Goes there, takes what lies there, and stops for a fight.</summary>
    static IEnumerator GoTo(QBWorldObjectClient? thing, Random random)
    {
        if (thing is null)
        {
            yield return WanderSteps.Walk(random);
            yield break;
        }
        var (runner, start, goal) = (new Runner(Avatar), Feet, thing.WorldPosition);
        bool isOpponent = thing is QBAvatar || thing.WorldObjectType == WorldObjectType.AdvancedGhost;
        double started = Time.Real;
        yield return runner.GoTo(goal, isOpponent ? () => Sees(thing) : static () => false);
        if (!WanderSteps.IsPlaying)
            yield break;
        if (isOpponent)
        {
            // Nobody climbs a cliff: who has strived long enough at its foot begins anew.
            if (!Sees(thing) && Vector3.Distance(start, goal) - Vector3.Distance(Feet, goal) < 1)
                yield return Time.Real - started > LongestStrife ? StageSteps.Press(Key.K) : WanderSteps.Walk(random);
            yield break;
        }
        // Wedged in somewhere: any other way is better.
        if (Vector3.Distance(start, Feet) < 1)
            yield return WanderSteps.Walk(random);
        yield return StageSteps.Press(Key.E);
        yield return StageSteps.Wait(0.3f);
        if (WanderSteps.IsPlaying && Vector3.Distance(Feet, goal) > MathF.Max(3, Vector3.Distance(start, goal) - 5))
            givenUp[thing.Id] = Time.Real;
    }
}
