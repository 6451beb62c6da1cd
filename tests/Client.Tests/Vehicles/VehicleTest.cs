/*
 * Checks how the local player enters, drives, leaves and loses vehicles, with a client connected
 * to a running server. WithVehicles builds the world and stores the ids of the ball, the jetpack
 * and the hovercraft's spawner, and most tests then take a seat through GetIn. A SimulatedClient
 * plays the other player by sending requests itself, while AskRoom changes the server's state
 * directly. Seats are granted by the server, so a request only starts the change: tests wait for
 * its result, or hold the answers back with PauseRoom to reach the moments in between.
 */
using System.Numerics;
using Pavuro.Client.Avatars;
using Pavuro.Client.Cameras;
using Pavuro.Client.GameModes;
using Pavuro.Client.Goals;
using Pavuro.Client.Items;
using Pavuro.Client.Logic;
using Pavuro.Client.Physics;
using Pavuro.Client.Session;
using Pavuro.Client.Tests.Session;
using Pavuro.Client.Themes;
using Pavuro.Client.UI;
using Pavuro.Client.Vehicles;
using Pavuro.Client.World;
using Pavuro.Engine;
using Pavuro.Model;
using Pavuro.Server;
using Pavuro.Server.Tests;

namespace Pavuro.Client.Tests.Vehicles;

/// <summary>Tests the local player's vehicles on a server with another player.</summary>
public sealed class VehicleTest : IDisposable
{
    /// <summary>
    /// Written into the spawner's data by WithVehicles, and expected as the amount taken when the
    /// spawner is used.
    /// </summary>
    const int Price = 30;

    /// <summary>
    /// Both spots are 40 units up, and vehicles there fall. Tests that need a fixed position put
    /// objects back or wait for the ground.
    /// </summary>
    static readonly Vector3 place = new(0, 40, 0), garagePlace = new(20, 40, 0);

    readonly RunningGame run;
    /// <summary>
    /// World object ids, which are 0 until the server has built the world through WithVehicles.
    /// </summary>
    int ball, jetPack, garage;

    public VehicleTest()
    {
        // WithVehicles is an instance method because it stores the ids in fields. A field
        // initializer can't refer to it, so run is created here.
        run = new(options => options.SampleWorld = WithVehicles);
        run.Join();
        run.Until(() => QBGameControllerBase.IsInitialized);
        QBGameControllerBase.PlayModeUI!.InLobbyState = false;
        // The ball and the jetpack are both created at this spot, so the avatar starts next to
        // them.
        Avatar.SetTransform(place, Quaternion.Identity);
    }

    static QBAvatarLocal Avatar => QBGameControllerBase.LocalPlayer.PlayAvatar!;

    static QBWorldObjectClientManagerNetwork World => QBGameControllerBase.WOCM;

    public void Dispose()
    {
        // The option is static and one test turns it off. Restoring it here also works if that
        // test fails halfway.
        GameSetupOptions.IsReviveEnabled = true;
        run.Dispose();
    }

    [Fact]
    public void AbandonedVehicle_OtherPlayerEnters_ChangesOwner()
    {
        using var other = SimulatedClient.Join(run.Server, "Two");
        other.Send(new UpdateWorldObjectRunTimeData(other.AvatarId, new() { { "spawnRoleModeType", (int)SpawnRoleModeType.Playing } }));
        other.Stand(place);
        var vehicle = GetIn<QBVehicleBase>(ball);
        // The box that lets players get in is off while the seat is taken, and on again once it is
        // free.
        Assert.False(vehicle.Seats.TriggerBoxEvents.Collider.Enabled);
        var motor = vehicle.SceneObject.Get<HamsterWheelMotor>()!;
        motor.AddImpulse(new(1000, 0, 0), suspendImpactDamage: true);
        run.Frames(20);
        Assert.InRange(motor.Velocity.X, 10, 20);
        // The seated avatar doesn't move by itself; it takes its velocity from the vehicle.
        Assert.InRange(Avatar.VelocityInSeat.X, 5, 20);

        Avatar.LeaveSeat();
        run.Frames(20);
        // Otherwise, the avatar would slide or run in the next vehicle, and its view would tremble.
        Assert.Equal(Vector3.Zero, Avatar.VelocityInSeat);
        Assert.Equal((false, World.RootGroup.Id, true), (Avatar.IsSeated, Avatar.GroupId, Avatar.RigidBody.Enabled));
        // The avatar's own body takes over with part of the vehicle's speed, while the empty ball
        // rolls on under this client's control.
        Assert.InRange(Avatar.RigidBody.Velocity.X, 2, 20);
        Assert.InRange(motor.Velocity.X, 5, 20);

        other.Send(new AttachWorldObjectToSeat(Vector3.Zero, Quaternion.Identity, 0, SeatType.Driver, new(ball, other.AvatarId)));
        run.Until(() => vehicle.OwnerActorNr == other.Actor);
        run.Frames(2);
        // The new driver's client now moves the ball. This client has to give up its motor, its
        // runtime variables and its place in the list of controlled vehicles, or both would steer
        // it.
        Assert.Null(vehicle.SceneObject.Get<HamsterWheelMotor>());
        Assert.False(QBGameControllerBase.Game.RuntimeVariableNetworkManager.ContainsRuntimeVariables(ball));
        Assert.DoesNotContain(ball, QBGameControllerBase.Game.PlayerVehicles.LocalControlledWorldObjects);

        // The vehicle follows the other player's reports, and is free again when the player leaves it.
        other.Stand(place + new Vector3(30, 0, 0), ball);
        run.Until(() => Vector3.Distance(vehicle.WorldPosition, place + new Vector3(30, 0, 0)) < 0.01f);
        other.Send(new DetachWorldObjectFromVehicle(other.AvatarId));
        run.Until(() => vehicle.Seats.OccupiedSeatsCount == 0);
        Assert.True(vehicle.Seats.TriggerBoxEvents.Collider.Enabled);

        // Also if the player disconnects while in the vehicle.
        other.Send(new AttachWorldObjectToSeat(Vector3.Zero, Quaternion.Identity, 0, SeatType.Driver, new(ball, other.AvatarId)));
        run.Until(() => vehicle.Seats.OccupiedSeatsCount == 1);
        other.Dispose();
        run.Until(() => vehicle.Seats.OccupiedSeatsCount == 0);
        Assert.True(vehicle.Seats.TriggerBoxEvents.Collider.Enabled);
        Assert.Empty(run.TakeErrors());
    }

    [Fact]
    public void PlayerDies_SeatIsGrantedLater_LeavesSeatAndRespawnsAtStart()
    {
        // Without revival, death leads to the Dead state, whose respawn uses the team's start
        // points.
        GameSetupOptions.IsReviveEnabled = false;
        var vehicle = World.GetWorldObjectClient<QBVehicleBase>(ball)!;
        Assert.True(QBGameControllerBase.Game.PlayerVehicles.AttachWorldObjectToSeat(ball, Avatar.Id, vehicle.Seats.DriverSeat!));
        // The player dies while the request is still on its way, so the seat is granted to a dead
        // avatar.
        Avatar.Health.Value = 0;
        run.Until(() => !QBAvatarLocal.IsEnteringVehicle);
        run.Settle();
        run.Frames(5);
        // The granted seat must be given up on its own: the avatar is dead but not seated, and the
        // vehicle is free for others.
        Assert.Equal((AvatarRuntimeState.Dead, false, 0), (Avatar.CurrentState, Avatar.IsSeated, vehicle.Seats.OccupiedSeatsCount));
        Assert.True(Avatar.Body!.Animation.IsPlaying("Dead"));
        QBGameControllerBase.GameEventManager.AvatarCommandsPlayMode.EnterPlayingState();
        // The positions are compared exactly, since respawning puts the avatar right on one of the
        // team's start points.
        Assert.Contains(QBGameControllerBase.Game.TeamManager.GetOnlySpawnPointsForTeam(QBGameControllerBase.LocalPlayer.Team),
            start => start.WorldPosition == Avatar.WorldPosition);
        Assert.Empty(run.TakeErrors());
    }

    [Fact]
    public void AbandonedVehicle_TimeIsUp_IsRemoved()
    {
        GetIn<QBVehicleBase>(ball);
        Avatar.LeaveSeat();
        var vehicles = QBGameControllerBase.Game.PlayerVehicles;
        // Shortens the wait before an abandoned vehicle is removed, so the test needn't sit
        // through the usual time.
        vehicles.OverrideRemoveTimeForDismountedWorldObject(ball, 0.1f);
        Assert.NotNull(QBGameControllerBase.Game.TransformNetworkManager.GetNetworkObject(ball));
        // When the time is up, this client gives up control first. The object itself stays until
        // the server confirms its removal, and the next steps use that gap.
        run.Until(() => !vehicles.LocalControlledWorldObjects.Contains(ball));
        // The server hasn't responded yet, and another player hits the vehicle.
        World.GetWorldObjectClient(ball)!.SceneObject.Get<VehicleInteractable>()!.TakeDamage(1000, null, PlayerKilledByType.Sword);
        // The damage must neither remove the object early nor bring back its network object.
        Assert.True(World.Contains(ball));
        Assert.Null(QBGameControllerBase.Game.TransformNetworkManager.GetNetworkObject(ball));
        run.Until(() => !World.Contains(ball));
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>The server only accepts goals that the player reaches, but the client showed them as reached.</summary>
    [Fact]
    public void AbandonedVehicle_RollsIntoCrystal_DoesNotTakeIt()
    {
        GetIn<QBVehicleBase>(ball);
        // With a driver the crystal is taken, which shows that the same roll without one differs
        // only by the empty seat.
        Assert.True(Takes(RunningGame.FreeIds, new(30, 40, 0)));
        Avatar.LeaveSeat();
        // The first crystal still exists, so the second needs its own id. It also stands 30 units
        // further on, so the ball touches just one of them.
        Assert.False(Takes(RunningGame.FreeIds + 1, new(60, 40, 0)));

        bool Takes(int id, Vector3 there)
        {
            var crystal = run.Add<QBGamePoint>(id, WorldObjectType.GamePoint, position: there);
            // It falls, and would move on from its last physics step.
            for (int frame = 0; frame < 20; frame++)
            {
                World.GetWorldObjectClient(ball)!.WorldPosition = there;
                run.Frames(1);
            }
            // A crystal that was taken is no longer reachable.
            return !crystal.IsReachable;
        }
    }

    /// <summary>
    /// The vehicle stood at a weapon when another player took it. When the first player got it back, far away, it kept trying to take that
    /// weapon.
    /// </summary>
    [Fact]
    public void AbandonedVehicle_OtherPlayerDrivesItAway_HasLeftAllVolumes()
    {
        using var other = SimulatedClient.Join(run.Server, "Two");
        other.SetMode(SpawnRoleModeType.Playing);
        var vehicle = GetIn<QBVehicleBase>(ball);
        Avatar.LeaveSeat();
        // The two spots are 18 units apart, so a vehicle at the second can't touch the weapon at
        // the first.
        Vector3 there = new(12, 40, 0), away = new(30, 40, 0);
        var pickup = run.Add<QBPickupItemBase>(RunningGame.FreeIds, WorldObjectType.PickupItemSpawner, position: there);
        vehicle.WorldPosition = there;
        // The ball was moved by hand, so its motor has to start afresh from the new position.
        vehicle.SceneObject.Get<HamsterWheelMotor>()!.Reset();
        run.Frames(5);
        // An abandoned vehicle standing at the weapon doesn't take it, but it is now inside the
        // weapon's volume.
        Assert.True(pickup.CanPickUp);
        other.Stand(there);
        other.Send(new AttachWorldObjectToSeat(Vector3.Zero, Quaternion.Identity, 0, SeatType.Driver, new(ball, other.AvatarId)));
        run.Until(() => vehicle.OwnerActorNr == other.Actor);
        // The other player's report moves the ball away from the weapon while this client doesn't
        // control it, so the volume has to be left without a motor.
        other.Stand(away, ball);
        other.Send(new DetachWorldObjectFromVehicle(other.AvatarId));
        run.Until(() => vehicle.Seats.OccupiedSeatsCount == 0);

        Avatar.SetTransform(away, Quaternion.Identity);
        run.Frames(5);
        GetIn<QBVehicleBase>(ball);
        run.Frames(20);
        // If the ball still counted as being at the weapon, the returned driver would have taken
        // it from 18 units away.
        Assert.True(pickup.CanPickUp);
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>
    /// After a failed connection, its last driver saw a wreck, although somebody else was driving it, and could never use it again.
    /// </summary>
    [Fact]
    public void AbandonedVehicle_CrashesOnlyForLastDriver_IsIntactForAll()
    {
        using var other = SimulatedClient.Join(run.Server, "Two");
        other.SetMode(SpawnRoleModeType.Playing);
        other.Stand(place);
        var vehicle = GetIn<QBVehicleBase>(ball);
        Avatar.LeaveSeat();
        run.Settle();
        // Ask returns with the server's answer, and 0 means the seat was granted. This client has
        // run no frame since, so it still takes itself for the one in control.
        Assert.Equal(0, other.Ask(
            new AttachWorldObjectToSeat(Vector3.Zero, Quaternion.Identity, 0, SeatType.Driver, new(ball, other.AvatarId))).ReturnCode);
        vehicle.SceneObject.Get<VehicleInteractable>()!.TakeDamage(1000, null, PlayerKilledByType.Sword);
        // For the moment the ball is a wreck here only, although the server has given it to the
        // other player.
        Assert.Equal((true, 0), (vehicle.IsDead, vehicle.Health.Value));
        run.Until(() => vehicle.OwnerActorNr == other.Actor);
        run.Settle();
        // The change of owner must undo the local death completely, with full health and not just
        // a cleared flag.
        Assert.Equal((false, vehicle.DefaultHealth), (vehicle.IsDead, vehicle.Health.Value));

        other.Ask(new DetachWorldObjectFromVehicle(other.AvatarId));
        run.Until(() => vehicle.Seats.OccupiedSeatsCount == 0);
        // Getting in again shows that the vehicle can still be used by the client that saw it
        // crash.
        GetIn<QBVehicleBase>(ball);
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>The next driver used to lose the ammo that the last one had picked up.</summary>
    [Fact]
    public void VehicleWeapon_OtherPlayerTakesVehicleOver_KeepsAmmo()
    {
        using var other = SimulatedClient.Join(run.Server, "Two");
        other.SetMode(SpawnRoleModeType.Playing);
        other.Stand(place);
        other.Ask(new AttachWorldObjectToSeat(Vector3.Zero, Quaternion.Identity, 0, SeatType.Driver, new(ball, other.AvatarId)));
        var vehicle = World.GetWorldObjectClient<QBVehicleBase>(ball)!;
        var mount = vehicle.SceneObject.Get<VehiclePickupOwner>()!;
        // The other player's weapon fires, so this client counts its copy down. The wait ends once
        // fewer than 50 shots are left.
        TakeGun(isFiring: true);
        run.Until(() => mount.CurrentItem.OrNull() is { Quantity: < 50 });
        // The same gun with a reset of its ammo, now not firing, so the quantity read below no
        // longer changes.
        TakeGun(isFiring: false);
        other.Ask(new DetachWorldObjectFromVehicle(other.AvatarId));
        run.Until(() => vehicle.Seats.OccupiedSeatsCount == 0);
        int full = mount.CurrentItem!.Quantity;
        // The ball has moved since the start, so the avatar is first brought to where it is now.
        Avatar.SetTransform(vehicle.WorldPosition, Quaternion.Identity);
        run.Frames(2);
        GetIn<QBVehicleBase>(ball);
        run.Settle();
        run.Frames(2);
        Assert.Equal(full, mount.CurrentItem!.Quantity);

        // The last driver's copy of the weapon used to be loaded again.
        mount.CurrentItem.Ammo = 10;
        Avatar.LeaveSeat();
        run.Settle();
        other.Ask(new AttachWorldObjectToSeat(Vector3.Zero, Quaternion.Identity, 0, SeatType.Driver, new(ball, other.AvatarId)));
        run.Until(() => vehicle.OwnerActorNr == other.Actor);
        run.Settle();
        // The ten shots left by the last driver must survive the next change of owner, neither
        // refilled nor lost.
        Assert.Equal(10, mount.CurrentItem!.Quantity);

        // Gives the ball a gun as the server would: the value is stored in the room's world, and
        // the same value is broadcast so that the connected clients show it.
        void TakeGun(bool isFiring) => run.AskRoom(room =>
        {
            var gun = new DataDictionary
            {
                [HeldItem.Type] = (int)AvatarItemType.CenterGun, [HeldItem.UpdateItemState] = HeldItem.ResetAmmo,
            };
            room.World.Find(ball)!.RunTimeData[LiveValue.CurrentItem] = gun;
            room.Broadcast(new WorldObjectRunTimeDataUpdated(0, ball,
                new() { { LiveValue.CurrentItem, gun }, { LiveValue.IsFiring, isFiring } }));
            // AskRoom expects a result, but there is nothing to report here.
            return true;
        });
    }

    /// <summary>The others used to see them glide in slow motion.</summary>
    [Fact]
    public void OtherPlayer_WalksWithJetpack_MovesLegsAtUsualSpeed()
    {
        using var other = SimulatedClient.Join(run.Server, "Two");
        other.SetMode(SpawnRoleModeType.Playing);
        other.Stand(place);
        Assert.Equal(0, other.Ask(
            new AttachWorldObjectToSeat(Vector3.Zero, Quaternion.Identity, 0, SeatType.Driver, new(jetPack, other.AvatarId))).ReturnCode);
        // The animation state carries the server's time, so that this client can tell when the
        // walk began.
        var walk = new DataDictionary { ["state"] = "Walk", ["timeStamp"] = QBNetworkGame.ServerTimeInMilliSeconds };
        other.Send(new UpdateWorldObjectRunTimeData(other.AvatarId, new() { { LiveValue.Animation, walk } }));
        // The property pattern also covers the time before the other avatar exists here, when the
        // lookup yields null.
        run.Until(() => World.GetWorldObjectClient(other.AvatarId) is QBAvatar { IsSeated: true });
        var walker = World.GetWorldObjectClient<QBAvatar>(other.AvatarId)!;
        var legs = walker.Body!.Animation.AvatarAnimation["Walk"]!;
        run.Until(() => legs.Enabled);
        for (int i = 0; i < 5; i++)
        {
            // Moves the pack, which carries its wearer, by 8 units per second: with a frame of
            // 0.02 s, that is 0.16 units.
            walker.Group!.WorldPosition += 8 * Time.Delta * Vector3.UnitX;
            run.Frames(1);
        }
        // A speed of 1 plays the walk as it was made; a lower value would be the slow motion.
        Assert.Equal(1, legs.Speed, 0.1f);
    }

    /// <summary>It used to jump on, ever higher, until it disappeared.</summary>
    [Fact]
    public void Ball_DriverGetsOutWhileJumping_ComesToRest()
    {
        var motor = GetIn<QBHamsterWheel>(ball).SceneObject.Get<HamsterWheelMotor>()!;
        // The ball starts in the air, and a jump needs ground to push off from.
        run.Until(() => motor.Grounded);
        Input.FeedKey(Key.Space, true);
        run.Until(() => motor.Velocity.Y > 5);
        // The driver gets out while Space is still down. Releasing it first would end the jumping
        // and leave nothing to test.
        Avatar.LeaveSeat();
        Input.FeedKey(Key.Space, false);
        float end = Time.Now + 20;
        // The wait ends either at rest or after 20 s of game time. The deadline is part of the
        // condition, so the assertion below can tell which of the two it was.
        run.Until(() => Time.Now > end || motor.Grounded && motor.Velocity.Length() < 0.5f);
        Assert.True(Time.Now < end);
    }

    /// <summary>On uneven ground, the sound used to start and end with a click at each contact.</summary>
    [Fact]
    public void Ball_TouchesGround_SoundFadesIn()
    {
        var vehicle = GetIn<QBHamsterWheel>(ball);
        var motor = vehicle.SceneObject.Get<HamsterWheelMotor>()!;
        var rolling = ((HamsterWheelVisualization)vehicle.Visualization).Rolling;
        run.Until(() => motor.Grounded);
        motor.AddImpulse(new(1000, 0, 0), suspendImpactDamage: true);
        // The largest change in volume between two checks, with a silent source counting as 0.
        // Volumes of 0, 0.3, 0.7 and 1 give 0.4 and pass, while a jump from 0 to 1 gives 1 and
        // fails.
        float before = 0, steepest = 0;
        run.Until(() =>
        {
            float now = rolling.IsPlaying ? rolling.Volume : 0;
            (steepest, before) = (MathF.Max(steepest, MathF.Abs(now - before)), now);
            // Full volume ends the wait, so the whole fade has been measured by then.
            return now == 1;
        });
        Assert.InRange(steepest, 0, 0.5f);
    }

    /// <summary>Players who opened the team menu in a ball saw their avatar from behind.</summary>
    [Fact]
    public void DriverOfBall_ReturnsToLobby_FacesPlayer()
    {
        GetIn<QBHamsterWheel>(ball);
        QBGameControllerBase.GameEventManager.AvatarCommandsPlayMode.RemoveFromGame();
        // Rotates the forward axis by the body's rotation. A Z of -1 means that the avatar faces
        // the player; 1 would show its back.
        Assert.Equal(-1, Vector3.Transform(Vector3.UnitZ, Avatar.Body!.Rotation).Z, 0.01f);
    }

    /// <summary>The empty vehicle used to fire on until its magazine was empty.</summary>
    [Fact]
    public void VehicleWeapon_DriverGetsOutWhileFiring_Stops()
    {
        var vehicle = GetIn<QBHamsterWheel>(ball);
        run.Equip(vehicle, AvatarItemType.CenterGun);
        Input.FeedKey(Key.MouseLeft, true);
        var weapon = vehicle.SceneObject.Get<VehiclePickupOwner>()!.CurrentItem!;
        // Waits until shots have been fired, so that the weapon is really firing when the driver
        // gets out.
        run.Until(() => weapon.Quantity < 79);
        // E gets the driver out. The key is held for two frames and released for two, so that both
        // changes are noticed.
        Input.FeedKey(Key.E, true);
        run.Frames(2);
        Input.FeedKey(Key.E, false);
        run.Frames(2);
        Assert.Equal((false, false), (Avatar.IsSeated, vehicle.IsFiring.Value));
        int left = weapon.Quantity;
        // The mouse button stays down during these frames: the weapon has to stop because the
        // driver left, not because the button was released.
        run.Frames(50);
        Input.FeedKey(Key.MouseLeft, false);
        Assert.Equal(left, weapon.Quantity);
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>The button on touch screens did nothing in the ball.</summary>
    [Fact]
    public void Weapon_InVehicle_CanBePutAwayWithJetpackOnly()
    {
        Assert.Equal((true, true), WaysToLose(Avatar));
        // In the ball the weapon belongs to the vehicle, so it can be dropped but not put away.
        Assert.Equal((true, false), WaysToLose(GetIn<QBVehicleBase>(ball)));
        Avatar.LeaveSeat();
        // The answer to getting out has to arrive before the next seat is requested.
        run.Settle();
        GetIn<QBVehicleBase>(jetPack);
        // Here the weapon is given to the avatar and not to the pack, because a jetpack's wearer
        // keeps using their own hands.
        Assert.Equal((true, true), WaysToLose(Avatar));

        (bool CanDrop, bool CanPutAway) WaysToLose(QBWorldObjectClient holder)
        {
            run.Equip(holder, AvatarItemType.CenterGun);
            // The flags are set while the interface is drawn, so they are only read after two
            // frames with the new weapon.
            run.Frames(2);
            return (PickupGUI.ShowEquipableUI.HasFlag(PickupGUIFlags.CanUnequip),
                PickupGUI.ShowEquipableUI.HasFlag(PickupGUIFlags.CanHolster));
        }
    }

    /// <summary>Abandoned vehicles are removed when a round ends. The view stayed zoomed in during the next one.</summary>
    [Fact]
    public void RailGun_RemovedWithVehicleRightAfterCharging_ViewIsNotZoomed()
    {
        run.Equip(GetIn<QBVehicleBase>(ball), AvatarItemType.RailGun);
        Input.FeedKey(Key.MouseLeft, true);
        // A field of view below 30 shows that charging has zoomed in, so there is a zoom left to
        // undo.
        run.Until(() => MainCameraManager.Instance.FieldOfView < 30);
        // The driver leaves before the button is released and the vehicle is removed right after,
        // so the weapon vanishes before it could end the zoom in the usual way.
        Avatar.LeaveSeat();
        Input.FeedKey(Key.MouseLeft, false);
        run.AskRoom(room =>
        {
            room.Remove(room.World.Find(ball)!);
            return true;
        });
        run.Until(() => !World.Contains(ball));
        run.Frames(30);
        // The manager's value must be back at what the current camera asks for, whatever number
        // that is.
        Assert.Equal(MainCameraManager.Instance.CurrentCamera!.FieldOfView, MainCameraManager.Instance.FieldOfView);
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>The vehicle used to disappear below a player who had just got in again.</summary>
    [Fact]
    public void AbandonedVehicle_DriverReturnsWhenTimeIsUp_IsKept()
    {
        var vehicle = GetIn<QBVehicleBase>(ball);
        Avatar.LeaveSeat();
        run.Settle();
        // While the room is paused, the request gets no answer. The 0.05 s run out within the ten
        // frames, so the removal falls due while the driver is just getting in.
        using (run.PauseRoom())
        {
            QBGameControllerBase.Game.PlayerVehicles.OverrideRemoveTimeForDismountedWorldObject(ball, 0.05f);
            Assert.True(QBGameControllerBase.Game.PlayerVehicles.AttachWorldObjectToSeat(ball, Avatar.Id, vehicle.Seats.DriverSeat!));
            run.Frames(10);
        }
        run.Until(() => Avatar.IsSeated);
        run.Settle();
        run.Frames(5);
        // The pending request must stop the removal: the avatar sits in the same vehicle object,
        // not in a new one.
        Assert.Equal((true, vehicle), (Avatar.IsSeated, Avatar.Group));
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>The player drove away, although shrunken players can't use vehicles.</summary>
    [Fact]
    public void PlayerGetsIn_ShrunkenBeforeResponse_GetsOutAgain()
    {
        var vehicle = World.GetWorldObjectClient<QBVehicleBase>(ball)!;
        bool wasSeated = false;
        // Remembers that the avatar was seated at any time. Looking at IsSeated later isn't
        // enough, since the seat may be left again at once.
        Avatar.OnSeatedChanged += isSeated => wasSeated |= isSeated;
        using (run.PauseRoom())
        {
            Assert.True(QBGameControllerBase.Game.PlayerVehicles.AttachWorldObjectToSeat(ball, Avatar.Id, vehicle.Seats.DriverSeat!));
            // The modifier is added after the request was accepted here and before the server has
            // answered, so the check at the request can't catch it.
            Avatar.InteractableLocal.AddModifier(AvatarModifierPackageType.Shrunken, -1);
        }
        run.Until(() => wasSeated);
        run.Settle();
        Assert.Equal((false, false), (Avatar.IsSeated, QBAvatarLocal.IsEnteringVehicle));
        // The avatar must be back among the objects with their own network state, because it no
        // longer moves with a vehicle.
        Assert.NotNull(QBGameControllerBase.Game.TransformNetworkManager.GetNetworkObject(Avatar.Id));
        Assert.Empty(run.TakeErrors());
    }

    [Fact]
    public void MovingVehicle_HitsOtherPlayer_KnocksThemOver()
    {
        using var other = SimulatedClient.Join(run.Server, "Two");
        // The vehicle falls too.
        var there = place + new Vector3(6, -1.5f, 0);
        other.Stand(there);
        // Waits until this client shows the other avatar at the reported spot. The pattern also
        // covers the time before it exists here.
        run.Until(() => World.GetWorldObjectClient(other.AvatarId) is { } avatar && Vector3.Distance(avatar.WorldPosition, there) < 0.1f);
        // The avatar has fallen meanwhile.
        Avatar.SetTransform(place, Quaternion.Identity);
        var motor = GetIn<QBVehicleBase>(ball).SceneObject.Get<HamsterWheelMotor>()!;
        // Frames run faster here than the server's clock, and only vehicles that the server has seen moving can knock players over.
        SpinWait.SpinUntil(() => run.AskRoom(room => room.Get<HitModule>().TraceOf(room.World.Find(ball)!).Length > 0));
        // Shifts the ball on the server by 2 units, so that its trace there shows a moving
        // vehicle.
        run.AskServer(world => world.Find(ball)!.Position += 2 * Vector3.UnitX);
        motor.AddImpulse(new(1500, 0, 0), suspendImpactDamage: true);
        run.Until(() =>
        {
            // The simulated client only receives messages when it is serviced, so this happens at
            // each check. A call on the other player's avatar is the sign that the hit was
            // accepted.
            other.Peer.Service();
            return other.Received<WorldObjectCalled>().Any(call => call.Object == other.AvatarId);
        }, seconds: 10);
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>It used to show the driver's last breath for the whole ride, even on land.</summary>
    [Fact]
    public void BreathMeter_DiverGetsIntoVehicle_IsHidden()
    {
        // The water reaches 10 units above the starting spot, so the avatar is below the surface
        // from the start.
        var water = QBGameControllerBase.WaterPlaneManager!;
        (water.WaterLevel, water.IsActive) = (place.Y + 10, true);
        var meter = Scenes.FindFirst<GameMeterHandler>()!.Object.GetBelow<GameMeterBreath>(includeInactive: true)!;
        run.Until(() => meter.Object.ActiveSelf);
        GetIn<QBVehicleBase>(ball);
        run.Frames(2);
        // The driver is still under water here; the meter is hidden because of the vehicle.
        Assert.False(meter.Object.ActiveSelf);
        Avatar.LeaveSeat();
        // Back in the water without the vehicle, the meter must return, so it was hidden and not
        // lost.
        run.Until(() => meter.Object.ActiveSelf, seconds: 10);
    }

    /// <summary>The vehicle used to hang in the air forever.</summary>
    [Fact]
    public void Vehicle_ServerRemovesDriver_KeepsMoving()
    {
        // Takes the path for a removal ordered by the server. No request is sent for it, but
        // control of the empty ball has to stay with this client, which keeps it moving.
        GetIn<QBVehicleBase>(ball).Leave(Avatar, leaveBecauseOfServer: true);
        Assert.False(Avatar.IsSeated);
        Assert.Contains(ball, QBGameControllerBase.Game.PlayerVehicles.LocalControlledWorldObjects);
        Assert.Empty(run.TakeErrors());
    }

    [Fact]
    public void PlayerGetsOut_ServerRemovesThemAtSameTime_IsNotAnError()
    {
        var vehicle = GetIn<QBVehicleBase>(ball);
        run.AskRoom(room =>
        {
            // Frees the seat on the server only. When the client's own request to get out arrives,
            // there is nothing left to free.
            room.Get<SeatModule>().Free(room.World.Find(Avatar.Id)!);
            return true;
        });
        Avatar.LeaveSeat();
        run.Settle();
        Assert.Equal((false, 0), (Avatar.IsSeated, vehicle.Seats.OccupiedSeatsCount));
        Assert.Empty(run.TakeErrors());
        // The seat is really free on both sides if the same player can take it again.
        Assert.Equal(vehicle, GetIn<QBVehicleBase>(ball));
    }

    /// <summary>Vehicles behind the player used to be silent, and their weapons didn't fire there.</summary>
    [Fact]
    public void OtherPlayersVehicle_BehindCamera_FiresAndCanBeTakenOver()
    {
        using var other = SimulatedClient.Join(run.Server, "Two");
        other.Send(new UpdateWorldObjectRunTimeData(other.AvatarId, new() { { "spawnRoleModeType", (int)SpawnRoleModeType.Playing } }));
        other.Stand(garagePlace);
        // The id given is the spawner's; the vehicle is a new object whose id the test learns from
        // the seated driver's group.
        other.Send(new SpawnVehicleWithDriver(Vector3.Zero, Quaternion.Identity, 0, SeatType.Driver, new(garage, other.AvatarId)));
        run.Until(() => World.GetWorldObjectClient(other.AvatarId) is QBAvatar { IsSeated: true });
        var craft = (QBHoverCraft)World.GetWorldObjectClient(other.AvatarId)!.Group!;
        var camera = MainCameraManager.Instance.Transform;
        // Puts the craft 30 units behind the camera, where it isn't drawn.
        other.Stand(camera.Position - 30 * camera.Forward, craft.Id);
        // The range leaves room for the camera and the craft to move on while the report is taking
        // effect.
        run.Until(() => Vector3.Distance(craft.WorldPosition, camera.Position) is > 25 and < 40);
        run.AskRoom(room =>
        {
            // Only broadcast, without storing it in the room's world: this client is to see a
            // firing weapon while the server's own data stays as it is.
            room.Broadcast(new WorldObjectRunTimeDataUpdated(0, craft.Id, new()
            {
                { "currentItem", new DataDictionary { ["type"] = (int)AvatarItemType.CenterGun } }, { "isFiring", true },
            }));
            return true;
        });
        var weapon = craft.SceneObject.Get<VehiclePickupOwner>()!;
        // With a booster, the other player has more ammo than this client expects.
        run.Until(() => weapon.CurrentItem.OrNull() is { Quantity: < 0 });
        other.Send(new DetachWorldObjectFromVehicle(other.AvatarId));
        run.Until(() => craft.Seats.OccupiedSeatsCount == 0);
        // The craft is now behind the camera, so the avatar has to be brought to it before it can
        // get in.
        Avatar.SetTransform(craft.WorldPosition, Quaternion.Identity);
        GetIn<QBHoverCraft>(craft.Id);
        // The count went below zero while the other player fired. On taking over, it must be a
        // usable amount of at most 80.
        Assert.InRange(weapon.CurrentItem!.Quantity, 1, 80);
        Assert.Empty(run.TakeErrors());
    }

    [Fact]
    public void SeatedPlayer_LatePositionReport_StaysInSeat()
    {
        using var other = SimulatedClient.Join(run.Server, "Two");
        other.Send(new UpdateWorldObjectRunTimeData(other.AvatarId, new() { { "spawnRoleModeType", (int)SpawnRoleModeType.Playing } }));
        // The other player's last report says that they stopped at the starting spot, and the late
        // one further down repeats this position.
        other.ReportPose(place, TransformPackageType.Stop);
        other.Send(new AttachWorldObjectToSeat(Vector3.Zero, Quaternion.Identity, 0, SeatType.Driver, new(ball, other.AvatarId)));
        run.Until(() => World.GetWorldObjectClient(other.AvatarId) is QBAvatar { IsSeated: true });
        var driver = World.GetWorldObjectClient(other.AvatarId)!;
        // The driver's position once seated, which a late report must not replace.
        var seat = driver.WorldPosition;
        // The last position report can arrive after the seat change, because it is sent on another channel.
        QBGameControllerBase.Game.TransformNetworkManager.AddTransformPackage(other.AvatarId,
            new(place, Quaternion.Identity, QBNetworkGame.ServerTimeInMilliSeconds - 1000, TransformPackageType.Interpolate));
        // The late package carries a time 1000 ms in the past, and these frames give it the chance
        // to take effect.
        run.Frames(5);
        Assert.Equal(0, Vector3.Distance(seat, driver.WorldPosition), 1f);
    }

    [Fact]
    public void Vehicle_Destroyed_EjectsDriverAndIsRemoved()
    {
        Avatar.SetTransform(garagePlace, Quaternion.Identity);
        // These are the seats of the spawner's display; the avatar later sits in the vehicle
        // created from it.
        var seats = World.GetWorldObjectClient(garage)!.SceneObject.GetBelow<VehicleSeatManager>()!;
        Assert.True(QBGameControllerBase.Game.PlayerVehicles.SpawnVehicleWithDriver(garage, Avatar.Id, seats.DriverSeat!));
        run.Until(() => Avatar.IsSeated);
        var craft = (QBHoverCraft)Avatar.Group!;
        craft.SceneObject.Get<VehicleInteractable>()!.TakeDamage(100, null, PlayerKilledByType.Environmental);
        // The craft starts with 150, so 100 leaves 50 and the driver is unharmed. The next 60 are
        // more than what is left and destroy it.
        Assert.Equal((50, 100), (craft.Health.Value, Avatar.Health.Value));
        craft.SceneObject.Get<VehicleInteractable>()!.TakeDamage(60, null, PlayerKilledByType.Environmental);
        Assert.True(craft.IsDead && !Avatar.IsSeated);
        // The explosion hurts the driver, who was right in it, but must not kill them.
        Assert.InRange(Avatar.Health.Value, 50, 99);
        run.Until(() => !World.Contains(craft.Id));
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>It used to explode where it was before the stall, and hurt players there.</summary>
    [Fact]
    public void OtherPlayersVehicle_ExplodesWhileClientStalls_ExplodesWhereItIs()
    {
        using var other = SimulatedClient.Join(run.Server, "Two");
        other.Stand(place);
        other.Send(new AttachWorldObjectToSeat(Vector3.Zero, Quaternion.Identity, 0, SeatType.Driver, new(ball, other.AvatarId)));
        var vehicle = (QBVehicleBase)World.GetWorldObjectClient(ball)!;
        // Waits for the end of the avatar's invulnerability as well, because full health would
        // otherwise prove nothing at the end.
        run.Until(() => vehicle.OwnerActorNr == other.Actor && !Avatar.InteractableLocal.HasModifierEffect(AvatarModifierEffect.Invulnerable));
        // Three units away is close enough to be hurt if the ball exploded at its old position.
        Avatar.SetTransform(vehicle.WorldPosition + new Vector3(3, 0, 0), Quaternion.Identity);
        run.Frames(1);
        var start = vehicle.WorldPosition;
        // Five reports, 200 ms apart, take the ball 10 units further each time, up to 50. No frame
        // runs meanwhile, so this client stalls while they pile up.
        for (int i = 1; i <= 5; i++)
        {
            Thread.Sleep(200);
            other.ReportPose(start + new Vector3(0, 0, 10 * i), of: ball);
        }
        other.Send(new UpdateWorldObjectRunTimeData(ball, new() { { LiveValue.IsDead, true } }));
        Thread.Sleep(1000);
        run.Until(() => vehicle.IsDead);
        // The explosion belongs to the last reported position, 50 units away, so the avatar keeps
        // its full health.
        Assert.Equal(100, Avatar.Health.Value);
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>The server reports it if the driver's client is busy, and then that client does as well.</summary>
    [Fact]
    public void VehicleExplosion_ReportedTwice_HurtsOnce()
    {
        run.Until(() => !Avatar.InteractableLocal.HasModifierEffect(AvatarModifierEffect.Invulnerable));
        var vehicle = GetIn<QBVehicleBase>(ball);
        vehicle.SceneObject.Get<VehicleInteractable>()!.TakeDamage(1000, null, PlayerKilledByType.Environmental);
        Assert.True(vehicle.IsDead);
        float health = Avatar.Health.Value;
        // The first explosion must have hurt the player without killing them, or a second one
        // couldn't show in the health.
        Assert.InRange(health, 1, 99);
        // Hands the client the server's report directly, as if it came after the vehicle had
        // already exploded here.
        World.OnUpdateWorldObjectRunTimeDataEvent(ball, new() { { LiveValue.IsDead, true } });
        Assert.Equal(health, Avatar.Health.Value);
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>The driver's client never received these hits.</summary>
    [Fact]
    public void Vehicle_DestroyedByServer_BecomesWreck()
    {
        var vehicle = GetIn<QBVehicleBase>(ball);
        // Turns the server's checks on, so that the hits below are handled as in a normal game.
        run.Options.SkipsCheatChecks = false;
        run.AskRoom(room =>
        {
            // The rail gun hits are dealt in the room itself, so the driver's client learns of the
            // damage only from the server.
            for (int i = 0; i < 4; i++)
                room.Get<VehicleHealthModule>().Hurt(room.World.Find(ball)!, Weapon.Of(AvatarItemType.RailGun)!,
                    new(InteractionPackageType.RailGunHit));
            return true;
        });
        run.Until(() => vehicle.IsDead);
        run.Until(() => !Avatar.IsSeated);
        run.Until(() => !World.Contains(ball));
        // Errors caused by the removal would show in the frames after it.
        run.Frames(20);
        Assert.Empty(run.TakeErrors());
    }

    [Fact]
    public void Jetpack_ThrustHeld_RisesUntilOverheated()
    {
        var pack = GetIn<QBJetPack>(jetPack);
        var motor = pack.SceneObject.Get<JetPackMotor>()!;
        // The pack needs a moment to come to rest, or its fall would distort the height measured
        // from here.
        run.Frames(30);
        float before = Avatar.WorldPosition.Y;
        Input.FeedKey(Key.Space, true);
        // Both sides are compared as bytes, the form in which the mode is stored.
        run.Until(() => (byte)pack.JetMode.Value! == (byte)QBJetPack.JetModeType.Overheating);
        Assert.InRange(Avatar.WorldPosition.Y - before, 10, 80);
        Assert.InRange(motor.Velocity.Y, 5, 40);
        // Thrust stays held after the overheating begins, until the pack is destroyed and throws
        // its wearer out.
        run.Until(() => pack.IsDead);
        Input.FeedKey(Key.Space, false);
        Assert.False(Avatar.IsSeated);
        // While worn, the pack's controller moves the avatar. Afterwards it must use its own
        // again, or it would depend on an object that is about to go.
        Assert.Same(Avatar.SceneObject.Get<SmoothCharacterController>()!.Controller, Avatar.RigidBody.Controller);
        run.Until(() => !World.Contains(pack.Id));
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>With a slow connection, players had to press the button again.</summary>
    [Fact]
    public void PlayerGetsOut_RequestsNextVehicleAtOnce_GetsIt()
    {
        GetIn<QBVehicleBase>(ball);
        // With the room paused, leaving isn't confirmed yet when the next seat is requested. The
        // request has to be accepted all the same and answered later.
        using (run.PauseRoom())
        {
            Avatar.LeaveSeat();
            run.Frames(5);
            var next = World.GetWorldObjectClient<QBVehicleBase>(jetPack)!;
            Assert.True(QBGameControllerBase.Game.PlayerVehicles.AttachWorldObjectToSeat(jetPack, Avatar.Id, next.Seats.DriverSeat!));
        }
        run.Until(() => Avatar.IsSeated);
        run.Settle();
        // The avatar sits in the second vehicle and no request is left open.
        Assert.Equal((jetPack, false), (Avatar.GroupId, QBAvatarLocal.IsEnteringVehicle));
        Avatar.LeaveSeat();
        run.Settle();
        // Checks that the late answer to the first exit didn't disturb the second: the avatar has
        // its own network state again.
        Assert.NotNull(QBGameControllerBase.Game.TransformNetworkManager.GetNetworkObject(Avatar.Id));
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>
    /// Another player took the vehicle a moment earlier, and this client doesn't know it yet. The player used to have to go away and come
    /// back before they could take the next one.
    /// </summary>
    [Fact]
    public void PricedVehicle_ServerRejectsUse_ReturnsCoinsAndStaysUsable()
    {
        var coins = QBGameControllerBase.Game.GameCoinManager;
        // The player needs more than the price of 30 before using the spawner.
        coins.GameCoinChestCollect(100);
        // Marks the spawner on the server as used just now, so that the server rejects the
        // request. The client isn't told and offers it as usual.
        run.AskRoom(room => room.World.Find(garage)!.RunTimeData![LiveValue.UseTime] = room.Time);
        Avatar.SetTransform(garagePlace + Vector3.UnitY, Quaternion.Identity);
        int before = coins.GameCoinAmount;
        run.Until(Avatar.SceneObject.Get<UseInteractorHandler>()!.Use);
        // The price is taken at the request, before the server has answered: 100 coins would be 70
        // now, and 100 again after the rejection.
        Assert.Equal(before - Price, coins.GameCoinAmount);
        Assert.True(QBAvatarLocal.IsEnteringVehicle);
        run.Until(() => !QBAvatarLocal.IsEnteringVehicle);
        Assert.False(Avatar.IsSeated);
        // Players also earn a coin every 2 s.
        Assert.InRange(coins.GameCoinAmount, before, before + 5);

        // A use time of 0 lets the server accept again. The avatar hasn't moved, so the second use
        // shows that the spawner stays within reach.
        run.AskRoom(room => room.World.Find(garage)!.RunTimeData![LiveValue.UseTime] = 0);
        run.Until(Avatar.SceneObject.Get<UseInteractorHandler>()!.Use, seconds: 10);
        run.Until(() => Avatar.IsSeated);
    }

    /// <summary>
    /// Requests the driver's seat of an existing vehicle and waits until it is granted. The vehicle
    /// must be free and the avatar near it; on return, this client owns the vehicle and may move
    /// it.
    /// </summary>
    T GetIn<T>(int id) where T : QBVehicleBase
    {
        var vehicle = World.GetWorldObjectClient<T>(id)!;
        Assert.True(QBGameControllerBase.Game.PlayerVehicles.AttachWorldObjectToSeat(id, Avatar.Id, vehicle.Seats.DriverSeat!));
        run.Until(() => Avatar.IsSeated);
        // Being seated isn't enough: the avatar must be in this very vehicle, and the ownership
        // must have reached this client too.
        Assert.Equal((vehicle, QBGameControllerBase.LocalPlayer.ActorNr), (Avatar.Group, vehicle.OwnerActorNr));
        return vehicle;
    }

    /// <summary>
    /// Runs when the server creates the sample world, before the local player has joined. The ids
    /// it stores are the same on server and client, so tests can use them on both sides.
    /// </summary>
    Server.World WithVehicles()
    {
        var world = SmallIsland.Create();
        ball = world.Create(WorldObjectType.HamsterWheel, world.Root.Id, place).Id;
        // A jetpack consists of several objects, so it is created with its parts; the callback
        // supplies a model of one cell for them.
        jetPack = world.CreateWithParts(ObjectKinds.Of(WorldObjectType.JetPack), world.Root.Id, place,
            _ => world.CreatePrototype(new Dictionary<IntVector, CubeCell> { [default] = new(1) }, 0.25f)).Id;
        var spawner = StandardItems.Of(QBWorldObjectDocumentationType.Hovercraft).Build(world);
        (garage, spawner.Position) = (spawner.Id, garagePlace);
        // Gives the spawner its price before the world is in use, so client and server start with
        // the same amount.
        spawner.Data!["gameCoinAmount"] = Price;
        return world;
    }
}
