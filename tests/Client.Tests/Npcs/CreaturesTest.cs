using System.Numerics;
using Pavuro.Client.Avatars;
using Pavuro.Client.Cameras;
using Pavuro.Client.Goals;
using Pavuro.Client.Items;
using Pavuro.Client.Logic;
using Pavuro.Client.Npcs;
using Pavuro.Client.Session;
using Pavuro.Client.Tests.Session;
using Pavuro.Client.UI;
using Pavuro.Client.Vehicles;
using Pavuro.Client.World;
using Pavuro.Engine;
using Pavuro.Foundation;
using Pavuro.Model;
using Pavuro.Server;
using Pavuro.Server.Tests;

namespace Pavuro.Client.Tests.Npcs;

/// <summary>Tests a player near the NPCs of the showroom.</summary>
public sealed class CreaturesTest : IDisposable
{
    readonly RunningGame run = new(options => options.SampleWorld = Showroom.Create);

    public CreaturesTest()
    {
        run.Join();
        run.Until(() => QBGameControllerBase.IsInitialized);
        QBGameControllerBase.PlayModeUI!.InLobbyState = false;
        // NPCs use both the server's clock and the frame time. These must match, as in a game that runs smoothly.
        var (joined, start) = (ServerTime.Milliseconds, Time.Now);
        ServerTime.Clock = () => joined + (int)(1000 * (Time.Now - start));
    }

    static QBAvatarLocal Avatar => QBGameControllerBase.LocalPlayer.PlayAvatar!;

    public void Dispose() => run.Dispose();

    [Fact]
    public void Oculus_PlayerApproachesOrKillsIt_AttacksAndRespawns()
    {
        var oculus = FindAlone<QBAdvancedGhost>();
        var behavior = oculus.Behavior;
        Stand(oculus.WorldPosition + new Vector3(-10, -1, -45));
        run.Until(() => behavior.Object.IsActive);
        string listed = WorldListing.Of(oculus.Children);
        run.Frames(100);
        // The listing of the world doesn't depend on where the oculus looks.
        Assert.Equal(listed, WorldListing.Of(oculus.Children));
        Assert.Equal(AdvancedGhostBehaviour.State.Idle, behavior.CurrentState);
        // The position is the same on all clients, whenever they have joined.
        Assert.True(Vector3.Distance(behavior.PatrolAt(ServerTime.Milliseconds), behavior.Transform.Position) < 2);

        // Three hits kill it. All clients receive them, and the server keeps the health for players who join later.
        var hit = new InteractionData(InteractionPackageType.ProximityDamageAndImpulse, 30);
        Assert.False(oculus.InteractionDataHandlerBase!.HandleInteraction(hit, local: true));
        for (int i = 0; i < 3; i++)
            oculus.ReceiveInteractionPackage(hit, QBGameControllerBase.LocalPlayer);
        Assert.True(oculus.Interactable!.IsDead);
        run.Until(() => behavior.CurrentState == AdvancedGhostBehaviour.State.Dead);
        Assert.False(behavior.GhostVisualization.Object.IsActive);
        oculus.ReceiveInteractionPackage(hit, QBGameControllerBase.LocalPlayer);
        Assert.Equal(80, oculus.Interactable.Health);
        oculus.Reset();
        Assert.Equal(AdvancedGhostBehaviour.State.Idle, behavior.CurrentState);

        Park(behavior.Transform.Position);
        Stand(oculus.WorldPosition + new Vector3(0, -1, -6));
        run.Until(() => behavior.CurrentState == AdvancedGhostBehaviour.State.Attack);
        run.Until(() => Avatar.Health.Value < 100);
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>
    /// It used to respawn later for players whose client was busy or loading when it died. The others' next hits then had no effect there.
    /// </summary>
    [Fact]
    public void Oculus_DiesWhileClientIsBusy_RespawnsForEverybodyAtSameTime()
    {
        var oculus = FindAlone<QBAdvancedGhost>();
        using var ann = SimulatedClient.Join(run.Server, "Ann");
        ann.Stand(oculus.WorldPosition);
        Assert.True(run.AskServer(world => SimulatedClient.Arm(world, ann.AvatarId, AvatarItemType.RailGun)));
        ann.Send(new CallWorldObject(oculus.Id, new() { { 0, new InteractionData(InteractionPackageType.RailGunHit).ToByteArray() } }));
        ann.Await<WorldObjectCalled>();
        Thread.Sleep(200);
        run.Until(() => oculus.Interactable!.IsDead);
        Assert.Equal(run.AskServer(world => world.Find(oculus.Id)!.RunTimeData[LiveValue.DeathTime]),
            oculus.RunTimeData[LiveValue.DeathTime]);
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>Builders can put all cubes on one side. Players used to pass through those that are far away from the eye.</summary>
    [Fact]
    public void Oculus_HasCubesOnOneSideOnly_HitsPlayerWithThem()
    {
        var oculus = FindAlone<QBAdvancedGhost>();
        var body = oculus.Children.OfType<QBCubeModelInstance>().Single();
        for (int x = -10; x <= 10; x++)
            for (int z = -10; z <= 10; z++)
                for (int y = -1; y <= 0; y++)
                    if ((x < 5 || Math.Abs(z) > 1) && body.ContainsCube(new(x, y, z)))
                        body.RemoveCubeNetworkUpdate(new(x, y, z));
        run.Until(() => body.GetBounds().Min.X > 4);
        bool isHit = false;
        // There is a ghost, too.
        Avatar.InteractableLocal.OnDamageTaken += (_, _, cause) => isHit |= cause == PlayerKilledByType.AdvancedGhost;
        run.Until(() =>
        {
            // It comes nearer meanwhile, and its eye would throw the player away.
            Stand(oculus.GetTargetPosition() - new Vector3(0, 1, 2));
            return isHit;
        }, seconds: 20);
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>Its hum used to stop whenever it left the view.</summary>
    [Fact]
    public void Oculus_PlayerLooksAway_IsHeard()
    {
        var oculus = FindAlone<QBAdvancedGhost>();
        Avatar.SetTransform(oculus.WorldPosition + new Vector3(0, -1, -20), Rotations.AngleAxis(180, Vector3.UnitY));
        Avatar.ResetView();
        run.Frames(30);
        Assert.True(Vector3.Dot(MainCameraManager.Instance.Transform.Forward, oculus.WorldPosition - Avatar.WorldPosition) < 0);
        Assert.True(oculus.Behavior.GhostVisualization.Moving.IsPlaying);
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>It used to hit the player and the jetpack separately, which was deadly.</summary>
    [Fact]
    public void Oculus_HitsPlayerWithJetpack_CausesNormalDamage()
    {
        var oculus = FindAlone<QBAdvancedGhost>();
        var jetPack = QBGameControllerBase.WOCM.WorldObjects.Values.OfType<QBJetPack>().First(pack => !pack.IsInSpawner);
        Stand(jetPack.WorldPosition);
        QBGameControllerBase.Game.PlayerVehicles.AttachWorldObjectToSeat(jetPack.Id, Avatar.Id, jetPack.Seats.DriverSeat!);
        run.Until(() => Avatar.IsSeated);
        jetPack.WorldPosition = oculus.WorldPosition + new Vector3(4, 0, -7);
        jetPack.SceneObject.Get<JetPackMotor>()!.Reset();
        run.Until(() => oculus.Behavior.CurrentState == AdvancedGhostBehaviour.State.Attack);
        run.Until(() => Avatar.Health.Value < 100);
        run.Frames(3);
        Assert.InRange(Avatar.Health.Value, 40, 50);
        Assert.Empty(run.TakeErrors());
    }

    [Fact]
    public void SentryGun_PlayerVisible_BurnsPlayerUntilDestroyed()
    {
        var gun = FindAlone<QBSentryGun>();
        Park(gun.WorldPosition);
        // Also if the player looks away from it.
        var back = Rotations.AngleAxis(180, Vector3.UnitY);
        Avatar.SetTransform(gun.WorldPosition + new Vector3(0, 0.1f, -25), back);
        run.Until(() => !gun.SceneObject.GetBelow<SentryGunScript>(includeInactive: true)!.Object.IsActive);
        Avatar.SetTransform(gun.WorldPosition + new Vector3(0, 0.1f, -8), back);
        run.Until(() => Avatar.InteractableLocal.HasModifier(AvatarModifierPackageType.Fire));
        Assert.True(Shots.Find(new(gun.WorldPosition + new Vector3(0, 8, 0), -Vector3.UnitY), 10, [], out var hit));
        Assert.Same(gun, Shots.FindTarget(hit.WoId));
        // A hit must count with and without subscribers.
        gun.SceneObject.Add(new ClientSideNPCInteractable()).TakeDamage(100, null, PlayerKilledByType.None);
        gun.ReceiveInteractionPackage(new(InteractionPackageType.ProximityDamageAndImpulse, 200), QBGameControllerBase.LocalPlayer);
        Assert.True(gun.Interactable!.IsDead);
        run.Until(() => !Avatar.InteractableLocal.HasModifier(AvatarModifierPackageType.Fire) || Avatar.Health.Value <= 0);
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>Builders switch guns on with trigger cubes, so their targets are often inside one.</summary>
    [Fact]
    public void SentryGun_PlayerInTriggerCube_BurnsPlayer()
    {
        var gun = FindAlone<QBSentryGun>();
        var place = gun.WorldPosition + new Vector3(0, 0.1f, -8);
        QBGameControllerBase.WOCM.WorldObjects.Values.OfType<TriggerCube>().First().WorldPosition = place;
        // Guns also guard items to carry.
        QBGameControllerBase.WOCM.WorldObjects.Values.OfType<CollectTheItemCollectableInstance>().First().WorldPosition =
            place + Vector3.UnitY;
        Stand(place);
        run.Until(() => Avatar.InteractableLocal.HasModifier(AvatarModifierPackageType.Fire));
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>A pulse or a player who runs through a trigger cube may only switch it on between two searches.</summary>
    [Fact]
    public void SentryGun_SwitchedOnAfterMissedSearch_BurnsPlayerImmediately()
    {
        var gun = FindAlone<QBSentryGun>();
        // Without inputs, this gate outputs no signal.
        int gate = QBGameControllerBase.WOCM.GetIdsByType(WorldObjectType.And).First();
        Broadcast(new LinkAdded(gate, gun.Id, RunningGame.FreeIds));
        run.Until(() => !gun.InputState);
        Stand(gun.WorldPosition + new Vector3(0, 0.1f, -8));
        run.Until(new DeterministicSyncedInterval(gun.Id, 1000).Update);
        Broadcast(new LinkRemoved(RunningGame.FreeIds));
        run.Until(() => gun.InputState);
        run.Frames(3);
        Assert.True(Avatar.InteractableLocal.HasModifier(AvatarModifierPackageType.Fire));
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>Clients compute the server's clock, which can be late by a fraction of a second, above all right after joining.</summary>
    [Fact]
    public void SentryGun_DestroyedWhileClockIsLate_Smokes()
    {
        var gun = FindAlone<QBSentryGun>();
        var smoke = gun.SceneObject.GetBelow<SentryGunScript>(includeInactive: true)!.SmokeEffect;
        gun.ReceivePackage(QBGameControllerBase.LocalPlayer, new(new(InteractionPackageType.ProximityDamageAndImpulse, 300)),
            ServerTime.Milliseconds + 200);
        run.Frames(2);
        Assert.False(gun.Interactable!.IsDead);
        run.Until(() => gun.Interactable!.IsDead);
        run.Frames(2);
        Assert.True(smoke.Emits);
        Assert.Empty(run.TakeErrors());
    }

    [Fact]
    public void OculusEye_PlayerTouchesIt_PushesWithoutDamage()
    {
        Stand(new(0, 2.1f, -8));
        run.Frames(50);
        // Only the eye, because the body would hit the player first.
        var eye = TemplatePool.Instance.FindTemplate(typeof(QBAdvancedGhost))!.Find("Visualization")!.Copy();
        eye.Transform.Position = Avatar.WorldPosition + new Vector3(0, 1, 0.6f);
        Avatar.InteractableLocal.AddModifier(AvatarModifierPackageType.SpawnProtection, -1);
        run.Frames(50);
        Assert.Equal(0, Avatar.VelocityAbsolute.Z, 1f);
        Avatar.InteractableLocal.RemoveModifier(AvatarModifierPackageType.SpawnProtection, -1);
        run.Until(() => Avatar.VelocityAbsolute.Z < -10);
        Assert.Equal(100, Avatar.Health.Value);
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>It used to kill shrunken players from far above them.</summary>
    [Theory]
    [InlineData(AvatarModifierPackageType.None, 1)]
    [InlineData(AvatarModifierPackageType.Shrunken, 0.25f)]
    [InlineData(AvatarModifierPackageType.Enlarged, 2)]
    public void Ghost_CatchesPlayer_BobsAroundMiddleOfBody(AvatarModifierPackageType modifier, float middle)
    {
        var ghost = FindAlone<QBGhostInstance>();
        Avatar.InteractableLocal.AddModifier(modifier, -1);
        run.Until(() => Avatar.Scale.Y == middle);
        Stand(ghost.WorldPosition + new Vector3(0, 0.1f, -5));
        run.Until(() => Avatar.Health.Value < 100);
        run.Frames(20);
        var (low, high) = (float.MaxValue, float.MinValue);
        for (int i = 0; i < 150; i++)
        {
            Avatar.Health.Value = 100;
            run.Frames(1);
            float height = ((GhostObject)ghost.Component!).Body.Transform.Position.Y - Avatar.WorldPosition.Y;
            (low, high) = (MathF.Min(low, height), MathF.Max(high, height));
        }
        Assert.Equal(middle, (low + high) / 2, 0.4f);
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>Creates as many colliders as a park of large vehicles has. NPCs must find the player among them.</summary>
    static void Park(Vector3 place)
    {
        for (int i = 0; i < 1000; i++)
        {
            var part = SceneObject.Create("Part");
            part.Layer = LayerUtil.GetLayerNumber(LayerFlags.Player);
            part.Transform.Position = place + new Vector3(i % 10 - 5, 0, 4 + i / 10 % 5);
            part.Add(new SphereCollider { Radius = 0.1f });
        }
    }

    /// <summary>Sends a change of the world that no player has made.</summary>
    void Broadcast<T>(T change) where T : IEvent => run.AskRoom(room =>
    {
        room.Broadcast(change);
        return true;
    });

    static void Stand(Vector3 place) => Avatar.SetTransform(place, Quaternion.Identity);

    /// <summary>
    /// Finds the first object of a type and disables the other NPCs and sentry guns, which are so near that they would interfere.
    /// </summary>
    static T FindAlone<T>() where T : QBWorldObjectClient
    {
        var fighters = QBGameControllerBase.WOCM.WorldObjects.Values.OfType<QBWorldObjectClient>()
            .Where(wo => wo is QBAdvancedGhost or QBSentryGun or QBGhostInstance).ToArray();
        var found = fighters.OfType<T>().First(wo => wo.Group == QBGameControllerBase.WOCM.RootGroup);
        foreach (var other in fighters)
            other.SceneObject.ActiveSelf = other == found;
        return found;
    }
}
