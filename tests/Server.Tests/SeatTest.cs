/*
 * Checks the server's rules for seats, vehicles, jetpacks and vehicle spawners by letting
 * simulated clients play against a test server. A test gives the server a function that builds its
 * world; this function also stores the ids of the new objects, so they can be used only after the
 * world is built. Clients then join, take a seat or spawn a vehicle, and the test compares return
 * codes, messages that other clients receive, and the state that a late client or the server's
 * room shows. Time is simulated: it advances through the server's clock, and messages are settled
 * or awaited before results are read.
 */
using System.Numerics;
using Pavuro.Model;

namespace Pavuro.Server.Tests;

public class SeatTest
{
    /// <summary>
    /// Return code of a request that was accepted. Refusals are only compared as different from it,
    /// so the tests don't depend on which error code the server picks.
    /// </summary>
    const short Done = 0;

    /// <summary>
    /// The vehicles, the gun, the spawner and the players from Play share this point, so everything
    /// is within reach without walking. Its X is 0, which lets tests compare a distance driven
    /// along X directly with a position.
    /// </summary>
    static readonly Vector3 place = new(0, 20, 0);

    /// <summary>
    /// Object ids, set by WithVehicles. xUnit creates a new instance of the class for each test
    /// case, so tests don't overwrite each other's ids.
    /// </summary>
    int ball, jetPack, garage, gun;

    [Fact]
    public void Seat_PlayerFarAwayOrAlreadySeated_IsRejected()
    {
        using var server = new TestServer(options => options.SampleWorld = WithVehicles);
        using var ann = Play(server, "Ann");
        // Bob has no using because he leaves in the middle of the test, while he is still seated.
        var bob = Play(server, "Bob");
        // Distance is the only thing wrong with this attempt: the same request succeeds below once
        // Ann stands at the vehicle.
        ann.Stand(place + new Vector3(50, 0, 0));
        Assert.NotEqual(Done, Attach(ann, ball));
        ann.Stand(place);
        // Each of these three attempts has one wrong argument: an object that is a spawner, the
        // avatar of another player, and a seat number that the vehicle lacks.
        Assert.NotEqual(Done, Attach(ann, garage));
        Assert.NotEqual(Done, Attach(ann, ball, passenger: bob.AvatarId));
        Assert.NotEqual(Done, Attach(ann, ball, seat: 7));
        Assert.Equal(Done, Attach(ann, ball));
        Assert.Equal((ann.Actor, ball, ann.AvatarId), Seated(bob));
        // The first refusal is for a seat that is taken, the second for a passenger who already
        // sits elsewhere.
        Assert.NotEqual(Done, Attach(bob, ball));
        Assert.NotEqual(Done, Attach(ann, jetPack));
        // A client that joins later missed the message, so it must find the seat in the world it
        // is given: the avatar is grouped under the vehicle, and the vehicle belongs to the
        // driver's actor.
        using (var late = SimulatedClient.Join(server.Server))
            Assert.Equal((ball, ann.Actor), (late.World.WorldObjects[ann.AvatarId].GroupId, late.World.WorldObjects[ball].OwnerActorNr));

        // Bob can take over the vehicle that she left, and it stays when Bob leaves the world.
        Assert.Equal(Done, ann.Ask(new DetachWorldObjectFromVehicle(ann.AvatarId)).ReturnCode);
        Assert.Equal(Done, Attach(bob, ball));
        ann.Await<WorldObjectAttachedToSeat>(change => change.Actor == bob.Actor);
        // The second report is too early to be sent to Ann.
        bob.ReportPose(place + Vector3.UnitX, of: ball);
        // No time passes on the clock between the two reports, so the second follows the first
        // immediately.
        bob.ReportPose(place + 2 * Vector3.UnitX, of: ball);
        bob.Settle();
        bob.Dispose();
        // The transfer must carry Bob's last position, 2 units along X, since Ann didn't get the
        // report that contained it. Otherwise she would see the vehicle 1 unit behind.
        Assert.Equal(place + 2 * Vector3.UnitX, ann.Await<OwnershipTransferred>(change => change.Object == ball).Position);
        // Repeats the request until it succeeds, so the test doesn't rely on the seat being free
        // at the very moment the transfer arrives.
        ann.Until(() => Attach(ann, ball) == Done);

        // Jetpacks fly only once.
        ann.Ask(new DetachWorldObjectFromVehicle(ann.AvatarId));
        Assert.Equal(Done, Attach(ann, jetPack));
        ann.Ask(new DetachWorldObjectFromVehicle(ann.AvatarId));
        // The ball was taken again after each driver left, but the same jetpack is refused the
        // second time.
        Assert.NotEqual(Done, Attach(ann, jetPack));

        (int, int, int) Seated(SimulatedClient client)
        {
            var change = client.Await<WorldObjectAttachedToSeat>();
            return (change.Actor, change.Objects.Vehicle, change.Objects.Passenger);
        }
    }

    /// <summary>The others used to see and hear the empty vehicle fire on.</summary>
    [Fact]
    public void VehicleWeapon_DriverDisconnectsWhileFiring_Stops()
    {
        using var server = new TestServer(options => options.SampleWorld = WithVehicles);
        using var ann = Play(server, "Ann");
        var bob = Play(server, "Bob");
        bob.Stand(place);
        Assert.Equal(Done, Attach(bob, ball));
        bob.Send(new UpdateWorldObjectRunTimeData(ball, new() { { LiveValue.IsFiring, true } }));
        // Makes sure that the firing state has reached the server before Bob disconnects;
        // otherwise there would be nothing to stop.
        bob.Settle();
        bob.Dispose();
        // Ann is also told when the firing starts, so the filter has to look for the value false
        // and not just for an update of this vehicle.
        ann.Await<WorldObjectRunTimeDataUpdated>(change => change.Object == ball && change.Data[LiveValue.IsFiring] is false);
        // Telling those present is not enough. The stored state must change too, or players who
        // join later would still see the vehicle fire.
        using var late = SimulatedClient.Join(server.Server);
        Assert.Equal(false, late.World.WorldObjects[ball].RunTimeData[LiveValue.IsFiring]);
    }

    [Fact]
    public void VehicleSpawner_UsedAgain_MustWait()
    {
        using var server = new TestServer(options => options.SampleWorld = WithVehicles);
        using var ann = Play(server, "Ann");
        using var bob = Play(server, "Bob");
        Assert.Equal(Done, Spawn(ann));
        var spawned = bob.Await<VehicleSpawnedWithDriver>();
        Assert.Equal((ann.Actor, garage, ann.AvatarId), (spawned.Actor, spawned.Objects.Spawner, spawned.Objects.Driver));
        // The clock hasn't moved since Ann used the spawner, so it is still waiting, whoever asks.
        Assert.NotEqual(Done, Spawn(bob));

        // When a vehicle is removed, its passenger is notified and stays in the world.
        ann.Send(new UnregisterWorldObject(spawned.Objects.Vehicle!.Value));
        Assert.Equal(ann.AvatarId, bob.Await<WorldObjectDetachedFromVehicle>().Passenger);
        // The driver gets a different message than the onlookers: Ann is forced out, while Bob
        // sees her detached.
        ann.Await<WorldObjectForcedFromVehicle>();
        // A new round makes the spawner ready at once, without the clock having to pass its
        // interval.
        server.StartRound();
        Assert.Equal(Done, Spawn(bob));
    }

    [Fact]
    public void VehicleSpawner_PlayerTakesTooMany_IsRejected()
    {
        using var server = new TestServer(options => options.SampleWorld = () =>
        {
            // The world must be built first, because this call sets the id of the spawner that the
            // next line looks up.
            var world = WithVehicles();
            // Without a waiting time, the refusal that ends the loop below can only come from the
            // number of vehicles Eve has taken.
            world.Find(garage)!.Data!["RespawnInterval"] = 0;
            return world;
        });
        using var eve = Play(server, "Eve");
        using var bob = Play(server, "Bob");
        int vehicles = 0;
        while (Spawn(eve) == Done)
        {
            // Keeps the test finite: if the server had no limit, the 51st vehicle would fail here
            // instead of the loop running forever.
            Assert.InRange(++vehicles, 1, 50);
            // Eve must leave her seat, or the next spawn could be refused because she is seated
            // and not because of the limit.
            eve.Ask(new DetachWorldObjectFromVehicle(eve.AvatarId));
            // Vehicles without an owner would stay forever, so they can't be released. Giving them to others doesn't help either.
            int vehicle = eve.Await<VehicleSpawnedWithDriver>().Objects.Vehicle!.Value;
            Assert.NotEqual(Done, eve.Ask(new TransferOwnership(vehicle, 0, HasTransform: false)).ReturnCode);
            // Taking the seat makes Bob the owner, yet the loop must still end, so vehicles that
            // pass through his hands have to count for Eve.
            Assert.Equal(Done, Attach(bob, vehicle));
            bob.Ask(new DetachWorldObjectFromVehicle(bob.AvatarId));
            server.Clock.Pass(1);
        }
        using var ann = Play(server, "Ann");
        // The limit holds for one player and not for the spawner: Ann can still use it after Eve
        // was refused.
        Assert.Equal(Done, Spawn(ann));
    }

    [Fact]
    public void Passenger_VehicleRemovedOrCopied_IsNotAffected()
    {
        using var server = new TestServer(options => options.SampleWorld = WithVehicles);
        using var eve = Play(server, "Eve");
        Assert.Equal(Done, Spawn(eve));
        // Eve changes the seat value of her avatar without asking to be detached. Removing the
        // vehicle must still leave her avatar in the world.
        eve.Send(new UpdateWorldObjectRunTimeData(eve.AvatarId, new() { { "seat", -1 } }));
        eve.Ask(new UnregisterWorldObject(eve.Await<VehicleSpawnedWithDriver>().Objects.Vehicle!.Value));
        // Finds a part grouped directly under the avatar. Removing an accessory from it works only
        // if the avatar's parts survived the vehicle's removal.
        int body = eve.World.WorldObjects.Values.First(part => part.GroupId == eve.AvatarId).Id;
        Assert.Equal(Done, eve.Ask(new UnEquipAccessory(body, AccessorySlotType.Head)).ReturnCode);
        using (var late = SimulatedClient.Join(server.Server))
            Assert.Equal(late.World.RootIdWo, late.World.WorldObjects[eve.AvatarId].GroupId);

        using var ann = SimulatedClient.Join(server.Server, "Ann", QBGameMode.Edit);
        // In edit mode the avatar to play with is looked up by type and owner, and its id is
        // passed to the helpers in place of their default.
        int avatar = ann.World.WorldObjects.Values.First(
            part => part.WorldObjectType == WorldObjectType.PlayModeAvatar && part.OwnerActorNr == ann.Actor).Id;
        ann.Send(new SetActiveSpawnRole(avatar));
        ann.Send(new UpdateWorldObjectRunTimeData(avatar, new() { { "spawnRoleModeType", (int)SpawnRoleModeType.Playing } }));
        ann.Stand(place, avatar);
        // Not while another builder owns it.
        using (var bob = SimulatedClient.Join(server.Server, "Bob", QBGameMode.Edit))
        {
            // Locking makes Bob the owner. He unlocks before he leaves, so that Ann's next attempt
            // finds the vehicle free.
            Assert.Equal(Done, bob.Ask(new LockHierarchy(ball, true)).ReturnCode);
            Assert.NotEqual(Done, Attach(ann, ball, avatar));
            Assert.Equal(Done, bob.Ask(new LockHierarchy(ball, false)).ReturnCode);
        }
        Assert.Equal(Done, Attach(ann, ball, avatar));
        // A copy of the vehicle would include the avatar seated in it. The same request is
        // accepted as soon as she has left the seat.
        Assert.NotEqual(Done, ann.Copy(ball).ReturnCode);
        ann.Ask(new DetachWorldObjectFromVehicle(avatar));
        Assert.Equal(Done, ann.Copy(ball).ReturnCode);
    }

    /// <summary>Players used to get it with the published world, and it stayed if the builder left within half a minute.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void TakenVehicle_BuilderMovesItAfterPlaytest_NeverBelongsToWorld(bool playsAgain)
    {
        using var server = new TestServer(options => options.SampleWorld = WithVehicles);
        // Bob stays throughout. He publishes the world and is the witness who sees the vehicle
        // removed, also in the case where Ann disconnects.
        using var bob = SimulatedClient.Join(server.Server, "Bob", QBGameMode.Edit);
        using var ann = SimulatedClient.Join(server.Server, "Ann", QBGameMode.Edit);
        var avatars = ann.Setup!.RoleDefaults.spawnRolesDefaultTypeWoIDMap;
        int avatar = avatars[DefaultSpawnRoleType.DefaultPlayModeSpawnRole];
        ann.Send(new SetActiveSpawnRole(avatar));
        ann.Send(new UpdateWorldObjectRunTimeData(avatar, new() { { "spawnRoleModeType", (int)SpawnRoleModeType.Playing } }));
        ann.Settle();
        ann.Stand(place, avatar);
        Assert.Equal(Done, Spawn(ann, avatar));
        int vehicle = ann.Await<VehicleSpawnedWithDriver>().Objects.Vehicle!.Value;
        // Going back to the build role ends the playtest, but the vehicle she took is still there
        // for her to move.
        ann.Send(new SetActiveSpawnRole(avatars[DefaultSpawnRoleType.BuildModeSpawnRole]));
        // Actor 0 means no owner. This release is accepted here, whereas a player in play mode is
        // refused it.
        Assert.Equal(Done, ann.Ask(new TransferOwnership(vehicle, 0, HasTransform: true, place, Quaternion.Identity)).ReturnCode);
        Assert.Equal(Done, bob.Ask(new PublishPlanet(false)).ReturnCode);
        using (var player = SimulatedClient.Join(server.Server, "Player"))
            Assert.Single(player.World.WorldObjects.Values, part => part.WorldObjectType == WorldObjectType.HoverCraft);
        // Both ways in which the builder can be done with the vehicle, playing again or leaving,
        // must remove it.
        if (playsAgain)
            ann.Send(new SetActiveSpawnRole(avatar));
        else
            ann.Dispose();
        bob.Await<WorldObjectUnregistered>(removed => removed.Object == vehicle);
    }

    [Fact]
    public void Vehicle_DriverDoesNotReportDamage_IsDestroyedAnyway()
    {
        using var server = new TestServer(options => options.SampleWorld = WithVehicles);
        using var eve = Play(server, "Eve");
        using var ann = Play(server, "Ann");
        server.Clock.Pass(7000);
        // Ann gets the gun on the server directly, so her hits count as those of an armed player.
        server.Arm(ann, AvatarItemType.RailGun);
        Assert.Equal(Done, Attach(eve, ball));
        // The driver's client may know of something that protects the vehicle.
        Hit(ball, 2);
        // Two hits are not enough. Hit has already let time pass and settled both clients, so a
        // message would have arrived by now.
        Assert.Empty(eve.Received<WorldObjectForcedFromVehicle>());
        // Four hits in total destroy the vehicle, although Eve's client never reports any damage.
        Hit(ball, 2);
        // The vehicle comes first and the passenger second.
        Assert.Equal([ball, eve.AvatarId], eve.Await<WorldObjectForcedFromVehicle>().Objects);
        Assert.Equal(true, ann.Await<WorldObjectRunTimeDataUpdated>(change => change.Object == ball).Data["isDead"]);
        Assert.NotEqual(Done, Attach(eve, ball));
        // The wreck can't be entered but remains for a while; only after this time is it removed
        // from the world.
        server.Clock.Pass(3100);
        ann.Await<WorldObjectUnregistered>(gone => gone.Object == ball);

        // A jetpack doesn't protect its wearer.
        Assert.Equal(Done, Attach(eve, jetPack));
        Hit(jetPack, 3);
        ann.Await<GameMsgPosted>(news => news.Type == QBGameMsgType.AvatarKilled);

        void Hit(int vehicle, int times)
        {
            for (int i = 0; i < times; i++)
            {
                ann.Send(new CallWorldObject(vehicle,
                    new ParameterTable { { 0, new InteractionData(InteractionPackageType.RailGunHit).ToByteArray() } }));
                ann.Settle();
                server.Clock.Pass(1600);
            }
            // The server may leave the driver's client time to answer before it acts on the last
            // hit. This wait lets that time run out before the caller checks the result.
            server.Clock.Pass(4000);
            ann.Settle();
            eve.Settle();
        }
    }

    [Fact]
    public void Vehicle_RunsPlayerOver_MustMoveAndHasRateLimit()
    {
        using var server = new TestServer(options => options.SampleWorld = WithVehicles);
        using var eve = Play(server, "Eve");
        using var ann = Play(server, "Ann");
        Assert.Equal(Done, Attach(eve, ball));
        // Eve leaves the seat but still reports the ball's pose, so it rolls as her vehicle
        // without her. She then stands 80 units away, so that only the ball is near Ann.
        eve.Ask(new DetachWorldObjectFromVehicle(eve.AvatarId));
        eve.Stand(place + new Vector3(80, 0, 0));
        // The vehicle isn't moving.
        Assert.Equal(0, Throw(ann.AvatarId, times: 10));
        for (int way = 1; way <= 5; way++)
            Roll(way);
        // Once, although it rolls on, and again after a while. But neither Eve herself nor her vehicle.
        Assert.Equal(1, Throw(ann.AvatarId, times: 5));
        // After this pause the limit allows another hit, but the ball has to roll again first,
        // because it must be moving.
        server.Clock.Pass(1500);
        Roll(6);
        Assert.Equal(1, Throw(ann.AvatarId, times: 5));
        eve.Stand(place);
        Assert.Equal(0, Throw(eve.AvatarId, times: 1) + Throw(ball, times: 1));

        void Roll(float way)
        {
            // One unit every 200 ms, which is 5 units per second.
            server.Clock.Pass(200);
            eve.ReportPose(place + new Vector3(way, 0, 0), of: ball);
            eve.Settle();
        }

        // Returns how many calls reached Ann, as the difference to those she had before, so that
        // earlier hits aren't counted again. Eve settles first so that the server has handled her
        // calls before Ann's messages are read.
        int Throw(int victim, int times)
        {
            int before = ann.Received<WorldObjectCalled>().Count();
            for (int i = 0; i < times; i++)
                eve.Send(new CallWorldObject(victim, new ParameterTable
                {
                    { 0, new InteractionData(InteractionPackageType.ImpulseGunHit, new Vector3(0, 3000, 0)).ToByteArray() },
                }));
            eve.Settle();
            ann.Settle();
            return ann.Received<WorldObjectCalled>().Count() - before;
        }
    }

    [Fact]
    public void Vehicle_Explodes_MakesOneCraterAndIsRemoved()
    {
        using var server = new TestServer(options => options.SampleWorld = WithVehicles);
        using var eve = Play(server, "Eve");
        using var ann = Play(server, "Ann");
        Assert.Equal(Done, Attach(eve, ball));
        // Craters at different positions.
        for (int x = 0; x < 5; x++)
            eve.Send(new ChangeTerrain(new ExplosionEvent(RuntimeEventType.Bazooka, place + new Vector3(x, -8, 0)).Data));
        // Eve would be safe in the wreck, and tries to continue in it.
        foreach (bool isDead in (bool[])[true, false])
            eve.Send(new UpdateWorldObjectRunTimeData(ball, new() { { "isDead", isDead } }));
        // Five explosions and two state changes are now handled; only the first of each kind may
        // have reached Ann.
        eve.Settle();
        ann.Settle();
        Assert.Single(ann.Received<TerrainChanged>());
        // Single also fails if there is a second update, so this proves that the attempt to set
        // isDead back to false was not passed on.
        Assert.Equal(true, ann.Received<WorldObjectRunTimeDataUpdated>().Single(change => change.Object == ball).Data["isDead"]);
        server.Clock.Pass(6100);
        // Eve's avatar is taken out of the wreck, so it isn't removed together with it.
        Assert.Equal(eve.AvatarId, ann.Await<WorldObjectDetachedFromVehicle>().Passenger);
        ann.Await<WorldObjectUnregistered>(gone => gone.Object == ball);
    }

    /// <summary>The jetpack touches the item, but its wearer holds it.</summary>
    [Fact]
    public void Weapon_PickedUpWithJetpack_IsHeldByWearer()
    {
        using var server = new TestServer(options => options.SampleWorld = WithVehicles);
        using var ann = Play(server, "Ann");
        Assert.Equal(Done, Attach(ann, jetPack));
        // The client names the jetpack as the object that touched the gun, not the avatar. The
        // server must find the wearer from it.
        ann.Send(new EnterTriggerBox([gun, jetPack]));
        ann.Send(new UpdateWorldObjectRunTimeData(ann.AvatarId,
            new() { { "currentItem", new DataDictionary { ["type"] = (int)AvatarItemType.SixShooter } } }));
        ann.Settle();
        // Ann is the only player in the room, hence index 0.
        Assert.True(server.Ask(QBGameMode.Play, room => room.Get<PickupModule>().Holds(room.Players[0], AvatarItemType.SixShooter)));
    }

    [Fact]
    public void VehicleWeapon_DriverLeaves_CannotBeUsed()
    {
        using var server = new TestServer(options => options.SampleWorld = WithVehicles);
        using var eve = Play(server, "Eve");
        Assert.Equal(Done, Attach(eve, ball));
        // The weapon is fixed to the ball and not given to Eve, so she has it only through her
        // seat.
        server.Ask(QBGameMode.Play, room => SimulatedClient.Arm(room.World, ball, AvatarItemType.RailGun));
        Assert.True(HasRailGun());
        eve.Ask(new DetachWorldObjectFromVehicle(eve.AvatarId));
        // The last shot may still be on its way.
        Assert.True(HasRailGun());
        server.Clock.Pass(8000);
        Assert.False(HasRailGun());

        // Asks for both the weapon and a shot that it can fire; it is false as soon as either is
        // missing.
        bool HasRailGun() => server.Ask(QBGameMode.Play, room => room.Get<PickupModule>().Has(room.Players[0], AvatarItemType.RailGun)
            && room.Get<PickupModule>().HasShot(room.Players[0], Weapon.Of(AvatarItemType.RailGun)!));
    }

    /// <summary>Classes that run slowly drive and fly like others. With a jetpack, they used to stay behind.</summary>
    [Theory]
    [InlineData(WorldObjectType.HamsterWheel, MovementSpeeds.Rolling, MovementSpeeds.Hovering)]
    [InlineData(WorldObjectType.HoverCraft, MovementSpeeds.Hovering, 150)]
    [InlineData(WorldObjectType.JetPack, MovementSpeeds.Jetting, 24)]
    [InlineData(WorldObjectType.JetPack, MovementSpeeds.Jetting, 24, 50)]
    public void Vehicle_FasterThanItsKind_StaysBehind(WorldObjectType kind, float honest, float tooFast, int speedOnFoot = 100)
    {
        int vehicle = 0;
        using var server = new TestServer(options => options.SampleWorld = () =>
        {
            // Builds its own island with a single vehicle, since the kind changes with each case.
            var world = SmallIsland.Create();
            vehicle = world.Create(kind, world.Root.Id, place).Id;
            return world;
        });
        using var eve = Play(server, "Eve");
        // The last case halves the speed on foot to 50, and the jetpack must still be allowed the
        // same speed.
        eve.Learn(AvatarAttributeSettingType.SuperSpeed, speedOnFoot);
        Assert.Equal(Done, Attach(eve, vehicle));
        // Distance that the client claims to have covered. It continues over both drives.
        float gone = 0;
        Drive(honest, 20);
        // At an honest speed the server follows every report, so its position equals the claimed
        // one exactly.
        Assert.Equal(gone, PlaceOf(vehicle));
        Drive(tooFast, 25);
        // The vehicle must have lost at least three seconds of travel. A hovercraft driven at 150
        // for 25 seconds claims another 3750 units and has to be at least 450 behind.
        Assert.InRange(PlaceOf(vehicle), 0, gone - 3 * tooFast);

        void Drive(float speed, int seconds)
        {
            // Five reports per second, each 200 ms and a fifth of the speed apart. At 24 units per
            // second, one step is 4.8 units.
            for (int step = 0; step < 5 * seconds; step++)
            {
                server.Clock.Pass(200);
                gone += speed / 5;
                eve.ReportPose(place + new Vector3(gone, 0, 0), of: vehicle);
                eve.Settle();
            }
        }

        float PlaceOf(int thing) => server.Ask(QBGameMode.Play, room => room.World.Find(thing)!.Position.X);
    }

    [Fact]
    public void Vehicle_FormerDriverWithImpossiblePositionLeavesGame_OthersPlayOn()
    {
        using var server = new TestServer(options => options.SampleWorld = WithVehicles);
        using var ann = Play(server, "Ann");
        var eve = Play(server, "Eve");
        Assert.Equal(Done, Spawn(eve));
        int vehicle = eve.Await<VehicleSpawnedWithDriver>().Objects.Vehicle!.Value;
        eve.ReportPose(place + new Vector3(5000, 0, 0), TransformPackageType.Stop, of: vehicle);
        eve.Ask(new DetachWorldObjectFromVehicle(eve.AvatarId));
        // Ann goes to where the server has the vehicle, which needn't be where Eve claimed it was.
        // Otherwise she might be too far away to take the seat.
        ann.Stand(server.Ask(QBGameMode.Play, room => room.World.Find(vehicle)!.Position));
        Assert.Equal(Done, Attach(ann, vehicle));
        // Eve leaves while Ann drives the vehicle that Eve spawned and misplaced.
        eve.Dispose();
        ann.Await<PlayerLeft>();
        // Completes only if the server still handles Ann's messages after Eve has gone.
        ann.Settle();
    }

    /// <summary>Between two positions that arrive, fast players can pass a checkpoint.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Checkpoint_DrivenOrFallenPast_PlayerRespawnsThere(bool drives)
    {
        var way = drives ? Vector3.UnitX : -Vector3.UnitY;
        // Reports come every 20 units, so the nearest ones are at 180 and 200. The checkpoint lies
        // halfway, 10 units from either, and no report hits it.
        var checkpoint = place + 190 * way;
        using var server = new TestServer(options => options.SampleWorld = () =>
        {
            var world = WithVehicles();
            world.Create(WorldObjectType.CheckPoint, world.Root.Id, checkpoint);
            return world;
        });
        using var ann = Play(server, "Ann");
        if (drives)
            Assert.Equal(Done, Attach(ann, ball));
        for (int step = 1; step <= 20; step++)
            Report(place + 20 * step * way, drives ? ball : ann.AvatarId);
        if (drives)
            ann.Ask(new DetachWorldObjectFromVehicle(ann.AvatarId));
        // Death and return take the player from the end of the way, 400 units out, back to the
        // checkpoint.
        ann.SetMode(SpawnRoleModeType.Dead);
        server.Clock.Pass(4000);
        ann.SetMode(SpawnRoleModeType.Playing);
        // The client says where it respawned. The server must accept this place, which it can do
        // only if it noticed the checkpoint being passed.
        Report(checkpoint, ann.AvatarId);
        Assert.Equal(checkpoint, server.Ask(QBGameMode.Play, room => room.World.Find(ann.AvatarId)!.Position));

        void Report(Vector3 there, int thing)
        {
            server.Clock.Pass(500);
            ann.ReportPose(there, TransformPackageType.Teleport, of: thing);
            ann.Settle();
        }
    }

    /// <summary>For a while, the others didn't see the player there, and the player couldn't take anything.</summary>
    [Fact]
    public void Wearer_FallsOffWorldAfterLanding_ContinuesWhereTheyStood()
    {
        using var server = new TestServer(options => options.SampleWorld = WithVehicles);
        using var ann = Play(server, "Ann");
        Assert.Equal(Done, Attach(ann, jetPack));
        var there = place;
        // Moves there by 100 steps of 2 units. The height goes up and down by 1 and ends where it
        // began, so the flight leads from X 0 to X 200 at height 20.
        Fly(100);
        var landing = there;
        // Reports the same position a second time, which is how the server sees that the wearer
        // has stood there.
        Report(landing, jetPack);
        // Flies on to X 400 without landing, so the place to return to is 200 units behind the
        // point where the fall begins.
        Fly(100);
        for (int fallen = 10; fallen < 300; fallen += 10)
            Report(there - new Vector3(0, fallen, 0), jetPack);
        ann.Ask(new DetachWorldObjectFromVehicle(ann.AvatarId));
        ann.SetMode(SpawnRoleModeType.Dead);
        server.Clock.Pass(4000);
        ann.SetMode(SpawnRoleModeType.Playing);
        // The client continues at the landing place; the server must take this position over
        // instead of holding the avatar elsewhere.
        Report(landing, ann.AvatarId);
        Assert.Equal(landing, server.Ask(QBGameMode.Play, room => room.World.Find(ann.AvatarId)!.Position));

        void Fly(int reports)
        {
            for (int i = 0; i < reports; i++)
                Report(there += new Vector3(2, i % 2 == 0 ? 1 : -1, 0), jetPack);
        }

        void Report(Vector3 where, int thing)
        {
            server.Clock.Pass(200);
            ann.ReportPose(where, of: thing);
            ann.Settle();
        }
    }

    [Fact]
    public void Seat_DriverTakesRole_BecomesFree()
    {
        int role = 0;
        using var server = new TestServer(options => options.SampleWorld = () =>
        {
            var world = WithVehicles();
            // Places the role at the same point as the vehicles, so that Ann can take it from her
            // seat.
            role = RoleBodies.CreateRole(world, place, Quaternion.Identity, QBTeam.None, body: 2, GamePassTier.Tier0).Id;
            return world;
        });
        using var ann = Play(server, "Ann");
        using var bob = Play(server, "Bob");
        Assert.Equal(Done, Attach(ann, ball));
        Assert.Equal(Done, ann.Ask(new CreateSpawnRole(role)).ReturnCode);
        // Index 1 is the passenger. Ann never asks to be detached; taking the role alone must free
        // the seat for Bob.
        Assert.Equal(ann.AvatarId, ann.Await<WorldObjectForcedFromVehicle>().Objects[1]);
        Assert.Equal(Done, Attach(bob, ball));
    }

    /// <summary>
    /// Uses the spawner of this test's world. Without a driver, the client's own avatar is seated;
    /// builders pass the avatar of the role they play.
    /// </summary>
    short Spawn(SimulatedClient client, int? driver = null) =>
        client.Ask(new SpawnVehicleWithDriver(Vector3.Zero, Quaternion.Identity, 0, SeatType.Driver,
            new(garage, driver ?? client.AvatarId))).ReturnCode;

    /// <summary>
    /// Asks for the driver's seat. The optional arguments exist for the refusals, and for builders,
    /// whose avatar must be named.
    /// </summary>
    static short Attach(SimulatedClient client, int vehicle, int? passenger = null, byte seat = 0) =>
        client.Ask(new AttachWorldObjectToSeat(Vector3.Zero, Quaternion.Identity, seat, SeatType.Driver,
            new(vehicle, passenger ?? client.AvatarId))).ReturnCode;

    /// <summary>
    /// Joins and sets the avatar to playing before it moves to the vehicles. The caller has to
    /// dispose the client.
    /// </summary>
    static SimulatedClient Play(TestServer server, string name)
    {
        var client = SimulatedClient.Join(server.Server, name);
        client.Send(new UpdateWorldObjectRunTimeData(client.AvatarId, new() { { "spawnRoleModeType", (int)SpawnRoleModeType.Playing } }));
        client.Stand(place);
        return client;
    }

    /// <summary>
    /// Builds the island and stores the new ids in the fields, so it must run before a test uses
    /// them.
    /// </summary>
    World WithVehicles()
    {
        var world = SmallIsland.Create();
        ball = world.Create(WorldObjectType.HamsterWheel, world.Root.Id, place).Id;
        jetPack = world.Create(WorldObjectType.JetPack, world.Root.Id, place).Id;
        gun = world.Create(WorldObjectType.PickupItemSpawner, world.Root.Id, place,
            data: new() { ["itemType"] = (int)AvatarItemType.SixShooter }).Id;
        // The standard item comes as a finished group, so its id and position are set after it is
        // built.
        var spawner = StandardItems.Of(QBWorldObjectDocumentationType.Hovercraft).Build(world);
        (garage, spawner.Position) = (spawner.Id, place);
        return world;
    }
}
