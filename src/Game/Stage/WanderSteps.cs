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
    const float Sight = 45;

    static readonly WorldObjectType[] sights =
    [
        WorldObjectType.PlayModeAvatar, WorldObjectType.CollectibleItem, WorldObjectType.GameCoinChest, WorldObjectType.WorldObjectSpawnerVehicle, WorldObjectType.HamsterWheel,
        WorldObjectType.HoverCraft, WorldObjectType.UseLever, WorldObjectType.PressurePlate, WorldObjectType.Flag, WorldObjectType.TimeAttackFlag, WorldObjectType.CheckPoint, WorldObjectType.Goal,
    ];

    internal static void Register() => StageSteps.Register("wander", (_, words) => Wander(words.Number(1)));

    static QBAvatarLocal? Avatar => QBGameControllerBase.IsInitialized ? QBGameControllerBase.LocalPlayer?.PlayAvatar : null;

    /// <summary>Whether it is he whom the keys steer.</summary>
    static bool IsPlaying => Avatar is { } avatar && avatar.IsInMode(SpawnRoleModeType.Playing) && QBGameControllerBase.PlayModeUI is { InLobbyState: false } && Input.CursorLocked;

    // wander 60
    static IEnumerator Wander(float seconds)
    {
        var random = new Random();
        for (double end = Time.Real + seconds; Time.Real < end;)
        {
            var next = StageScript.Run(!IsPlaying ? PressOn()
                : Avatar!.IsSeated ? Drive(random)
                : random.Next(7) switch
                {
                    6 => Visit(random),
                    0 when Avatar.CurrentPickup.OrNone() is null => FetchWeapon(random),
                    0 or 1 or 2 when Avatar.CurrentPickup.OrNone() is not null && FindOpponent() is { } opponent => Fight(opponent, random),
                    3 => Use(),
                    _ => Walk(random),
                });
            while (next.MoveNext() && Time.Real < end)
                yield return null;
            for (var key = Key.None; key <= Key.MouseMiddle; key++)
                if (Input.IsHeld(key))
                    Input.FeedKey(key, false);
            yield return null;
        }
    }

    /// <summary>Whatever lies over the world: its main button leads on.</summary>
    static IEnumerator PressOn()
    {
        yield return StageSteps.Wait(1);
        yield return StageSteps.Press(Key.Return);
    }

    static IEnumerator Walk(Random random)
    {
        yield return StageSteps.Look(random.Next(-70, 70), 0);
        Input.FeedKey(Key.W, true);
        for (double end = Time.Real + 1 + 3 * random.NextDouble(); Time.Real < end && IsPlaying;)
        {
            bool jumps = random.Next(60) == 0;
            if (jumps != Input.IsHeld(Key.Space))
                Input.FeedKey(Key.Space, jumps);
            yield return null;
        }
    }

    static IEnumerator Drive(Random random)
    {
        Input.FeedKey(Key.W, true);
        for (double end = Time.Real + 6; Time.Real < end && IsPlaying;)
        {
            yield return StageSteps.Look(random.Next(-40, 40), 0);
            yield return StageSteps.Wait(0.5f);
        }
        if (random.Next(3) > 0)
            yield break;
        yield return StageSteps.Press(Key.E);
    }

    /// <summary>What lies near by, or at a friend's feet.</summary>
    static IEnumerator Use()
    {
        Avatar!.SceneObject.Get<UseInteractorHandler>()!.Use();
        yield return StageSteps.Wait(0.5f);
    }

    /// <summary>Goes to something that can be used, gathered or reached, or to somebody else.</summary>
    static IEnumerator Visit(Random random)
    {
        var places = QBGameControllerBase.WOCM.WorldObjects.Values.Where(wo => wo.Id != Avatar!.Id && sights.Contains(wo.WorldObjectType)).ToArray();
        if (places.Length == 0)
            yield break;
        Avatar!.SetTransform(places[random.Next(places.Length)].WorldPosition + Vector3.UnitY, Avatar.WorldRotation);
        yield return StageSteps.Wait(1);
        yield return Use();
    }

    static IEnumerator FetchWeapon(Random random)
    {
        var place = Avatar!.WorldPosition;
        var near = QBGameControllerBase.WOCM.WorldObjects.Values.OfType<QBPickupItemBase>().Where(pickup => pickup.CanPickUp).OrderBy(pickup => Vector3.Distance(pickup.WorldPosition, place)).Take(4).ToArray();
        if (near.Length == 0)
            yield break;
        Avatar.SetTransform(near[random.Next(near.Length)].WorldPosition, Avatar.WorldRotation);
        yield return StageSteps.Wait(0.5f);
        yield return Use();
    }

    static QBWorldObjectClient? FindOpponent() => QBGameControllerBase.Game.QBPlayerContainer.Values.Where(player => player != QBGameControllerBase.LocalPlayer)
        .Select(player => QBGameControllerBase.WOCM.GetWorldObjectClient(player.WoId)).OfType<QBAvatar>().Where(avatar => avatar.IsInMode(SpawnRoleModeType.Playing))
        .Cast<QBWorldObjectClient>().Concat(QBGameControllerBase.WOCM.GetWorldObjectsByType(WorldObjectType.AdvancedGhost))
        .Where(other => Vector3.Distance(other.WorldPosition, Avatar!.WorldPosition) < Sight).MinBy(other => Vector3.Distance(other.WorldPosition, Avatar!.WorldPosition));

    static IEnumerator Fight(QBWorldObjectClient opponent, Random random)
    {
        Input.FeedKey(random.Next(2) == 0 ? Key.A : Key.D, true);
        for (double end = Time.Real + 4; Time.Real < end && IsPlaying && opponent.SceneObject.OrNone() is not null;)
        {
            yield return AvatarSteps.LookAt(opponent);
            Input.FeedKey(Key.MouseLeft, true);
            yield return StageSteps.Wait(0.4f);
            Input.FeedKey(Key.MouseLeft, false);
            yield return null;
        }
    }
}
