/*
 * Checks when the server counts a death, whom it credits, and when health, protection and items
 * start anew. Simulated clients hit each other through Shoot and Blast, which both end in Hit, or
 * report a death themselves, while the test moves the server's clock by hand. The outcome is read
 * from received messages: GameMsgPosted for deaths, GameStatUpdated for kills and
 * WorldObjectCalled for hits that were passed on. These lists grow during a test, so expected
 * counts are totals. Where timing matters, clients are settled before the clock moves or a count
 * is read, since messages still under way would fall into the wrong moment.
 */
using System.Numerics;
using Pavuro.Model;
using Pavuro.Network;

namespace Pavuro.Server.Tests;

public class DeathTest
{
    [Fact]
    public void Death_ReportedRepeatedly_CountsOncePerLife()
    {
        using var server = new TestServer();
        using var ann = SimulatedClient.Join(server.Server, "Ann");
        using var eve = SimulatedClient.Join(server.Server, "Eve");
        // Ann hasn't hit Eve, so she can't have killed her.
        Send();
        ann.Ask(new UpdateGold());
        Assert.Empty(ann.Received<GameMsgPosted>());
        // Each life sends three reports, two while dead and one after the return, so six reports
        // must give two deaths.
        for (int life = 0; life < 2; life++)
        {
            server.Clock.Pass(2100);
            // The hit is renewed for each life, because a report only makes Ann the killer if she
            // has hit Eve.
            ann.HasHit(eve.Actor);
            eve.SetMode(SpawnRoleModeType.Playing);
            eve.SetMode(SpawnRoleModeType.Dead);
            // A duplicated message, or a player who wants to give away points.
            Send();
            Send();
            // Respawning immediately doesn't help either.
            eve.SetMode(SpawnRoleModeType.Playing);
            Send();
            eve.Ask(new UpdateGold());
        }
        ann.Ask(new UpdateGold());
        Assert.Equal(2, ann.Received<GameMsgPosted>().Count());
        var notices = ann.Received<NotificationPosted>().Where(notice => notice.Type == NotificationType.Kill).ToArray();
        Assert.Equal(2, notices.Length);
        // Only the data that belongs to the notification.
        Assert.Equal(3, notices[0].Data.Count);
        // The predicate accepts everything, so this demands that Eve gets no copy of her own
        // report.
        Assert.DoesNotContain(eve.Received<GameMsgPosted>(), _ => true);

        void Send()
        {
            // Key 0 is the victim, 1 the killer and 2 the cause. The notification below uses 7, 6
            // and 8 for the same three.
            eve.Send(new PostGameMsg(QBGameMsgType.AvatarKilled,
                new() { { 0, eve.Actor }, { 1, ann.Actor }, { 2, (byte)PlayerKilledByType.Sword } }));
            eve.Send(new PostNotification(NotificationType.Kill,
                new() { { 7, eve.Actor }, { 6, ann.Actor }, { 8, (byte)PlayerKilledByType.Sword }, { 1, "<size=300>" } }));
        }
    }

    /// <summary>Players who give up return after a second. The second kill used to be lost.</summary>
    [Fact]
    public void Death_SoonAfterRespawn_CountsButNotEveryTime()
    {
        using var server = new TestServer();
        using var ann = SimulatedClient.Join(server.Server, "Ann");
        using var eve = SimulatedClient.Join(server.Server, "Eve");
        // Each entry is Eve's total after one more life. A life takes 1100 ms, so the 20 reports
        // fall within 20.9 seconds.
        int[] kills = [.. Enumerable.Range(0, 20).Select(_ =>
        {
            eve.HasHit(ann.Actor);
            ann.Send(new PostGameMsg(QBGameMsgType.AvatarKilled,
                ParameterTable.From(new AvatarKilled(ann.Actor, eve.Actor, PlayerKilledByType.Sword))));
            ann.SetMode(SpawnRoleModeType.Dead);
            server.Clock.Pass(1100);
            ann.SetMode(SpawnRoleModeType.Playing);
            // Ann settles first so that her report has been handled before Eve's messages are
            // counted.
            ann.Settle();
            eve.Settle();
            return eve.Received<GameMsgPosted>().Count();
        })];
        // Index 1 is the second death, 1100 ms after the first, and it must count.
        Assert.Equal(2, kills[1]);
        // In the long run a limit has to show: of 20 reported deaths, 7 to 9 are left out.
        Assert.InRange(kills[^1], 11, 13);
    }

    /// <summary>The victim's client doesn't know yet that the attacker has left.</summary>
    [Fact]
    public void Death_KillerHasLeft_CountsAsOwnDeath()
    {
        using var server = new TestServer();
        using var ann = SimulatedClient.Join(server.Server, "Ann");
        using var eve = SimulatedClient.Join(server.Server, "Eve");
        // The number has to outlive Bob's client, which is disposed at the end of the block and
        // thereby leaves.
        int killer;
        using (var bob = SimulatedClient.Join(server.Server, "Bob"))
        {
            bob.HasHit(eve.Actor);
            killer = bob.Actor;
        }
        // The reports must arrive after the server knows that Bob has gone, or he would still
        // count as a possible killer.
        ann.Await<PlayerLeft>();
        eve.Send(new PostGameMsg(QBGameMsgType.AvatarKilled,
            ParameterTable.From(new AvatarKilled(eve.Actor, killer, PlayerKilledByType.Sword))));
        // KillNotice takes the killer first, whereas AvatarKilled takes the victim first.
        eve.Send(new PostNotification(NotificationType.Kill,
            ParameterTable.From(new KillNotice(killer, eve.Actor, PlayerKilledByType.Sword))));
        // The server replaces the missing killer with the victim, in the message and in the
        // notification.
        Assert.Equal(eve.Actor, ann.Await<GameMsgPosted>().Message.Read<AvatarKilled>().Killer);
        Assert.Equal(eve.Actor, ann.Await<NotificationPosted>(notice => notice.Type == NotificationType.Kill).Data.Read<KillNotice>().Killer);
    }

    /// <summary>Each of these would protect the player for a while.</summary>
    [Theory]
    [InlineData("dies")]
    [InlineData("hides")]
    [InlineData("changes sides")]
    public void Weapon_PlayerDiesHidesOrChangesTeam_IsLost(string how)
    {
        using var server = new TestServer();
        using var ann = SimulatedClient.Join(server.Server, "Ann");
        using var eve = SimulatedClient.Join(server.Server, "Eve");
        // Eve is armed only once, so a weapon lost in the loop doesn't come back.
        server.Arm(eve, AvatarItemType.CenterGun);
        // One shot is fired each second. The act repeats every 4 seconds, ten times in all; when
        // changing sides, Eve joins Ann's team in second 0, returns in second 1 and stays there
        // for 2 and 3.
        for (int second = 0; second < 40; second++)
        {
            if (how == "dies" && second % 4 == 0)
                eve.Send(new PostGameMsg(QBGameMsgType.AvatarKilled,
                    ParameterTable.From(new AvatarKilled(eve.Actor, eve.Actor, PlayerKilledByType.FallOffWorld))));
            if (how == "hides" && second % 4 == 0)
                eve.SetMode(SpawnRoleModeType.Hidden);
            // Ann is alone in her team.
            if (how == "changes sides" && second % 4 < 2)
                eve.Send(new SetTeam(second % 4 == 0 ? ann.JoinAnswer!.Team : eve.JoinAnswer!.Team));
            eve.SetMode(SpawnRoleModeType.Playing);
            Shoot(eve, ann, InteractionPackageType.CenterGun);
            server.Clock.Pass(1000);
        }
        // Hits of shots that were fired before.
        ann.Settle();
        // At most 13 of the 40 shots may reach Ann. The lower bound of 1 makes sure that the test
        // doesn't pass just because no shot works.
        Assert.InRange(ann.Received<WorldObjectCalled>().Count(), 1, 13);
    }

    [Fact]
    public void SpawnProtection_PlayerAttacks_Ends()
    {
        using var server = new TestServer();
        using var ann = SimulatedClient.Join(server.Server, "Ann");
        using var eve = SimulatedClient.Join(server.Server, "Eve");
        server.Clock.Pass(7000);
        foreach (var player in (SimulatedClient[])[ann, eve])
        {
            // Going through Hidden starts a new life with new protection for both. Weapons are
            // handed out afterwards, since hiding takes them away.
            player.SetMode(SpawnRoleModeType.Hidden);
            player.SetMode(SpawnRoleModeType.Playing);
            server.Arm(player, AvatarItemType.RailGun);
        }
        // Eve's shot is what ends her protection. Without it, Ann's shots, which begin at once,
        // would fall into it.
        Shoot(eve, ann, InteractionPackageType.RailGunHit);
        for (int shot = 0; shot < 3; shot++)
        {
            Shoot(ann, eve, InteractionPackageType.RailGunHit);
            server.Clock.Pass(1500);
        }
        // Eve's client reports nothing, so the server needs time to declare her dead by itself.
        server.Clock.Pass(2500);
        Assert.Equal(eve.Actor, ann.Await<GameMsgPosted>().Message.Read<AvatarKilled>().Victim);
    }

    [Fact]
    public void Player_ClientDoesNotReportDamage_DiesAnyway()
    {
        using var server = new TestServer();
        using var ann = SimulatedClient.Join(server.Server, "Ann");
        using var bob = SimulatedClient.Join(server.Server, "Bob");
        using var eve = SimulatedClient.Join(server.Server, "Eve");
        // Both play against Ann.
        eve.Send(new SetTeam(bob.JoinAnswer!.Team));
        // Ann's hits are meant for the other team, so the change must have happened before the
        // first one.
        eve.Await<TeamSet>();
        server.Arm(ann, AvatarItemType.RailGun);
        ann.Stand(new(0, 30, 0));
        bob.Stand(new(5, 30, 0));
        eve.Stand(new(5, 30, 5));
        // New players take no damage.
        Shoot(bob);
        server.Clock.Pass(6500);
        // Bob reports another cause of death, and Eve doesn't report hers at all.
        Shoot(bob);
        // One hit is enough here, since Bob's own report confirms the death; the server swaps the
        // cause he gives for Ann's shot.
        bob.Send(new PostGameMsg(QBGameMsgType.AvatarKilled,
            ParameterTable.From(new AvatarKilled(bob.Actor, bob.Actor, PlayerKilledByType.FallOffWorld))));
        // Three hits without any report from Eve make the server act alone. They land 1.5, 3 and
        // 4.5 seconds after Bob's.
        for (int shot = 0; shot < 3; shot++)
        {
            server.Clock.Pass(1500);
            Shoot(eve);
        }
        server.Clock.Pass(4000);
        ann.Until(() => ann.Received<GameMsgPosted>().Count() == 2);
        Assert.Equal([new AvatarKilled(bob.Actor, ann.Actor, PlayerKilledByType.RailGun),
            new(eve.Actor, ann.Actor, PlayerKilledByType.RailGun)],
            ann.Received<GameMsgPosted>().Select(news => news.Message.Read<AvatarKilled>()));
        Assert.Equal(2, ann.Received<GameStatUpdated>().Count(change => change.Type == GameStatCounterType.Kill));
        // Eve is at a spawn point now.
        Assert.NotEqual(new(5, 30, 5), server.Ask(QBGameMode.Play, room => room.World.Find(eve.AvatarId)!.Position));

        // Hides the static method of the same name, so that Ann is the shooter in all calls of
        // this test.
        void Shoot(SimulatedClient victim) => DeathTest.Shoot(ann, victim, InteractionPackageType.RailGunHit);
    }

    /// <summary>The server killed players whose clients had protected or healed them before all hits arrived.</summary>
    [Theory]
    [InlineData(AvatarItemType.Mutant)]
    [InlineData(AvatarItemType.Health)]
    public void Player_TakesItemWhileBeingHit_Survives(AvatarItemType item)
    {
        // Filled in by the factory below when the server creates its world.
        int pickup = 0;
        using var server = new TestServer(options => options.SampleWorld = () =>
        {
            var world = SmallIsland.Create();
            pickup = world.Create(WorldObjectType.PickupItemSpawner, world.Root.Id, new(5, 30, 0),
                data: new() { ["itemType"] = (int)item }).Id;
            return world;
        });
        using var ann = SimulatedClient.Join(server.Server, "Ann");
        using var eve = SimulatedClient.Join(server.Server, "Eve");
        server.Arm(eve, AvatarItemType.Bazooka);
        ann.Stand(new(5, 30, 0));
        eve.Stand(new(0, 30, 0));
        server.Clock.Pass(6500);
        // The clock stands still between the three blasts and the pickup, so the server gets the
        // item while the damage of 225 is still fresh.
        for (int hit = 0; hit < 3; hit++)
            Blast(eve, ann.AvatarId);
        ann.Send(new EnterTriggerBox([pickup, ann.AvatarId]));
        ann.Settle();
        // Long enough for the server to declare a death on its own, if it still held the damage
        // against Ann.
        server.Clock.Pass(4500);
        eve.Settle();
        Assert.Equal((3, 0), (eve.Received<WorldObjectCalled>().Count(), eve.Received<GameMsgPosted>().Count()));
    }

    /// <summary>The kill used to count twice: when the server had waited long enough, and when the victim's client reported it.</summary>
    [Fact]
    public void Kill_VictimsClientReportsItLate_CountsOnce()
    {
        using var server = new TestServer();
        using var ann = SimulatedClient.Join(server.Server, "Ann");
        using var eve = SimulatedClient.Join(server.Server, "Eve");
        server.Arm(ann, AvatarItemType.RailGun);
        ann.Stand(new(0, 30, 0));
        // The second death is another one, and counts too.
        for (int deaths = 1; deaths <= 2; deaths++)
        {
            // After a death Eve is at a spawn point, so she's put back in front of Ann for the
            // second round.
            eve.Stand(new(5, 30, 0));
            server.Clock.Pass(6500);
            for (int shot = 0; shot < 3; shot++)
            {
                Shoot(ann, eve, InteractionPackageType.RailGunHit);
                server.Clock.Pass(1500);
            }
            server.Clock.Pass(2500);
            ann.Until(() => ann.Received<GameMsgPosted>().Count() == deaths);
            server.Clock.Pass(2500);
            // The late report comes 6.5 seconds after the last shot, when the server has already
            // counted the death, and mustn't add another kill.
            eve.Send(new PostGameMsg(QBGameMsgType.AvatarKilled,
                ParameterTable.From(new AvatarKilled(eve.Actor, ann.Actor, PlayerKilledByType.RailGun))));
            // Eve's client now catches up with its own death, which lets the next round of the
            // loop hit a new life.
            eve.SetMode(SpawnRoleModeType.Dead);
            eve.SetMode(SpawnRoleModeType.Playing);
            eve.Settle();
            ann.Settle();
            Assert.Equal(deaths, ann.Received<GameStatUpdated>().Count(change => change.Type == GameStatCounterType.Kill));
        }
    }

    /// <summary>The server killed players who had been hit a little in each run, or while their client protected them.</summary>
    [Fact]
    public void TimeAttackRun_Begins_RestoresHealthAndProtects()
    {
        int flag = 0;
        using var server = new TestServer(options => options.SampleWorld = () =>
        {
            var world = SmallIsland.Create();
            flag = world.Create(WorldObjectType.TimeAttackFlag, world.Root.Id, new(0, 30, 0)).Id;
            return world;
        });
        using var ann = SimulatedClient.Join(server.Server, "Ann");
        using var eve = SimulatedClient.Join(server.Server, "Eve");
        server.Arm(eve, AvatarItemType.Bazooka);
        eve.Stand(new(5, 30, 0));
        for (int run = 0; run < 5; run++)
        {
            // A teleport to the start position begins the run, and only the server's team module
            // knows where that is.
            ann.ReportPose(server.Ask(QBGameMode.Play, room =>
                room.Get<TeamModule>().StartOf(room.Players.First(player => player.Actor == ann.Actor)).Position),
                TransformPackageType.Teleport);
            ann.Settle();
            // The countdown has just ended.
            server.Clock.Pass(4500);
            // These three fall into the protection and would add up to 225 damage otherwise.
            for (int hit = 0; hit < 3; hit++)
                Blast(eve, ann.AvatarId);
            server.Clock.Pass(6000);
            ann.Stand(new(0, 30, 0));
            ann.Settle();
            // This one counts, but only once per run. Five runs would add up to 375 if health
            // weren't restored at each start.
            Blast(eve, ann.AvatarId);
            ann.Send(new ReportReachedTimeAttackFlag(5000, flag));
            ann.Settle();
        }
        server.Clock.Pass(4500);
        eve.Settle();
        // Five runs with four blasts each give 20 hits. Ann reports the same 5000 each time, and
        // Eve sees a single stat update.
        Assert.Equal((20, 1), (eve.Received<WorldObjectCalled>().Count(), eve.Received<GameStatUpdated>().Count()));
        Assert.Empty(eve.Received<GameMsgPosted>());
    }

    /// <summary>
    /// Clients begin each life with full health and empty hands, however often. The server kept the damage of some players, and killed them
    /// while they were playing on.
    /// </summary>
    [Theory]
    [InlineData("dies", 1)]
    [InlineData("gives up")]
    [InlineData("hides")]
    [InlineData("takes a class")]
    [InlineData("leaves a class")]
    [InlineData("changes teams")]
    [InlineData("plays the next round")]
    public void Life_EndsInAnyWay_NextOneStartsAnew(string how, int deaths = 0)
    {
        Vector3 here = new(0, 30, 0);
        int role = 0, crown = 0;
        using var server = new TestServer(options => options.SampleWorld = () =>
        {
            var world = SmallIsland.Create();
            role = RoleBodies.CreateRole(world, new(0, 10, 0), Quaternion.Identity, QBTeam.None, body: 2).Id;
            crown = GoalTest.Quest(world, here);
            return world;
        });
        using var ann = SimulatedClient.Join(server.Server, "Ann");
        using var eve = SimulatedClient.Join(server.Server, "Eve");
        // The server makes a few exceptions for players who return at once.
        for (int life = 0; life < 6; life++)
        {
            GiveUp(server, ann, away: 100);
            server.Clock.Pass(1000);
        }
        // The avatar under test is the role's body if Ann is to leave a class, otherwise her usual
        // one.
        int avatar = how == "leaves a class" ? ChangeClass(ann, role) : ann.AvatarId;
        server.Arm(eve, AvatarItemType.Bazooka);
        server.Ask(QBGameMode.Play, room => SimulatedClient.Arm(room.World, avatar, AvatarItemType.Sword));
        server.Clock.Pass(6500);
        Blast();
        ann.Send(new EnterTriggerBox([crown, avatar]));
        ann.Settle();
        // Checks the starting point, so that losing both later means something. Has reads the
        // first player in the room, who is Ann as she joined first.
        Assert.Equal((true, true), Has());

        switch (how)
        {
            case "dies":
                ann.Send(new PostGameMsg(QBGameMsgType.AvatarKilled,
                    ParameterTable.From(new AvatarKilled(ann.Actor, ann.Actor, PlayerKilledByType.FallOffWorld))));
                GiveUp(server, ann, away: 2600);
                break;
            case "gives up":
                GiveUp(server, ann, away: 1000);
                break;
            case "takes a class":
                avatar = ChangeClass(ann, role);
                break;
            case "leaves a class":
                avatar = ann.AvatarId;
                ann.Send(new SetActiveSpawnRole(avatar));
                ann.SetMode(SpawnRoleModeType.Hidden);
                ann.SetMode(SpawnRoleModeType.Playing);
                break;
            case "changes teams":
                ann.Send(new SetTeam(eve.JoinAnswer!.Team));
                // Ann ends up in the team where she began, so only the changes themselves can have
                // ended her life.
                ann.Send(new SetTeam(ann.JoinAnswer!.Team));
                break;
            default:
                ann.SetMode(SpawnRoleModeType.Hidden);
                ann.Settle();
                server.Clock.Pass(1000);
                // The next round starts while Ann is hidden; otherwise the two cases are the same.
                if (how != "hides")
                    server.StartRound();
                ann.SetMode(SpawnRoleModeType.Playing);
                break;
        }
        ann.Settle();
        Assert.Equal((false, false), Has());
        server.Clock.Pass(6500);
        Blast();
        server.Clock.Pass(1500);
        Blast();
        server.Clock.Pass(4500);
        eve.Settle();
        // One blast hit the old life and two the new one. Three in one life, 225 damage, would
        // kill, while two don't, so a death beyond the given number shows that old damage was
        // kept.
        Assert.Equal((3, deaths), (eve.Received<WorldObjectCalled>().Count(), eve.Received<GameMsgPosted>().Count()));

        void Blast()
        {
            // A new life can begin elsewhere, so both are placed again before each blast.
            ann.Stand(here, of: avatar);
            eve.Stand(here + new Vector3(0, 0, 5));
            ann.Settle();
            DeathTest.Blast(eve, avatar);
        }

        (bool Sword, bool Crown) Has() => server.Ask(QBGameMode.Play, room =>
            (room.Get<PickupModule>().Holds(room.Players[0], AvatarItemType.Sword), room.Get<DeliveryModule>().Carries(room.Players[0])));
    }

    /// <summary>
    /// Players who give up return with new health, but the server kept the damage of those who did so often, and killed them later. Players
    /// who are only away for a moment can't heal like this.
    /// </summary>
    [Theory, InlineData(1000, 0), InlineData(100, 1)]
    public void Player_GivesUpOften_IsHealedIfAwayLongEnough(int away, int deaths)
    {
        using var server = new TestServer();
        using var ann = SimulatedClient.Join(server.Server, "Ann");
        using var eve = SimulatedClient.Join(server.Server, "Eve");
        server.Arm(eve, AvatarItemType.Bazooka);
        ann.Stand(new(0, 30, 0));
        eve.Stand(new(5, 30, 0));
        for (int life = 0; life < 21; life++)
        {
            GiveUp(server, ann, away);
            // Fills each life up to one second, so both cases give up equally often and differ
            // only in the time away.
            server.Clock.Pass(1000 - away);
        }
        server.Clock.Pass(2000);
        // One blast per life. With 1000 ms away each starts from full health; with 100 ms the
        // damage stays and reaches 225 at the third, which kills.
        for (int life = 0; life < 3; life++)
        {
            GiveUp(server, ann, away);
            // The blast has to come after the protection, or the case with 100 ms couldn't end in
            // a death.
            server.Clock.Pass(4200);
            Blast(eve, ann.AvatarId);
        }
        server.Clock.Pass(4200);
        ann.Settle();
        eve.Settle();
        Assert.Equal((3, deaths), (eve.Received<WorldObjectCalled>().Count(), eve.Received<GameMsgPosted>().Count()));
    }

    /// <summary>
    /// Clients protect players each time they return. The server no longer did after a few times, and let those who shot at them win.
    /// </summary>
    [Fact]
    public void Player_GivesUpOften_IsProtectedEachTime()
    {
        using var server = new TestServer();
        using var ann = SimulatedClient.Join(server.Server, "Ann");
        using var eve = SimulatedClient.Join(server.Server, "Eve");
        server.Arm(eve, AvatarItemType.Bazooka);
        ann.Stand(new(0, 30, 0));
        eve.Stand(new(5, 30, 0));
        for (int life = 0; life < 10; life++)
            GiveUp(server, ann, away: 1000);
        // The rockets hit 0, 1.2 and 2.4 seconds after the last return, all within the protection.
        for (int rocket = 0; rocket < 3; rocket++)
        {
            Blast(eve, ann.AvatarId);
            server.Clock.Pass(1200);
        }
        server.Clock.Pass(4200);
        ann.Settle();
        eve.Settle();
        Assert.Equal((3, 0), (eve.Received<WorldObjectCalled>().Count(), eve.Received<GameMsgPosted>().Count()));
    }

    /// <summary>
    /// After several deaths, the server kept the damage of players who pressed the respawn key, and declared them dead in their next life.
    /// </summary>
    [Fact]
    public void Player_KilledOftenAndRestartsQuickly_HasNewHealth()
    {
        using var server = new TestServer();
        using var ann = SimulatedClient.Join(server.Server, "Ann");
        using var eve = SimulatedClient.Join(server.Server, "Eve");
        ann.Stand(new(0, 30, 0));
        eve.Stand(new(5, 30, 0));
        for (int deaths = 0; deaths < 12; deaths++)
        {
            server.Arm(eve, AvatarItemType.Bazooka);
            server.Clock.Pass(6500);
            Blast(eve, ann.AvatarId);
            server.Clock.Pass(4200);
            ann.Settle();
            eve.Settle();
            // For deaths = 2 this means 5 hits and 2 deaths: two hits per finished life, plus the
            // first of this one. Damage kept from the life before would make it the third and
            // kill.
            Assert.Equal((2 * deaths + 1, deaths), (eve.Received<WorldObjectCalled>().Count(), eve.Received<GameMsgPosted>().Count()));
            // Only the second hit is deadly.
            Blast(eve, ann.AvatarId);
            ann.Send(new PostGameMsg(QBGameMsgType.AvatarKilled,
                ParameterTable.From(new AvatarKilled(ann.Actor, eve.Actor, PlayerKilledByType.BazookaGun))));
            GiveUp(server, ann, away: 1100);
        }
    }

    /// <summary>The killer used to get nothing if the victim's client was busy for more than eight seconds.</summary>
    [Theory, InlineData(14_000, 1), InlineData(25_000, 0)]
    public void Kill_ReportedLongAfterHit_CountsIfClientCanHaveBeenBusy(int delay, int kills)
    {
        using var server = new TestServer();
        using var ann = SimulatedClient.Join(server.Server, "Ann");
        using var eve = SimulatedClient.Join(server.Server, "Eve");
        server.Arm(ann, AvatarItemType.RailGun);
        ann.Stand(new(0, 30, 0));
        eve.Stand(new(5, 30, 0));
        server.Clock.Pass(6500);
        // A single hit doesn't make the server declare a death, so only the report decides.
        Shoot(ann, eve, InteractionPackageType.RailGunHit);
        // After 14 seconds the report still gives Ann the kill, after 25 the hit is too old.
        server.Clock.Pass(delay);
        eve.Send(new PostGameMsg(QBGameMsgType.AvatarKilled,
            ParameterTable.From(new AvatarKilled(eve.Actor, ann.Actor, PlayerKilledByType.RailGun))));
        eve.Settle();
        ann.Settle();
        Assert.Equal(kills, ann.Received<GameStatUpdated>().Count(change => change.Type == GameStatCounterType.Kill));
    }

    /// <summary>Lets a player die and return.</summary>
    /// <param name="away">In ms.</param>
    static void GiveUp(TestServer server, SimulatedClient player, int away)
    {
        player.SetMode(SpawnRoleModeType.Dead);
        // Without settling, the clock could move before the server knows of the death, and the
        // time away would be shorter than asked for.
        player.Settle();
        server.Clock.Pass(away);
        player.SetMode(SpawnRoleModeType.Playing);
        player.Settle();
    }

    /// <summary>Returns the player's new avatar, which is alive.</summary>
    static int ChangeClass(SimulatedClient player, int role)
    {
        player.Send(new CreateSpawnRole(role));
        player.Settle();
        // A player can change class repeatedly, so the last answer names the current avatar.
        int avatar = player.Received<SpawnRoleActivated>().Last().Avatar;
        player.Send(new UpdateWorldObjectRunTimeData(avatar, new() { { LiveValue.SpawnRoleModeType, (int)SpawnRoleModeType.Playing } }));
        player.Settle();
        return avatar;
    }

    /// <summary>
    /// States no damage, unlike Blast, which gives 75.
    /// </summary>
    static void Shoot(SimulatedClient shooter, SimulatedClient victim, InteractionPackageType weapon) =>
        Hit(shooter, victim.AvatarId, new(weapon));

    /// <summary>Hits with a rocket.</summary>
    static void Blast(SimulatedClient shooter, int avatar) =>
        Hit(shooter, avatar, new(InteractionPackageType.ProximityDamageAndImpulse, damage: 75));

    static void Hit(SimulatedClient shooter, int avatar, InteractionData hit)
    {
        shooter.Send(new CallWorldObject(avatar, new ParameterTable { { 0, hit.ToByteArray() } }));
        // Makes sure the hit is handled at the current time of the clock, since tests often move
        // it right after.
        shooter.Settle();
    }
}
