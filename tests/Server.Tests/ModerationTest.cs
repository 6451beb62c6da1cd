/*
 * Removes players from a test server as administrator, host or owner, and checks who is allowed
 * to, what the removed player is told, and when that player can return. The removed client
 * receives PlayerRemoved with a cause, a reason and a number of hours. A client that is expected
 * to be refused is created from a session package and waits for this message, while a call of Join
 * that returns shows that the player got in. Operations name a profile; guests have profile 0 and
 * are named by their actor number. An Ask or Settle after an operation that should do nothing
 * makes sure it has been handled.
 */
using Pavuro.Model;
using Pavuro.Network;

namespace Pavuro.Server.Tests;

public class ModerationTest
{
    [Fact]
    public void Player_Removed_ReceivesReasonAndCannotReturn()
    {
        using var server = new TestServer(options => options.Administrators.Add("Boss"));
        using var boss = SimulatedClient.Join(server.Server, "Boss");
        using var eve = SimulatedClient.Join(server.Server, "Eve");
        int profile = server.Server.Profiles.Find("Eve")!.Value.Id, own = server.Server.Profiles.Find("Boss")!.Value.Id;
        // These three must have no effect: Eve isn't an administrator, the boss can't remove
        // himself, and a ban needs a positive duration. The kick after them is therefore the first
        // removal that Eve hears of, with the line break taken out of its reason.
        eve.Send(new AdminOperation(AdminOperation.Kick, 0, own, "I'm the boss"));
        boss.Send(new AdminOperation(AdminOperation.Expel, 0, own, "Oops"));
        boss.Send(new AdminOperation(AdminOperation.Ban, -5, profile, "For no time"));
        boss.Send(new AdminOperation(AdminOperation.Kick, 0, profile, "Take\na break"));
        Assert.Equal(new PlayerRemoved(RemovalCause.Kicked, "Takea break", 0), eve.Await<PlayerRemoved>());
        // Clients that don't leave by themselves are disconnected.
        server.Clock.Pass(5000);
        eve.Until(() => eve.Statuses.Contains(StatusCode.Disconnect));
        Assert.Empty(boss.Received<PlayerRemoved>());

        // Eve is in two worlds and two modes. A ban applies to the whole server, so both clients
        // must be told.
        using (var again = SimulatedClient.Join(server.Server, "Eve"))
        using (var elsewhere = SimulatedClient.Join(server.Server, "Eve", QBGameMode.Edit, "workshop"))
        {
            boss.Send(new AdminOperation(AdminOperation.Ban, 48, profile, "Rude"));
            foreach (var client in (SimulatedClient[])[again, elsewhere])
                Assert.Equal(new PlayerRemoved(RemovalCause.Banned, "Rude", 48), client.Await<PlayerRemoved>());
        }
        // For 99,999 weeks. Such long bans had no effect.
        boss.Send(new AdminOperation(AdminOperation.Ban, 99_999 * 168, profile, "Very rude"));
        // The ban has to be handled before the restart. After it, the server can know about the
        // ban only from what it has stored.
        boss.Settle();
        server.Restart();
        using var banned = new SimulatedClient(server.Server.CreateSessionPackage(new() { Player = "Eve" }));
        // The ban is 99,999 * 168 = 16,799,832 hours long, but the message says 0 hours. It comes
        // before anything of the world, so the client has no objects and doesn't play.
        Assert.Equal(new PlayerRemoved(RemovalCause.Banned, "Very rude", 0), banned.Await<PlayerRemoved>());
        Assert.Empty(banned.World.WorldObjects);
        Assert.False(banned.IsPlaying);
    }

    [Fact]
    public void Player_BeingRemoved_CannotDoAnything()
    {
        // The log function below uses these two before the test can declare them with their
        // values. Both are set before Eve joins the world "mine", which triggers it.
        SimulatedClient? boss = null;
        int eves = 0;
        using var server = new TestServer(options =>
        {
            options.Administrators.Add("Boss");
            options.Log = line =>
            {
                // At this moment, Eve is in neither world.
                if (!line.Contains("joined mine"))
                    return;
                // The server waits for its log function, and Ask waits for an answer. So the ban
                // is complete before Eve's join can continue, which is the gap that this test is
                // about.
                boss!.Send(new AdminOperation(AdminOperation.Ban, 1, eves, "Rude"));
                boss.Ask(new UpdateGold());
            };
        });
        using (boss = SimulatedClient.Join(server.Server, "Boss"))
        using (var ann = SimulatedClient.Join(server.Server, "Ann", QBGameMode.Edit))
        using (var eve = SimulatedClient.Join(server.Server, "Eve", QBGameMode.Edit))
        {
            eves = server.Server.Profiles.Find("Eve")!.Value.Id;
            // Created while Eve may still build, so that it's the ban that stops her later and not
            // a missing package.
            string elsewhere = server.Server.CreateSessionPackage(new() { Player = "Eve", World = "mine", Mode = QBGameMode.Edit });
            ann.Send(new OwnerOperation(OwnerOperation.RevokeEditRights, eves));
            eve.Await<PlayerRemoved>();
            ann.Settle();
            // Counted after Ann has received everything about Eve's removal. Each event after that
            // would come from something Eve did, and the number must stay the same.
            int heard = ann.Events.Count;
            eve.Send(new PostChatMsg(QBGameMsgType.Chat, new(0, "I'll be back")));
            Assert.NotEqual(0, eve.Ask(new UnregisterWorldObject(eve.World.WorldObjects.Values
                .First(thing => thing.WorldObjectType == WorldObjectType.SpawnPointBlue).Id)).ReturnCode);
            ann.Settle();
            Assert.Equal(heard, ann.Events.Count);

            // This join triggers the log function, and so the ban. The server has to check again
            // after it, although Eve was welcome when she connected.
            using var again = new SimulatedClient(elsewhere);
            Assert.Equal(RemovalCause.Banned, again.Await<PlayerRemoved>().Cause);
            Assert.False(again.IsPlaying);
        }
    }

    /// <summary>Former administrators can't remove players anymore.</summary>
    [Fact]
    public void Guest_KickedByAdministrator_IsRemoved()
    {
        using var server = new TestServer(options => options.Administrators.Add("Boss"));
        using (var boss = SimulatedClient.Join(server.Server, "Boss"))
        using (var guest = SimulatedClient.Join(server.Server))
        using (var other = SimulatedClient.Join(server.Server))
        {
            // Profile 0 is that of every guest, so the actor number has to decide. The boss can't
            // kick himself this way either, and guests can't be banned: the guest's first removal
            // is the kick, not the ban.
            boss.Send(new AdminOperation(AdminOperation.Kick, 0, 0, "Nobody", boss.Actor));
            boss.Send(new AdminOperation(AdminOperation.Ban, 5, 0, "Guests come back", guest.Actor));
            boss.Send(new AdminOperation(AdminOperation.Kick, 0, 0, "Rude", guest.Actor));
            Assert.Equal(new PlayerRemoved(RemovalCause.Kicked, "Rude", 0), guest.Await<PlayerRemoved>());
            other.Ask(new UpdateGold());
            // The other guest has the same profile 0 and must not be removed along with the first.
            Assert.Empty(other.Received<PlayerRemoved>().Concat(boss.Received<PlayerRemoved>()));
        }
        // Administrators come from the options and not from the stored profile, so after the
        // restart, the boss is a player like the others.
        server.Options.Administrators.Clear();
        server.Restart();
        using var former = SimulatedClient.Join(server.Server, "Boss");
        using var eve = SimulatedClient.Join(server.Server, "Eve");
        former.Send(new AdminOperation(AdminOperation.Expel, 0, server.Server.Profiles.Find("Eve")!.Value.Id, "As ever"));
        former.Ask(new UpdateGold());
        // Eve's profile is checked instead of her messages, because a ban would be stored there.
        Assert.Null(server.Server.Profiles.Find("Eve")!.Value.BannedUntil);
    }

    [Fact]
    public void Player_Kicked_CanReturnAfterTenMinutes()
    {
        using var server = new TestServer(options => options.Administrators.Add("Boss"));
        using var boss = SimulatedClient.Join(server.Server, "Boss");
        // The guest has no name, so the session in this package is what the server can recognize
        // when the guest returns.
        string package = server.Server.CreateSessionPackage(new());
        using (var guest = new SimulatedClient(package))
        {
            guest.Until(() => guest.IsPlaying);
            boss.Send(new AdminOperation(AdminOperation.Kick, 0, 0, "Rude", guest.Actor));
            guest.Await<PlayerRemoved>();
        }
        // The clock adds up: the attempts are 0 and 9 minutes after the kick, and the one below is
        // at 10. The refused attempts must not make the kick last longer.
        foreach (int minutes in (int[])[0, 9])
        {
            server.Clock.Pass(minutes * 60_000);
            using var again = new SimulatedClient(package);
            Assert.Equal(new PlayerRemoved(RemovalCause.Kicked, "Rude", 0), again.Await<PlayerRemoved>());
            Assert.False(again.IsPlaying);
        }
        server.Clock.Pass(60_000);
        using var later = new SimulatedClient(package);
        later.Until(() => later.IsPlaying);
    }

    [Fact]
    public void Builder_RemovedByOwner_CanOnlyPlay()
    {
        using var server = new TestServer();
        using var ann = SimulatedClient.Join(server.Server, "Ann", QBGameMode.Edit);
        string link = server.Server.CreateSessionPackage(new() { Player = "Bob", Mode = QBGameMode.Edit });
        using var bob = new SimulatedClient(link);
        bob.Until(() => bob.IsPlaying);
        int owner = server.Server.Profiles.Find("Ann")!.Value.Id, builder = server.Server.Profiles.Find("Bob")!.Value.Id;
        // Bob may build here but isn't the owner, so he can't take away Ann's rights. His Ask
        // makes sure that this was handled before Ann does the same to him.
        bob.Send(new OwnerOperation(OwnerOperation.RevokeEditRights, owner));
        bob.Ask(new UpdateGold());
        ann.Send(new OwnerOperation(OwnerOperation.RevokeEditRights, builder));
        Assert.Equal(RemovalCause.NoBuilder, bob.Await<PlayerRemoved>().Cause);
        Assert.Empty(ann.Received<PlayerRemoved>());

        server.Restart();
        // Bob can still play.
        using var player = SimulatedClient.Join(server.Server, "Bob");
        // The link still asks to build, and the server remembers the removal after its restart.
        // That Bob plays at the same time doesn't give him back his rights.
        using var again = new SimulatedClient(link);
        Assert.Equal(RemovalCause.NoBuilder, again.Await<PlayerRemoved>().Cause);
    }

    [Fact]
    public void OwnWorld_BuilderInvitedAgain_CanBuild()
    {
        using var server = new TestServer();
        const string World = "castle";
        // Ann is the first to build in this world and becomes its owner. Bob comes second and is
        // an editor, so the order of these two lines matters.
        using var ann = SimulatedClient.Join(server.Server, "Ann", QBGameMode.Edit, World);
        using var bob = SimulatedClient.Join(server.Server, "Bob", QBGameMode.Edit, World);
        Assert.Equal((PlanetOwnershipType.Owner, PlanetOwnershipType.Editor), (ann.JoinAnswer!.Ownership, bob.JoinAnswer!.Ownership));
        ann.Send(new OwnerOperation(OwnerOperation.RevokeEditRights, server.Server.Profiles.Find("Bob")!.Value.Id));
        Assert.Equal(RemovalCause.NoBuilder, bob.Await<PlayerRemoved>().Cause);
        // Until the host invites Bob again.
        using var again = SimulatedClient.Join(server.Server, "Bob", QBGameMode.Edit, World);
        Assert.Equal(PlanetOwnershipType.Editor, again.JoinAnswer!.Ownership);
    }

    [Fact]
    public void Host_InvitesBannedPlayer_EndsTheBan()
    {
        // The host isn't in the list of administrators, but can remove players as they do.
        using var server = new TestServer(options => options.HostingPlayer = "Ann");
        using var ann = SimulatedClient.Join(server.Server, "Ann");
        string link = server.Server.CreateSessionPackage(new() { Player = "Eve" });
        using (var eve = new SimulatedClient(link))
        {
            eve.Until(() => eve.IsPlaying);
            // Eve's attempt must fail although she sends the same kind of operation. Ann's message
            // list is checked after Eve is gone, when both have been handled.
            eve.Send(new AdminOperation(AdminOperation.Kick, 0, server.Server.Profiles.Find("Ann")!.Value.Id, "My game"));
            ann.Send(new AdminOperation(AdminOperation.Expel, 0, server.Server.Profiles.Find("Eve")!.Value.Id, "Mine"));
            eve.Await<PlayerRemoved>();
            Assert.Empty(ann.Received<PlayerRemoved>());
        }
        // The old link doesn't end the ban. The host has to invite Eve again, which the Join below
        // does with a new package.
        using (var again = new SimulatedClient(link))
            Assert.Equal(RemovalCause.Banned, again.Await<PlayerRemoved>().Cause);
        using var later = SimulatedClient.Join(server.Server, "Eve");
    }

    [Fact]
    public void OwnerOfFolder_BannedByModerator_CanReturn()
    {
        using var server = new TestServer(options => options.Administrators.Add("Eve"));
        // The same request is used for both packages. OwnsFolder marks Ann as the person whose
        // folder the server runs in, so a ban by a moderator can't keep her out once she starts
        // again.
        var start = new SessionRequest { Player = "Ann", OwnsFolder = true };
        using var eve = SimulatedClient.Join(server.Server, "Eve");
        using (var ann = SimulatedClient.JoinWith(server.Server, server.Server.CreateSessionPackage(start)))
        {
            eve.Send(new AdminOperation(AdminOperation.Expel, 0, server.Server.Profiles.Find("Ann")!.Value.Id, "My game"));
            ann.Await<PlayerRemoved>();
        }
        // Nothing else is checked: the test passes if Ann gets in.
        using var again = SimulatedClient.JoinWith(server.Server, server.Server.CreateSessionPackage(start));
    }
}
