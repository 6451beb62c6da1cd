/*
 * Plays by itself through the steps wander and win. Both use Play, which chooses one action after
 * another, runs it frame by frame and cuts it off when the time is up or the round is over. While
 * the keys don't control the avatar, it presses a button of the covering screen instead. Actions
 * may leave keys down, because Play releases them after each one. The actions rely on an existing
 * avatar, which Play checks through IsPlaying before it chooses one.
 */
using System.Collections;
using System.Numerics;
using Pavuro.Client.Avatars;
using Pavuro.Client.GameModes;
using Pavuro.Client.Items;
using Pavuro.Client.Logic;
using Pavuro.Client.Roles;
using Pavuro.Client.Session;
using Pavuro.Client.UI;
using Pavuro.Client.World;
using Pavuro.Engine;
using Pavuro.Model;

namespace Pavuro.Stage;

/// <summary>Plays randomly for a while, like a new player who tries everything.</summary>
static class RandomPlaySteps
{
    const float Sight = 45;

    /// <summary>
    /// Visit goes to objects of these types, in addition to those whose kind has a way to travel.
    /// </summary>
    static readonly WorldObjectType[] sights =
    [
        WorldObjectType.PlayModeAvatar, WorldObjectType.CollectibleItem, WorldObjectType.GameCoinChest,
        WorldObjectType.WorldObjectSpawnerVehicle, WorldObjectType.UseLever, WorldObjectType.PressurePlate, WorldObjectType.Flag,
        WorldObjectType.TimeAttackFlag, WorldObjectType.CheckPoint, WorldObjectType.Goal,
    ];

    internal static void Register()
    {
        StageSteps.Register("wander", (_, words) => Play(words.Number(1), Wander, static () => false));
        StageSteps.Register("win", (_, words) => Win(words.Number(1)));
    }

    /// <summary>
    /// Null before the game is initialized or while there is no avatar, so that IsPlaying can be
    /// asked at any time.
    /// </summary>
    internal static QBAvatarLocal? Avatar => QBGameControllerBase.IsInitialized ? QBGameControllerBase.LocalPlayerOrNull?.PlayAvatar : null;

    /// <summary>Whether the player holds an item.</summary>
    internal static bool IsArmed => Avatar!.CurrentPickup.OrNull() is { Type: not AvatarItemType.Hand };

    /// <summary>Whether the keys control the player's avatar.</summary>
    internal static bool IsPlaying => Avatar is { } avatar && avatar.IsInMode(SpawnRoleModeType.Playing)
        && !QBGameControllerBase.FlagDebriefingControl.IsInFlagDebriefing && QBGameControllerBase.PlayModeUI is { InLobbyState: false }
        && Input.CursorLocked && InputField.Active is null;

    // wander 60 | win 60
    static IEnumerator Play(float seconds, Func<Random, IEnumerator> choose, Func<bool> isOver)
    {
        var random = new Random();
        for (double end = Time.Real + seconds; Time.Real < end && !isOver();)
        {
            // The action is advanced by hand rather than yielded, so that it can be abandoned
            // between any two frames.
            var next = StageScript.Run(IsPlaying ? choose(random) : PressOn());
            while (next.MoveNext() && Time.Real < end && !isOver())
                yield return null;
            // The last input takes effect in the next frame.
            yield return null;
            // An abandoned action can't clean up after itself, and Walk, Drive and Fight don't
            // release all their keys. Without this loop, they would stay down during the next
            // action.
            for (var key = Key.None; key <= Key.MouseMiddle; key++)
                if (Input.IsHeld(key))
                    StageSteps.Hands.Press(key, false);
            // Gives the releases a frame of their own before the next action presses keys.
            yield return null;
        }
    }

    static IEnumerator Win(float seconds)
    {
        bool isOver = false;
        // Once the condition was true, isOver stays true, even if the condition is false again
        // when the result is checked below.
        yield return Play(seconds, WinSteps.Choose, () => isOver |= StageSteps.Conditions["roundend"]());
        if (!isOver)
            throw new StageException($"the round didn't end within {seconds} seconds.");
    }

    /// <summary>
    /// Unarmed, the player fetches a weapon in 1 of 7 cases and walks in 4. Armed with an opponent
    /// in sight, he fights in 3 and walks in 2; without an opponent, those 3 become walks too.
    /// </summary>
    static IEnumerator Wander(Random random) => Avatar!.IsSeated ? Drive(random)
        : random.Next(7) switch
        {
            6 => Visit(random),
            0 when !IsArmed => FetchWeapon(random),
            0 or 1 or 2 when IsArmed && FindOpponent() is { } opponent => Fight(opponent, random),
            3 => Use(),
            _ => Walk(random),
        };

    /// <summary>Presses the main button of the screen that covers the world.</summary>
    static IEnumerator PressOn()
    {
        // Play repeats this until the player has control, so the wait also limits the presses to
        // about one per second.
        yield return StageSteps.Wait(1);
        // The buttons of bars have a key of their own. The Return key opens the chat there, and closes it again.
        bool isBeforeBar = InputField.Active is null && Scenes.FindFirst<UIStack>() is { HasBar: true };
        yield return StageSteps.Press(isBeforeBar ? Key.Space : Key.Return);
    }

    internal static IEnumerator Walk(Random random)
    {
        yield return StageSteps.Look(random.Next(-70, 70), 0);
        StageSteps.Hands.Press(Key.W, true);
        for (double end = Time.Real + 1 + 3 * random.NextDouble(); Time.Real < end && IsPlaying;)
        {
            // Drawn anew in each frame, so a jump mostly holds the key for a single frame. At 60
            // frames per second, that is about one jump per second.
            bool jumps = random.Next(60) == 0;
            if (jumps != Input.IsHeld(Key.Space))
                StageSteps.Hands.Press(Key.Space, jumps);
            yield return null;
        }
    }

    static IEnumerator Drive(Random random)
    {
        StageSteps.Hands.Press(Key.W, true);
        for (double end = Time.Real + 6; Time.Real < end && IsPlaying;)
        {
            yield return StageSteps.Look(random.Next(-40, 40), 0);
            yield return StageSteps.Wait(0.5f);
        }
        // Presses E after one drive in three. Otherwise the next action is a drive again if the
        // avatar is still seated.
        if (random.Next(3) > 0)
            yield break;
        yield return StageSteps.Press(Key.E);
    }

    /// <summary>Uses an object nearby, or interacts with another player.</summary>
    static IEnumerator Use()
    {
        Avatar!.SceneObject.Get<UseInteractorHandler>()!.Use();
        yield return StageSteps.Wait(0.5f);
    }

    /// <summary>Goes to an object that can be used, collected or reached, or to another player.</summary>
    static IEnumerator Visit(Random random)
    {
        // The player's own avatar is excluded, since avatars are among the sights.
        var places = QBGameControllerBase.WOCM.WorldObjects.Values.Where(wo => wo.Id != Avatar!.Id
            && (wo.Kind.Travel != Travel.None || sights.Contains(wo.WorldObjectType))).ToArray();
        if (places.Length == 0)
            yield break;
        // Puts the avatar there directly, one unit above the object's position, without looking
        // for a path.
        Avatar!.SetTransform(places[random.Next(places.Length)].WorldPosition + Vector3.UnitY, Avatar.WorldRotation);
        yield return StageSteps.Wait(1);
        yield return Use();
    }

    static IEnumerator FetchWeapon(Random random)
    {
        var place = Avatar!.WorldPosition;
        // Choosing among the four nearest gives some variety, while the player stays in the area.
        var near = QBGameControllerBase.WOCM.WorldObjects.Values.OfType<QBPickupItemBase>().Where(pickup => pickup.CanPickUp)
            .OrderBy(pickup => Vector3.Distance(pickup.WorldPosition, place)).Take(4).ToArray();
        if (near.Length == 0)
            yield break;
        Avatar.SetTransform(near[random.Next(near.Length)].WorldPosition, Avatar.WorldRotation);
        yield return StageSteps.Wait(0.5f);
        yield return Use();
    }

    /// <summary>
    /// Considers other players who are in play, and advanced ghosts. OfType skips players without
    /// an avatar object. Null if nobody is closer than Sight, and then Wander chooses another
    /// action.
    /// </summary>
    static QBWorldObjectClient? FindOpponent() =>
        QBGameControllerBase.Game.Players.Where(player => player != QBGameControllerBase.LocalPlayer)
        .Select(player => QBGameControllerBase.WOCM.GetWorldObjectClient(player.WoId)).OfType<QBAvatar>()
        .Where(avatar => avatar.IsInMode(SpawnRoleModeType.Playing))
        .Cast<QBWorldObjectClient>().Concat(QBGameControllerBase.WOCM.GetWorldObjectsByType(WorldObjectType.AdvancedGhost))
        .Where(other => Vector3.Distance(other.WorldPosition, Avatar!.WorldPosition) < Sight)
        .MinBy(other => Vector3.Distance(other.WorldPosition, Avatar!.WorldPosition));

    /// <summary>The point to aim at. Avatars that are culled only have a position.</summary>
    internal static Vector3 Chest(QBWorldObjectClient opponent) =>
        opponent is QBAvatar ? opponent.WorldPosition + 1.2f * Vector3.UnitY : opponent.GetTargetPosition();

    /// <summary>Shoots at an opponent while moving.</summary>
    internal static IEnumerator Fight(QBWorldObjectClient opponent, Random random)
    {
        double end = Time.Real + 4, sideUntil = 0, triggerUntil = 0;
        var side = Key.None;
        // Only feels the ground here and never searches a path. Its rays ignore the avatar's own
        // ids.
        var finder = new Pathfinder(Avatar!.WorldIDsRecursive());
        while (Time.Real < end && IsPlaying && opponent.SceneObject.OrNull() is not null
            && (opponent is not QBAvatar other || other.IsInMode(SpawnRoleModeType.Playing)))
        {
            // Also stops before edges.
            if (Time.Real > sideUntil || !HasGround(side))
            {
                StageSteps.Hands.Press(side, false);
                // If neither side has ground, the key is None and the player stands still.
                // HasGround accepts None, so the sides are tried again only when the time is up.
                Key[] sides = [.. new[] { Key.A, Key.D }.Where(HasGround)];
                side = sides.Length > 0 ? sides[random.Next(sides.Length)] : Key.None;
                StageSteps.Hands.Press(side, true);
                sideUntil = Time.Real + 0.4 + random.NextDouble();
            }
            // Some weapons fire while the button is held, others when it is released.
            if (Time.Real > triggerUntil)
            {
                bool shoots = !Input.IsHeld(Key.MouseLeft);
                StageSteps.Hands.Press(Key.MouseLeft, shoots);
                // Holds the button for 0.4 seconds and releases it for 0.05, so both kinds of
                // weapons get their turn.
                triggerUntil = Time.Real + (shoots ? 0.4 : 0.05);
            }
            TurnTo(Chest(opponent) - Camera.Main!.Transform.Position);
            yield return null;
        }

        bool HasGround(Key side)
        {
            const float Ahead = 3, Deepest = 2;
            var feet = Avatar!.RigidBody.Controller.Transform.Position;
            var way = Vectors.Normalize(Camera.Main!.Transform.Right with { Y = 0 }) * (side == Key.A ? -Ahead : Ahead);
            // Feel returns null for harmful ground and deep water, so those sides are refused as
            // well. With feet at height 10, ground at 8.5 is accepted, but not at 7.9.
            return side == Key.None || finder.Feel(feet + way) is { Point.Y: var ground } && ground > feet.Y - Deepest;
        }
    }

    /// <summary>Moves the mouse until the direction is in the center of the screen, as fast as a hand would.</summary>
    internal static void TurnTo(Vector3 direction)
    {
        // In degrees.
        float fastest = 900 * Time.RealDelta;
        // One call makes only the turn of one frame, so callers repeat it. With frames of 0.02
        // seconds, the limit is 18 degrees, and a turn of 45 degrees takes three calls: 18, 18 and
        // 9.
        var (wanted, angles) = (Rotations.ToAngles(Rotations.Look(Vectors.Normalize(direction))), Camera.Main!.Transform.Angles);
        float right = Numbers.AngleBetween(angles.Y, wanted.Y), down = Numbers.AngleBetween(angles.X, wanted.X);
        StageSteps.Hands.Move(new Vector2(Math.Clamp(right, -fastest, fastest), -Math.Clamp(down, -fastest, fastest))
            / StageSteps.DegreesPerPixel());
    }
}
