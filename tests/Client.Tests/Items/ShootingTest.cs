using System.Numerics;
using Pavuro.Client.Avatar;
using Pavuro.Client.Cameras;
using Pavuro.Client.Items;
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
        using var other = SimulatedClient.Join(run.Server, "Two");
        other.Send(new UpdateWorldObjectRunTimeData(other.Figure, new() { { "spawnRoleModeType", (int)SpawnRoleModeType.Playing } }));
        var target = arena + new Vector3(0, 0, 6);
        other.ReportPose(target, TransformPackageType.Stop);
        var pickup = Take(AvatarItemType.SixShooter);
        Assert.Equal((24, false), (Item.Quantity, pickup.CanPickUp));

        Stand(arena, Vector3.UnitZ);
        run.Until(() => QBGameControllerBase.WOCM.GetWorldObjectClient(other.Figure) is { } figure && figure.SceneObject.IsActive && Vector3.Distance(figure.WorldPosition, target) < 0.1f);
        Settle();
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

        bool Service()
        {
            run.Frames(1);
            return true;
        }
    }

    static void Stand(Vector3 place, Vector3 view)
    {
        Avatar.SetTransform(place, Rotations.Look(view));
        Avatar.ResetView();
    }

    /// <summary>The camera has come to rest: it looks where he stands and turns.</summary>
    void Settle()
    {
        var view = MainCameraManager.Instance.Transform;
        run.Until(() => Vector3.Dot(view.Forward, Avatar.Transform.Forward) > 0.999f && Vector3.Distance(view.Position, Avatar.WorldPosition) < 3);
        run.Frames(20);
    }

    QBPickupItemBase Take(AvatarItemType type)
    {
        var pickup = QBGameControllerBase.WOCM.WorldObjects.Values.OfType<QBPickupItemBase>().First(pickup => pickup.Type == type);
        Stand(pickup.WorldPosition, Vector3.UnitZ);
        run.Until(() => Item.Type == type && MainCameraManager.Instance.CurrentCamera!.CameraType == CameraType.FirstPersonCamera);
        return pickup;
    }

    void Pull()
    {
        Input.FeedKey(Key.MouseLeft, true);
        run.Frames(2);
        Input.FeedKey(Key.MouseLeft, false);
        run.Frames(2);
    }
}
