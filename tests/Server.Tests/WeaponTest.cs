/*
 * Checks which pickups, weapon hits and terrain changes a server accepts from its players. Most
 * tests start a TestServer, often with a world built for the case, join simulated clients, let one
 * send claims, and count what another client receives. Sending doesn't wait for an effect, so an
 * Ask or Settle has to come between the sending and the counting, first for the sender and then
 * for the receiver. Fire rate, respawning and old positions depend on the server's clock, which
 * tests move forward with Clock.Pass. Two tests read the server's modules directly through
 * server.Ask, and the line of sight test needs no server at all.
 */
using System.Diagnostics;
using System.Numerics;
using Pavuro.Model;
using Pavuro.Network;

namespace Pavuro.Server.Tests;

public class WeaponTest
{
    /// <summary>
    /// Pickups, walls and players are placed relative to this point, so moving it shifts whole
    /// scenes. The terrain test is an exception, as its targets have fixed coordinates.
    /// </summary>
    static readonly Vector3 place = new(0, 20, 0);

    /// <summary>
    /// Id of the bazooka's spawner. WithWeapons sets it when the server builds its world, so it's
    /// only valid in tests that use that world, and after the server has done so. xUnit creates an
    /// instance for each test, so tests don't overwrite each other's id.
    /// </summary>
    int pickup;

    [Fact]
    public void Pickup_TakenByNearbyPlayer_Respawns()
    {
        using var server = new TestServer(options => options.SampleWorld = WithWeapons);
        using var ann = SimulatedClient.Join(server.Server, "Ann");
        using var bob = SimulatedClient.Join(server.Server, "Bob");
        // Too far away.
        ann.Stand(place * 3);
        // Ann stands at height 60 and the spawner at 20, so she is 40 away and the trigger must
        // not count.
        ann.Send(new EnterTriggerBox([pickup, ann.AvatarId]));
        Assert.Equal(PickupItemState.Listening, StateFor(ann, 1).State);
        ann.Stand(place + Vector3.One);
        ann.Send(new EnterTriggerBox([pickup, ann.AvatarId]));
        Hold(ann, AvatarItemType.Bazooka);
        Assert.Equal((PickupItemState.Pickup, ann.Actor), StateFor(ann, 2));
        // Bob's first change is already the pickup, so the Listening that Ann received before went
        // to her and not to him.
        Assert.Equal((PickupItemState.Pickup, ann.Actor), StateFor(bob, 1));
        using (var late = SimulatedClient.Join(server.Server))
            Assert.Equal(PickupItemState.Pickup, StateFor(late, 1).State);
        // Matches the respawnTime of 6 seconds in WithWeapons.
        server.Clock.Pass(6000);
        Assert.Equal(PickupItemState.Listening, StateFor(bob, 2).State);

        // Rejected: Bob is far away, there is no sword in this world, the shotgun requires a tier, and what Ann has put away is gone.
        Hold(bob, AvatarItemType.Bazooka);
        Hold(ann, AvatarItemType.Sword);
        // Switching to the empty hand puts the bazooka away, which is what makes the request for
        // it below fail.
        Hold(ann, AvatarItemType.Hand);
        Hold(ann, AvatarItemType.Shotgun);
        Hold(ann, AvatarItemType.LaserPointer);
        Hold(ann, AvatarItemType.CollectTheItemCollectable);
        // The bazooka has respawned by now. Ann leaves first, so that she can't get a new one from
        // its spawner.
        ann.Stand(place * 3);
        Hold(ann, AvatarItemType.Bazooka);
        bob.Ask(new UpdateGold());
        ann.Ask(new UpdateGold());
        using var eve = SimulatedClient.Join(server.Server);
        // Eve joined after all these requests, so her copy of the world shows what the server has
        // stored, not what Ann's and Bob's clients claimed.
        Assert.Equal([AvatarItemType.Hand, AvatarItemType.Hand], new[] { ann, bob }.Select(player =>
            (AvatarItemType)(int)((DataDictionary)eve.World.WorldObjects[player.AvatarId].RunTimeData["currentItem"]!)["type"]!));
        // The clients receive what their players really hold.
        Assert.Equal([AvatarItemType.Bazooka, AvatarItemType.Hand, AvatarItemType.Hand, AvatarItemType.Hand, AvatarItemType.Hand],
            ann.Received<WorldObjectRunTimeDataUpdated>().Where(change => change.Object == ann.AvatarId)
                .Select(change => HeldItem.ReadType((DataDictionary)change.Data[LiveValue.CurrentItem]!)!.Value));
    }

    /// <summary>
    /// The ammo booster doubles the hits from 24 to 48, and edit mode gives the same number as play
    /// mode.
    /// </summary>
    [Theory]
    [InlineData(QBGameMode.Play, false, 24)]
    [InlineData(QBGameMode.Play, true, 48)]
    [InlineData(QBGameMode.Edit, true, 48)]
    public void Weapon_Loaded_HitsAsOftenAsItsAmmoAllows(QBGameMode mode, bool isBoosted, int hits)
    {
        using var server = new TestServer(options => options.SampleWorld = () =>
        {
            var world = SmallIsland.Create();
            if (isBoosted)
                world.SetData(world.FindOrCreate(WorldObjectType.GameOptionsDataObject),
                    GameBoosterPrototypeSettingsManager.GetDefaultSettingsSubSet([GameBoosterSettingType.Ammo]));
            return world;
        });
        using var ann = SimulatedClient.Join(server.Server, "Ann", mode);
        var weapon = Weapon.Of(AvatarItemType.SixShooter)!;
        Assert.Equal(hits, server.Ask(mode, room =>
        {
            // HasShot uses up ammunition as well as checking it. With 100 attempts, more than
            // either expected number, the count is limited by the ammunition and not by the loop.
            room.Get<PickupModule>().Load(room.Players[0], weapon);
            return Enumerable.Range(0, 100).Count(_ => room.Get<PickupModule>().HasShot(room.Players[0], weapon));
        }));
    }

    [Fact]
    public void Hit_ImpossibleForWeapon_IsRejected()
    {
        using var server = new TestServer(options => options.SampleWorld = WithWeapons);
        using var ann = SimulatedClient.Join(server.Server, "Ann");
        using var eve = SimulatedClient.Join(server.Server, "Eve");
        Stand(eve, place);
        Stand(ann, place + new Vector3(0, 0, 20));
        // Eve holds no weapon yet, so even a hit at a fair distance in plain sight is dropped.
        Hit(new(InteractionPackageType.SixShooterHit));
        Assert.Empty(Heard());
        server.Arm(eve, AvatarItemType.SixShooter);

        // Only the data of a valid hit is passed on.
        byte[] hit = new InteractionData(InteractionPackageType.SixShooterHit, new Vector3(0, 0, 300)).ToByteArray();
        // The valid hit is followed by 100,000 surplus bytes and a second entry. The hit still
        // counts, but Ann must receive one entry with the original bytes alone.
        eve.Send(new CallWorldObject(ann.AvatarId, new ParameterTable { { 0, (byte[])[.. hit, .. new byte[100_000]] }, { 1, "more" } }));
        ann.Await<WorldObjectCalled>();
        var message = new MessageBody(ann.Events.Last(heard => heard.Code == QBEventCodes.WorldObjectRPCEvent).Parameters).ReadTable()
            .Get<ParameterTable>(83);
        // Arrays within a tuple would be compared by reference, so both are turned into hex text
        // first.
        Assert.Equal((1, Convert.ToHexString(hit)), (message.Count, Convert.ToHexString(message.Get<byte[]>(0))));

        // The hit accepted above had a vector of length 300. This one has 5000, which is too much
        // for the weapon she holds.
        Hit(new(InteractionPackageType.SixShooterHit, new Vector3(0, 5000, 0)));
        Hit(new(InteractionPackageType.RailGunHit));
        // Eve isn't enlarged, whatever her client reports.
        eve.Send(new UpdateWorldObjectRunTimeData(eve.AvatarId,
            new() { { "modifiers", new DataDictionary { { "_Enlarged", (byte)0 } } } }));
        Hold(eve, AvatarItemType.SlapGun);
        Hit(new(InteractionPackageType.SlapGunHit));
        // Armed again, so that the next hits are rejected for their kind and not because Eve's
        // hand might be empty.
        server.Arm(eve, AvatarItemType.SixShooter);
        Hit(new(InteractionPackageType.MutantHit));
        Hit(new(InteractionPackageType.SentryTowerFire));
        Hit(new(InteractionPackageType.ProximityDamageAndImpulse, 1000, PlayerKilledByType.BazookaGun));
        // These bytes contain a damage of their own.
        eve.Send(new CallWorldObject(ann.AvatarId,
            new ParameterTable { { 0, (byte[])[3, (byte)InteractionPackageType.SixShooterHit, 0x44, 0x7A, 0, 0] } }));
        // The single one is the valid hit with the surplus data. Everything sent since then was
        // dropped.
        Assert.Single(Heard());
        // A few hits at the same time are accepted, and further ones only as fast as the weapon fires.
        foreach (int heard in (int[])[3, 4])
        {
            for (int i = 0; i < 20; i++)
                Hit(new(InteractionPackageType.SixShooterHit));
            Assert.Equal(heard, Heard().Count());
            server.Clock.Pass(400);
        }

        // Too far away, below the ground, and behind a wall. Recent positions still count.
        foreach (var farther in new[] { place + new Vector3(0, 0, 90), new Vector3(0, -12, 0), place + new Vector3(-20, 0, 0) })
        {
            Stand(ann, farther);
            // Waits until Ann's earlier, visible positions no longer count. The pause also lets
            // the weapon fire again, so that only her new position can be the reason for a
            // rejection.
            server.Clock.Pass(2500);
            int before = Heard().Count();
            Hit(new(InteractionPackageType.SixShooterHit));
            Assert.Equal(before, Heard().Count());
        }

        // At the edge of the wall, she can be seen.
        Stand(ann, place + new Vector3(-20, 0, 17));
        int unseen = Heard().Count();
        Hit(new(InteractionPackageType.SixShooterHit));
        Assert.Equal(unseen + 1, Heard().Count());

        // A mouse gun has five shots.
        server.Arm(eve, AvatarItemType.MouseGun);
        for (int shot = 0; shot < 8; shot++)
        {
            // Long enough between shots that the fire rate isn't the limit. Of eight hits five
            // count, and with the one at the edge of the wall that makes unseen + 6.
            server.Clock.Pass(700);
            Hit(new(InteractionPackageType.MouseGunHit));
            eve.Settle();
        }
        Assert.Equal(unseen + 6, Heard().Count());

        // Only sends Eve's claim that she hit Ann. Whether it was accepted shows in Heard.
        void Hit(InteractionData data) => eve.Send(new CallWorldObject(ann.AvatarId, new ParameterTable { { 0, data.ToByteArray() } }));

        // Returns all hits that Ann has received since she joined, so callers compare totals.
        // Eve's request is answered after the server has handled her hits, and Ann's after these
        // have reached her, so the order of the two matters.
        IEnumerable<WorldObjectCalled> Heard()
        {
            eve.Ask(new UpdateGold());
            ann.Ask(new UpdateGold());
            return ann.Received<WorldObjectCalled>();
        }
    }

    /// <summary>
    /// Drivers and players with a sword look over low walls, and giants are taller than these. Hits that the shooter saw had no effect.
    /// </summary>
    [Fact]
    public void Hit_OverLowWall_CountsIfShooterSawIt()
    {
        // Assigned while the server builds its world, and read only after that.
        int ball = 0;
        using var server = new TestServer(options => options.SampleWorld = () =>
        {
            var world = SmallIsland.Create();
            ball = world.Create(WorldObjectType.HamsterWheel, world.Root.Id, place + Vector3.UnitY).Id;
            // 40 cubes wide and 4 high: cell 85 becomes x = 85 % 40 - 20 = -15 and y = 85 / 40 =
            // 2. With cubes of 0.5 m, the wall is 2 m high and stands between the players.
            var wall = world.CreatePrototype(Enumerable.Range(0, 160).Select(cell =>
                KeyValuePair.Create(new IntVector(cell % 40 - 20, cell / 40, 0), new CubeCell(4))), 0.5f);
            world.CreateModel(WorldObjectType.CubeModel, world.Root.Id, place + new Vector3(0, 0.25f, 8), wall);
            return world;
        });
        using var ann = SimulatedClient.Join(server.Server, "Ann");
        using var eve = SimulatedClient.Join(server.Server, "Eve");
        Stand(eve, place);
        Stand(ann, place + new Vector3(0, 0, 12));
        server.Arm(eve, AvatarItemType.CenterGun);
        Assert.False(Hits());
        server.Arm(eve, AvatarItemType.Sword);
        Assert.True(Hits(InteractionPackageType.SwordHit));
        // Back to the gun that was blocked before, so that the seat in the ball, and not the
        // sword, explains the next hit.
        server.Arm(eve, AvatarItemType.CenterGun);

        Assert.Equal(0, eve.Ask(new AttachWorldObjectToSeat(default, Quaternion.Identity, 0, SeatType.Driver, new(ball, eve.AvatarId)))
            .ReturnCode);
        Assert.True(Hits());
        Assert.Equal(0, eve.Ask(new DetachWorldObjectFromVehicle(eve.AvatarId)).ReturnCode);
        Assert.False(Hits());

        // Now the target is made taller instead of the shooter, directly on the server and not by
        // a client's claim.
        server.Ask(QBGameMode.Play, room =>
        {
            room.Get<EffectModule>().Begin(ann.Actor, AvatarModifierPackageType.Enlarged);
            return true;
        });
        Assert.True(Hits());

        bool Hits(InteractionPackageType hit = InteractionPackageType.CenterGun)
        {
            int before = ann.Received<WorldObjectCalled>().Count();
            // Without this pause, a hit could be rejected because it follows the last one too
            // quickly, and the result would say nothing about the wall.
            server.Clock.Pass(500);
            eve.Send(new CallWorldObject(ann.AvatarId, new ParameterTable { { 0, new InteractionData(hit).ToByteArray() } }));
            eve.Settle();
            ann.Settle();
            return ann.Received<WorldObjectCalled>().Count() > before;
        }
    }

    /// <summary>Players saw these hits while they or their targets ran past a gap, but a quarter of them had no effect.</summary>
    /// <param name="gap">In meters.</param>
    [Theory]
    [InlineData(1, false, true)]
    [InlineData(1, true, true)]
    [InlineData(0, false, false)]
    public void Hit_PlayerRunsPastGap_CountsIfShooterSawIt(int gap, bool isShooterRunning, bool counts)
    {
        using var server = new TestServer(options => options.SampleWorld = () =>
        {
            var world = SmallIsland.Create();
            // 80 cubes wide and 10 high. Leaving out columns 39 and 40, which are x = -1 and 0,
            // opens a gap of two cubes, or 1 m. The wall's offset of 0.25 centers it on x = 0.
            var wall = world.CreatePrototype(Enumerable.Range(0, 800).Where(cell => gap == 0 || cell % 80 is not (39 or 40)).Select(cell =>
                KeyValuePair.Create(new IntVector(cell % 80 - 40, cell / 80, 0), new CubeCell(4))), 0.5f);
            world.CreateModel(WorldObjectType.CubeModel, world.Root.Id, place + new Vector3(0.25f, 0.25f, 8), wall);
            return world;
        });
        using var ann = SimulatedClient.Join(server.Server, "Ann");
        using var eve = SimulatedClient.Join(server.Server, "Eve");
        var (runner, other) = isShooterRunning ? (eve, ann) : (ann, eve);
        Stand(other, place);
        server.Arm(eve, AvatarItemType.CenterGun);
        // Eight runs, each starting 0.4 m further on. A step is 1.6 m, so the reported positions
        // fall differently around the gap each time, and sometimes just beside it.
        for (float start = -9; start < -6; start += 0.4f)
        {
            Stand(runner, place + new Vector3(start, 0, 10));
            // Outlasts the trace of positions, so that the previous run can't make this hit count.
            server.Clock.Pass(HitModule.TraceLength + 500);
            for (int step = 1; step <= 10; step++)
            {
                server.Clock.Pass(100);
                other.Settle();
                server.Clock.Pass(100);
                // A step of 1.6 m every 200 ms is 8 m/s. A run from -9 ends at 7, far past the
                // gap, so the hit sent afterwards can only count because of earlier positions.
                runner.ReportPose(place + new Vector3(start + 1.6f * step, 0, 10));
                runner.Settle();
            }
            int before = ann.Received<WorldObjectCalled>().Count();
            eve.Send(new CallWorldObject(ann.AvatarId,
                new ParameterTable { { 0, new InteractionData(InteractionPackageType.CenterGun).ToByteArray() } }));
            eve.Settle();
            ann.Settle();
            Assert.Equal(counts, ann.Received<WorldObjectCalled>().Count() > before);
        }
    }

    /// <summary>After a lost packet, many hits arrive together. All but three were rejected.</summary>
    [Fact]
    public void Hits_ArriveTogether_CountAsFastAsWeaponFires()
    {
        using var server = new TestServer();
        using var ann = SimulatedClient.Join(server.Server, "Ann");
        using var eve = SimulatedClient.Join(server.Server, "Eve");
        Stand(eve, place);
        Stand(ann, place + new Vector3(0, 0, 20));
        server.Arm(eve, AvatarItemType.CenterGun);
        // Three hits count at once and the other five within a second, so none of the eight is
        // lost, and waiting longer adds nothing.
        Assert.Equal([3, 8, 8], Shoot(8));
        // Modified clients can't fire faster.
        Assert.Equal([3, 12, 13], Shoot(100));

        // The number of hits immediately, after a second, and later.
        int[] Shoot(int count)
        {
            int before = ann.Received<WorldObjectCalled>().Count();
            for (int i = 0; i < count; i++)
                eve.Send(new CallWorldObject(ann.AvatarId,
                    new ParameterTable { { 0, new InteractionData(InteractionPackageType.CenterGun).ToByteArray() } }));
            // The steps add up: the counts are taken at once, after 1 second, and after 2 more.
            // The clock moves in steps of 100 ms with a Settle after each, so that the server can
            // handle waiting hits in between.
            return [.. new[] { 0, 10, 20 }.Select(steps =>
            {
                for (; steps > 0; steps--)
                {
                    server.Clock.Pass(100);
                    eve.Settle();
                }
                eve.Settle();
                ann.Settle();
                return ann.Received<WorldObjectCalled>().Count() - before;
            })];
        }
    }

    [Fact]
    public void Player_TakesItemTwiceOrHitsThemselves_HasNoEffect()
    {
        using var server = new TestServer(options => options.SampleWorld = WithWeapons);
        using var eve = SimulatedClient.Join(server.Server, "Eve");
        Stand(eve, place);
        // Five triggers without any time for a respawn must load the weapon only once.
        for (int i = 0; i < 5; i++)
            eve.Send(new EnterTriggerBox([pickup, eve.AvatarId]));
        Hold(eve, AvatarItemType.Bazooka);
        eve.Settle();
        var bazooka = Weapon.Of(AvatarItemType.Bazooka)!;
        // If the repeated triggers had added ammunition, more than one full load of the 1000
        // attempts would succeed.
        Assert.Equal(bazooka.Magazine * bazooka.MaxHits, server.Ask(QBGameMode.Play, room =>
            Enumerable.Range(0, 1000).Count(_ => room.Get<PickupModule>().HasShot(room.Players[0], bazooka))));

        server.Arm(eve, AvatarItemType.HealRay);
        // Eve names her own avatar as the target.
        eve.Send(new CallWorldObject(eve.AvatarId,
            new ParameterTable { { 0, new InteractionData(InteractionPackageType.HealRayHit).ToByteArray() } }));
        eve.Settle();
        Assert.Empty(eve.Received<WorldObjectCalled>());
    }

    [Fact]
    public void Hit_ObjectWithoutHealth_DoesNotAffectItsOwner()
    {
        int hull = 0;
        using var server = new TestServer(options => options.SampleWorld = () =>
        {
            var world = SmallIsland.Create();
            // A single cube, which serves as the model for every part of the craft.
            var model = world.CreatePrototype(new Dictionary<IntVector, CubeCell> { { default, new(4) } }, 0.5f);
            var craft = world.CreateWithParts(ObjectKinds.Of(WorldObjectType.HoverCraft), world.Root.Id, place, _ => model);
            hull = world.PartOf(craft, "HoverCraftHull").Id;
            return world;
        });
        using var eve = SimulatedClient.Join(server.Server, "Eve");
        Stand(eve, place);
        // The hit is aimed at the hull, but a driver takes a seat in the whole craft, whose id is
        // the hull's group.
        int craft = eve.World.WorldObjects[hull].GroupId;
        Assert.Equal(0, eve.Ask(new AttachWorldObjectToSeat(default, Quaternion.Identity, 0, SeatType.Driver, new(craft, eve.AvatarId)))
            .ReturnCode);
        eve.Send(new CallWorldObject(hull,
            new ParameterTable { { 0, new InteractionData(InteractionPackageType.GrowthGunHit).ToByteArray() } }));
        eve.Settle();
        // The driver is neither enlarged nor pushed.
        Assert.Equal((false, false), server.Ask(QBGameMode.Play, room =>
            (room.Get<EffectModule>().Has(room.Players[0], AvatarModifierPackageType.Enlarged),
                room.Get<HitModule>().IsToBlame(room.Players[0], room.Players[0]))));
    }

    [Fact]
    public void Terrain_Damaged_RequiresSuitableItem()
    {
        using var server = new TestServer();
        using var ann = SimulatedClient.Join(server.Server, "Ann");
        using var eve = SimulatedClient.Join(server.Server, "Eve");
        Stand(eve, place);
        // Eve stands at height 20, so the first point is 8 m below her and the second more than 60
        // m away.
        var (near, far) = (new Vector3(0, 12, 0), new Vector3(0, 4, 60));
        // The numbers expected below are positions in this array, so a deed inserted in the middle
        // shifts them.
        RuntimeEvent[] deeds =
        [
            new ExplosionEvent(RuntimeEventType.Bazooka, far), new ExplosionEvent(RuntimeEventType.SwordTerrainDestroy, near),
            new ExplosionEvent(RuntimeEventType.SwordTerrainDestroy, far),
            new SingleCubeFineGrainedEvent(new(0, 90, 0), 4), new SingleCubeFineGrainedEvent(new(0, 90, 99)),
            new ExplosionEvent(RuntimeEventType.AvatarImpact50, near),
            new ExplosionEvent(RuntimeEventType.AvatarImpact50, far),
        ];
        // With an empty hand, only the impact close to Eve counts. The same impact far away,
        // number 6, is rejected with every item tried here.
        Assert.Equal([5], Done());
        server.Arm(eve, AvatarItemType.Bazooka);
        Assert.Equal([0, 4, 5], Done());
        server.Arm(eve, AvatarItemType.Sword);
        // The sword destroys terrain nearby (1), but not far away (2).
        Assert.Equal([1, 4, 5], Done());
        server.Arm(eve, AvatarItemType.CubeGun);
        Assert.Equal([3, 4, 5], Done());

        // Sends all deeds and returns the positions of those that reached Ann, found by comparing
        // their bytes. A change that matches no deed would appear as -1.
        IEnumerable<int> Done()
        {
            int before = ann.Received<TerrainChanged>().Count();
            foreach (var deed in deeds)
                eve.Send(new ChangeTerrain(deed.Data));
            eve.Ask(new UpdateGold());
            ann.Ask(new UpdateGold());
            return ann.Received<TerrainChanged>().Skip(before)
                .Select(change => Array.FindIndex(deeds, deed => deed.Data.AsSpan().SequenceEqual(change.Change))).ToArray();
        }
    }

    [Fact]
    public void LineOfSight_ManyCubesInTheWay_StaysFast()
    {
        var world = new World();
        // Each thin row has just two cubes of 0.05 m, 110 m apart. All 256 rows span the line of
        // sight without touching it, as they are 1 m higher.
        var (thin, solid) = (Row(0.05f, 0, 2200), Row(16, 0));
        for (int i = 0; i < 256; i++)
            world.CreateModel(WorldObjectType.CubeModel, world.Root.Id, new(0, 1, 0), thin);
        world.CreateModel(WorldObjectType.CubeModel, world.Root.Id, new(80, 0, 0), solid);
        var sight = new LineOfSight(world, () => 0, isBuilt: false);
        Vector3[] shooter = [new(-1, 0, 0)], behind = [new(95, 0, 0)];
        // Called once before timing, so that compilation and other work of the first call isn't
        // measured.
        sight.IsFree(shooter, behind, 100);
        long start = Stopwatch.GetTimestamp();
        for (int i = 0; i < 10; i++)
            sight.IsFree(shooter, behind, 100);
        Assert.InRange(Stopwatch.GetElapsedTime(start).TotalSeconds, 0, 10);

        // Walls also block diagonal lines.
        world = new World();
        // This cube reaches from x = 32 to 48. Lines between 20 and 60 cross it in both
        // directions, while 20 to 30 ends before it and 50 to 60 starts behind it.
        world.CreateModel(WorldObjectType.CubeModel, world.Root.Id, new(40, 0, 0), Row(16, 0));
        sight = new LineOfSight(world, () => 0, isBuilt: false);
        foreach (var (from, to, isFree) in new[] { (20, 60, false), (60, 20, false), (20, 30, true), (50, 60, true) })
            for (int angle = -30; angle <= 30; angle += 7)
                Assert.Equal(isFree, sight.IsFree([new(from, 0, 0.1f * angle)], [new(to, 0, -0.1f * angle)], 100));

        // Uses whichever world the variable holds at the time of the call, so a new world has to
        // be assigned before its rows are created.
        Prototype Row(float scale, params int[] cells) =>
            world.CreatePrototype(cells.ToDictionary(x => new IntVector(x, 0, 0), _ => new CubeCell(4)), scale);
    }

    /// <summary>
    /// Waits for an answer after moving, because messages of different clients have no fixed order:
    /// another player's hit might otherwise be judged by the old position.
    /// </summary>
    static void Stand(SimulatedClient player, Vector3 there)
    {
        player.Stand(there);
        player.Ask(new UpdateGold());
    }

    /// <summary>
    /// Only claims to hold the item, as a client would, and the server may refuse. It doesn't wait
    /// for the outcome. Tests that need a weapon for certain use server.Arm.
    /// </summary>
    static void Hold(SimulatedClient player, AvatarItemType item) =>
        player.Send(new UpdateWorldObjectRunTimeData(player.AvatarId,
            new() { { "currentItem", new DataDictionary { ["type"] = (int)item } } }));

    /// <summary>
    /// Waits for the given number of changes since the player joined, counted from 1, and returns
    /// the last of them. It can show that a change arrived, but not that no others followed.
    /// </summary>
    static (PickupItemState State, int Actor) StateFor(SimulatedClient player, int count)
    {
        player.Until(() => player.Received<PickupItemStateChanged>().Count() >= count);
        var change = player.Received<PickupItemStateChanged>().ElementAt(count - 1);
        return (change.State, change.Actor);
    }

    /// <summary>
    /// Passed to the server as a method, so that pickup is set when the world is built. All three
    /// spawners share one spot, and only the bazooka's id is kept.
    /// </summary>
    World WithWeapons()
    {
        var world = SmallIsland.Create();
        pickup = world.Create(WorldObjectType.PickupItemSpawner, world.Root.Id, place,
            data: new() { ["itemType"] = (int)AvatarItemType.Bazooka, ["respawnTime"] = 6 }).Id;
        world.Create(WorldObjectType.PickupItemSpawner, world.Root.Id, place,
            data: new() { ["itemType"] = (int)AvatarItemType.SixShooter });
        // The rank keeps the shotgun from Ann although she stands beside it.
        world.Create(WorldObjectType.PickupItemSpawner, world.Root.Id, place,
            data: new() { ["itemType"] = (int)AvatarItemType.Shotgun, ["RequiredRank"] = 2 });
        // 17 by 17 cubes of 0.5 m: a wall 8.5 m wide and high and one cube thick, 10 m from the
        // pickups.
        var wall = new Dictionary<IntVector, CubeCell>();
        for (int y = -8; y <= 8; y++)
            for (int z = -8; z <= 8; z++)
                wall[new(0, y, z)] = new(4);
        world.CreateModel(WorldObjectType.CubeModel, world.Root.Id, place + new Vector3(-10, 0, 0), world.CreatePrototype(wall, 0.5f));
        return world;
    }
}
