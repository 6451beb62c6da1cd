using System.Numerics;
using Pavuro.Client.Avatar;
using Pavuro.Client.Cameras;
using Pavuro.Client.Items;
using Pavuro.Client.Logic;
using Pavuro.Client.Session;
using Pavuro.Client.Tests.Session;
using Pavuro.Client.UI;
using Pavuro.Client.World;
using Pavuro.Engine;
using Pavuro.Model;
using Pavuro.Server;
using Pavuro.Server.Tests;

namespace Pavuro.Client.Tests.Items;

/// <summary>A player in the showroom, with weapons in reach and somebody to fight with.</summary>
public sealed class ShootingTest : IDisposable
{
    static readonly Vector3 arena = new(0, 2.1f, -8);

    readonly RunningGame run = new(options => options.SampleWorld = Showroom.Create);

    public ShootingTest()
    {
        run.Join();
        run.Until(() => QBGameControllerBase.IsInitialized);
        QBGameControllerBase.PlayModeUI!.InLobbyState = false;
    }

    static QBAvatarLocal Avatar => QBGameControllerBase.LocalPlayer.PlayAvatar!;

    static PickupItem Item => Avatar.CurrentPickup!;

    public void Dispose()
    {
        Input.FeedKey(Key.MouseLeft, false);
        run.Dispose();
    }

    [Fact]
    public void Who_picks_up_a_gun_hits_what_he_aims_at_until_it_is_empty()
    {
        using var other = Target(distance: 6);
        var pickup = Take(AvatarItemType.SixShooter);
        Assert.Equal((24, false), (Item.Quantity, pickup.CanPickUp));

        Aim();
        Pull();
        other.Until(() => Service() && other.Heard<WorldObjectCalled>().Any());
        var hit = other.Heard<WorldObjectCalled>().Single();
        Assert.Equal((other.Figure, QBGameControllerBase.LocalPlayer.ActorNr), (hit.Object, hit.Actor));
        Assert.Equal(InteractionPackageType.SixShooterHit, new InteractionData(hit.Message.Get<byte[]>(0)).InteractionType);
        Assert.Equal(23, Item.Quantity);

        // With the last shot the hand is empty, and the gun lies there again.
        while (Item.Type == AvatarItemType.SixShooter)
        {
            Pull();
            run.Frames(45);
        }
        Assert.Equal(AvatarItemType.Hand, Item.Type);
        Assert.Empty(run.TakeErrors());

    }

    [Fact]
    public void Every_weapon_reaches_whom_it_is_aimed_at()
    {
        using var other = Target(distance: 3);
        var missing = new List<AvatarItemType>();
        foreach (var (item, seconds) in ((AvatarItemType, float)[])
        [
            (AvatarItemType.DoubleSixShooter, 0), (AvatarItemType.Shotgun, 0), (AvatarItemType.CenterGun, 0.3f), (AvatarItemType.Bazooka, 0), (AvatarItemType.RailGun, 2.2f),
            (AvatarItemType.ImpulseGun, 0.5f), (AvatarItemType.Sword, 0), (AvatarItemType.Flamethrower, 0.3f), (AvatarItemType.ThrowingStar, 0), (AvatarItemType.MultiThrowingStar, 0),
            (AvatarItemType.MouseGun, 0), (AvatarItemType.GrowthGun, 0), (AvatarItemType.HealRay, 0.3f),
        ])
        {
            Take(item);
            Aim();
            Pull(seconds);
            run.Frames(40);
            Avatar.InteractableLocal.ClearModifiers();
            other.Ask(new UpdateGold());
            if (!other.Heard<WorldObjectCalled>().Any(call => new InteractionData(call.Message.Get<byte[]>(0)).InteractionType == Weapon.Of(item)!.Hit))
                missing.Add(item);
        }
        Assert.Empty(missing);
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>Somebody who stands before the arena's middle.</summary>
    SimulatedClient Target(float distance)
    {
        var other = SimulatedClient.Join(run.Server, "Two");
        other.Send(new UpdateWorldObjectRunTimeData(other.Figure, new() { { "spawnRoleModeType", (int)SpawnRoleModeType.Playing } }));
        var place = arena + new Vector3(0, 0, distance);
        other.ReportPose(place, TransformPackageType.Stop);
        run.Until(() => QBGameControllerBase.WOCM.GetWorldObjectClient(other.Figure) is { } figure && figure.SceneObject.IsActive && Vector3.Distance(figure.WorldPosition, place) < 0.1f);
        return other;
    }

    bool Service()
    {
        run.Frames(1);
        return true;
    }

    static void Stand(Vector3 place, Vector3 view)
    {
        Avatar.SetTransform(place, Rotations.Look(view));
        Avatar.ResetView();
    }

    /// <summary>From the arena's middle. The camera comes to rest and looks where he does.</summary>
    void Aim()
    {
        Stand(arena, Vector3.UnitZ);
        var view = MainCameraManager.Instance.Transform;
        run.Until(() => Vector3.Dot(Vector3.Normalize(view.Forward with { Y = 0 }), Avatar.Transform.Forward) > 0.999f && Vector3.Distance(view.Position, Avatar.WorldPosition) < 8);
        run.Frames(20);
    }

    QBPickupItemBase Take(AvatarItemType type)
    {
        var pickup = QBGameControllerBase.WOCM.WorldObjects.Values.OfType<QBPickupItemBase>().First(pickup => pickup.Type == type);
        Stand(pickup.WorldPosition, Vector3.UnitZ);
        // Who holds another one has to want it.
        run.Until(() =>
        {
            Avatar.SceneObject.Get<UseInteractorHandler>()!.Use();
            return Item.Type == type && (MainCameraManager.Instance.CurrentCamera!.CameraType == CameraType.FirstPersonCamera) == Item.ActivateGunModeOnEquip;
        });
        return pickup;
    }

    void Pull(float seconds = 0)
    {
        Input.FeedKey(Key.MouseLeft, true);
        run.Frames(2 + (int)(seconds * 100));
        Input.FeedKey(Key.MouseLeft, false);
        run.Frames(2);
    }
}
