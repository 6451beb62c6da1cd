/*
 * Registers the step "wander", which plays by itself for a number of real seconds. Wander picks an
 * activity by the player's state and a random draw, steps it frame by frame until it ends or the
 * time is over, then releases the keys and picks again. Activities steer with fed keys and
 * StageSteps.Look, but Visit and FetchWeapon move the avatar directly to their target. Activities
 * step their inner iterators themselves, since Wander discards what they yield.
 */
using System.Collections;
using System.Numerics;
using Pavuro.Client.Avatar;
using Pavuro.Client.Items;
using Pavuro.Client.Logic;
using Pavuro.Client.Session;
using Pavuro.Client.SpawnRoles;
using Pavuro.Client.UI;
using Pavuro.Client.World;
using Pavuro.Engine;
using Pavuro.Model;

namespace Pavuro.Game;

/// <summary>Plays for a while like somebody who has just come and tries everything: for evenings that nobody has the time to play.</summary>
static class WanderSteps
{
    /// <summary>
    /// Opponents at this distance or further are ignored, in the units of world positions.
    /// </summary>
    const float Sight = 45;

    /// <summary>
    /// The kinds of objects that Visit may go to, other players' avatars included.
    /// </summary>
    static readonly WorldObjectType[] sights =
    [
        WorldObjectType.PlayModeAvatar, WorldObjectType.CollectibleItem, WorldObjectType.GameCoinChest, WorldObjectType.WorldObjectSpawnerVehicle, WorldObjectType.HamsterWheel,
        WorldObjectType.HoverCraft, WorldObjectType.UseLever, WorldObjectType.PressurePlate, WorldObjectType.Flag, WorldObjectType.TimeAttackFlag, WorldObjectType.CheckPoint, WorldObjectType.Goal,
    ];

    internal static void Register() => StageSteps.Register("wander", (_, words) => Wander(words.Number(1)));

    /// <summary>
    /// Null before the game is initialized or while there is no local player, so that IsPlaying can
    /// be asked at any moment.
    /// </summary>
    static QBAvatarLocal? Avatar => QBGameControllerBase.IsInitialized ? QBGameControllerBase.LocalPlayer?.PlayAvatar : null;

    /// <summary>Whether it is he whom the keys steer.</summary>
    static bool IsPlaying => Avatar is { } avatar && avatar.IsInMode(SpawnRoleModeType.Playing) && QBGameControllerBase.PlayModeUI is { InLobbyState: false } && Input.CursorLocked;

    // wander 60
    static IEnumerator Wander(float seconds)
    {
        var random = new Random();
        for (double end = Time.Real + seconds; Time.Real < end;)
        {
            // The order matters: the later branches need an avatar, which IsPlaying has checked.
            // With an item and an opponent in sight, draws 0 to 2 fight. Without an opponent they
            // fall through to Walk, which then gets 5 of 7 draws. Without an item, 0 fetches one
            // and 1 and 2 walk. Calling an iterator method only creates it; its body starts at the
            // first MoveNext.
            var next = !IsPlaying ? PressOn()
                : Avatar!.IsSeated ? Drive(random)
                : random.Next(7) switch
                {
                    6 => Visit(random),
                    0 when Avatar.CurrentPickup.OrNone() is null => FetchWeapon(random),
                    0 or 1 or 2 when Avatar.CurrentPickup.OrNone() is not null && FindOpponent() is { } opponent => Fight(opponent, random),
                    3 => Use(),
                    _ => Walk(random),
                };
            // What the activity yields is ignored: each step is one frame. An activity that
            // returned an inner iterator here would not have it run. The time is checked each
            // frame, so an activity can be cut off anywhere.
            while (next.MoveNext() && Time.Real < end)
                yield return null;
            // Activities may leave keys down, as Walk does with W and Fight with A or D, or be cut
            // off between press and release. This is where such keys are let go.
            for (var key = Key.None; key <= Key.MouseMiddle; key++)
                if (Input.IsHeld(key))
                    Input.FeedKey(key, false);
            yield return null;
        }
    }

    /// <summary>Whatever lies over the world: its main button leads on.</summary>
    static IEnumerator PressOn()
    {
        for (var rest = Pause(1); rest.MoveNext();)
            yield return null;
        for (var press = Tap(Key.Return); press.MoveNext();)
            yield return null;
    }

    static IEnumerator Walk(Random random)
    {
        // Turns by -70 to 69 degrees, as the upper bound is exclusive, and leaves the pitch alone.
        for (var turn = StageSteps.Look(random.Next(-70, 70), 0); turn.MoveNext();)
            yield return null;
        Input.FeedKey(Key.W, true);
        // Walks for 1 to 4 seconds, or less if the keys stop steering the avatar.
        for (double end = Time.Real + 1 + 3 * random.NextDouble(); Time.Real < end && IsPlaying;)
        {
            // True in about one frame of 60. The key is fed only when its state changes, so a jump
            // is usually pressed for one frame and released in the next.
            bool jumps = random.Next(60) == 0;
            if (jumps != Input.IsHeld(Key.Space))
                Input.FeedKey(Key.Space, jumps);
            yield return null;
        }
    }

    static IEnumerator Drive(Random random)
    {
        Input.FeedKey(Key.W, true);
        // The condition is checked between turns, so the drive can last somewhat longer than six
        // seconds.
        for (double end = Time.Real + 6; Time.Real < end && IsPlaying;)
        {
            for (var turn = StageSteps.Look(random.Next(-40, 40), 0); turn.MoveNext();)
                yield return null;
            for (var rest = Pause(0.5f); rest.MoveNext();)
                yield return null;
        }
        // Two times out of three the drive ends without pressing E.
        if (random.Next(3) > 0)
            yield break;
        for (var press = Tap(Key.E); press.MoveNext();)
            yield return null;
    }

    /// <summary>What lies near by, or at a friend's feet.</summary>
    static IEnumerator Use()
    {
        Avatar!.SceneObject.Get<UseInteractorHandler>()!.Use();
        for (var rest = Pause(0.5f); rest.MoveNext();)
            yield return null;
    }

    /// <summary>Goes to something that can be used, gathered or reached, or to somebody else.</summary>
    static IEnumerator Visit(Random random)
    {
        // The own avatar is excluded by its id, since avatars are among the sights.
        var places = QBGameControllerBase.WOCM.WorldObjects.Values.Where(wo => wo.Id != Avatar!.Id && sights.Contains(wo.WorldObjectType)).ToArray();
        if (places.Length == 0)
            yield break;
        // One unit above the target's position, with the direction of view kept.
        Avatar!.SetTransform(places[random.Next(places.Length)].WorldPosition + Vector3.UnitY, Avatar.WorldRotation);
        for (var rest = Pause(1); rest.MoveNext();)
            yield return null;
        for (var use = Use(); use.MoveNext();)
            yield return null;
    }

    static IEnumerator FetchWeapon(Random random)
    {
        var place = Avatar!.WorldPosition;
        // One of up to four nearest pickups is drawn, so that it is not the same one each time.
        var near = QBGameControllerBase.WOCM.WorldObjects.Values.OfType<QBPickupItemBase>().Where(pickup => pickup.CanPickUp).OrderBy(pickup => Vector3.Distance(pickup.WorldPosition, place)).Take(4).ToArray();
        if (near.Length == 0)
            yield break;
        Avatar.SetTransform(near[random.Next(near.Length)].WorldPosition, Avatar.WorldRotation);
        for (var rest = Pause(0.5f); rest.MoveNext();)
            yield return null;
        for (var use = Use(); use.MoveNext();)
            yield return null;
    }

    /// <summary>
    /// The nearest among other players' avatars in play mode and the advanced ghosts, if closer
    /// than Sight; null if there is none. Wander calls it only while an avatar is there.
    /// </summary>
    static QBWorldObjectClient? FindOpponent() => QBGameControllerBase.Game.QBPlayerContainer.Values.Where(player => player != QBGameControllerBase.LocalPlayer)
        .Select(player => QBGameControllerBase.WOCM.GetWorldObjectClient(player.WoId)).OfType<QBAvatar>().Where(avatar => avatar.IsInMode(SpawnRoleModeType.Playing))
        .Cast<QBWorldObjectClient>().Concat(QBGameControllerBase.WOCM.GetWorldObjectsByType(WorldObjectType.AdvancedGhost))
        .Where(other => Vector3.Distance(other.WorldPosition, Avatar!.WorldPosition) < Sight).MinBy(other => Vector3.Distance(other.WorldPosition, Avatar!.WorldPosition));

    static IEnumerator Fight(QBWorldObjectClient opponent, Random random)
    {
        // Moves sideways during the whole fight, in a direction drawn once. Wander releases the
        // key afterwards.
        Input.FeedKey(random.Next(2) == 0 ? Key.A : Key.D, true);
        for (double end = Time.Real + 4; Time.Real < end && IsPlaying && opponent.SceneObject.OrNone() is not null;)
        {
            var eye = Camera.Main!.Transform;
            // Compares the direction from the camera to the target with where the camera looks
            // now. Look gets the differences, Y for turning and X for pitch, because it turns by
            // an amount and not to an angle.
            var (wanted, angles) = (Rotations.ToAngles(Rotations.Look(Vectors.Normalize(opponent.GetTargetPosition() - eye.Position))), eye.Angles);
            for (var turn = StageSteps.Look(Numbers.AngleBetween(angles.Y, wanted.Y), Numbers.AngleBetween(angles.X, wanted.X)); turn.MoveNext();)
                yield return null;
            // Fires for 0.4 seconds, then lets go for a frame and aims again, since both sides may
            // have moved.
            Input.FeedKey(Key.MouseLeft, true);
            for (var rest = Pause(0.4f); rest.MoveNext();)
                yield return null;
            Input.FeedKey(Key.MouseLeft, false);
            yield return null;
        }
    }

    /// <summary>
    /// Down for one frame and up for another, so that two taps in a row remain two presses.
    /// </summary>
    static IEnumerator Tap(Key key)
    {
        Input.FeedKey(key, true);
        yield return null;
        Input.FeedKey(key, false);
        yield return null;
    }

    /// <summary>
    /// Measures real time, as Wander's own limit does. With 0 seconds it yields no frame.
    /// </summary>
    static IEnumerator Pause(float seconds)
    {
        for (double end = Time.Real + seconds; Time.Real < end;)
            yield return null;
    }
}
