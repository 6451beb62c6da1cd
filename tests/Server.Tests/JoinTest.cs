/*
 * Follows players into a world on a test server: from the session package through the token and
 * the join answer to the setup, the avatar and the messages to others. Tests that need a playing
 * client call SimulatedClient.Join. Those that look at a step in between, or expect a refusal,
 * create the client from a package and wait for JoinCode, which is null until the server has
 * answered, or for IsPlaying. One package can serve several clients in turn, and several tests
 * depend on that.
 */
using System.Net;
using System.Net.Sockets;
using System.Numerics;
using Pavuro.Model;
using Pavuro.Network;

namespace Pavuro.Server.Tests;

public class JoinTest
{
    [Fact]
    public void Players_InSameWorld_SeeEachOther()
    {
        using var server = new TestServer();
        using var first = SimulatedClient.Join(server.Server, "Bob");
        using var second = SimulatedClient.Join(server.Server, "Ann");

        // The second player has the first one in the list and in the world.
        Assert.Equal([first.Actor], second.Setup!.Players!.Keys);
        Assert.Equal(first.Actor, second.World.WorldObjects[first.AvatarId].OwnerActorNr);

        // The first player is notified of the new one, then of the classes, the avatar, and that the new one is ready.
        first.Await<ActorReady>(ready => ready.Actor == second.Actor);
        // The first player's own arrival fills the beginning of the list, so it is skipped up to
        // the Join event. The wait for ActorReady above makes sure that all four events are there.
        var news = first.Events.Select(heard => heard.Code).SkipWhile(code => code != QBEventCodes.Join);
        Assert.Equal(
            [QBEventCodes.Join, QBEventCodes.ReplicateSpawnRoleData, QBEventCodes.PendingByteDataBatch, QBEventCodes.SetActorReady],
            news.Take(4));
        // Other players don't see her gold, and her arrival is announced once.
        Assert.Equal(("Ann", 0),
            first.Received<PlayerJoined>().Select(joined => (joined.UserProfile.UserName, joined.UserProfile.Gold)).Single());
        Assert.Equal(500, second.JoinAnswer!.UserProfile.Gold);
        Assert.Equal(0, second.Setup!.Players![first.Actor].UserProfile.Gold);
        // A client may not announce arrivals itself. The server has to drop these three, so that
        // the single notification found below is its own.
        for (int i = 0; i < 3; i++)
            second.Send(new PostNotification(NotificationType.PlayerJoined, []));
        // The second client settles before the first. Otherwise, its posts could still be on their
        // way when the first one's messages are counted.
        second.Settle();
        first.Settle();
        Assert.Single(first.Received<NotificationPosted>(), notice => notice.Type == NotificationType.PlayerJoined);
        var avatar = first.World.WorldObjects[second.AvatarId];
        Assert.Equal((WorldObjectType.PlayModeAvatar, second.Actor), (avatar.WorldObjectType, avatar.OwnerActorNr));
        // The avatar itself and nine objects below it, at whatever depth. With fewer, the first
        // player would see an incomplete avatar.
        Assert.Equal(10, first.World.WorldObjects.Values.Count(part => part == avatar || IsPartOf(part, avatar.Id, first)));

        second.ReportPose(new Vector3(1, 2, 3));
        var pose = first.Await<WorldObjectUpdated>();
        Assert.Equal((second.AvatarId, new Vector3(1, 2, 3)), (pose.Object, pose.Position));

        second.Peer.Disconnect();
        first.Await<WorldObjectUnregistered>(gone => gone.Object == second.AvatarId);
        first.Await<PlayerLeft>(gone => gone.Actor == second.Actor);
        // A newcomer learns from the setup who is there already, so nobody is announced to her as
        // arriving.
        Assert.Empty(second.Received<PlayerJoined>());
    }

    [Fact]
    public void Movement_ClockHasWrappedAround_IsSentToOthers()
    {
        // An int that counts beyond int.MaxValue continues at int.MinValue, so this clock is 1000
        // steps past that point and negative. Code that compares such times directly, for example
        // with an initial 0, would take each new pose for an old one and drop it.
        using var server = new TestServer(options => options.ClockStart = int.MinValue + 1000);
        using var first = SimulatedClient.Join(server.Server);
        using var second = SimulatedClient.Join(server.Server);
        second.ReportPose(Vector3.One);
        first.Await<WorldObjectUpdated>(pose => pose.Object == second.AvatarId);
    }

    [Fact]
    public void Session_UsedTwice_DisconnectsFirstClient()
    {
        using var server = new TestServer();
        // Both clients use this package, so the server has to recognize them as the same session.
        string package = server.Server.CreateSessionPackage(new());
        using var first = new SimulatedClient(package);
        first.Until(() => first.IsPlaying);
        using var again = new SimulatedClient(package);
        again.Until(() => again.IsPlaying);
        first.Until(() => first.Statuses.Contains(StatusCode.DisconnectByServerJoinedElsewhere));
        // The first client may notice its removal before the room does, so the room itself is
        // asked until one player is left. The newer client must be the one that stays, without
        // having been disconnected in between.
        again.Until(() => server.Ask(QBGameMode.Play, room => room.Players.Count) == 1);
        Assert.Equal([StatusCode.Connect], again.Statuses);
    }

    [Fact]
    public void Server_Restarted_KeepsItsPorts()
    {
        using var server = new TestServer();
        // The package is created before the restart and used again after it, which works only if
        // the server is found at the same address and still accepts the session.
        string package = server.Server.CreateSessionPackage(new() { Player = "Ann" });
        using (var before = new SimulatedClient(package))
            before.Until(() => before.IsPlaying);
        server.Restart();
        using (var after = new SimulatedClient(package))
            after.Until(() => after.IsPlaying);

        // Unless another program uses the port.
        string taken = server.Server.WebAddress;
        // The port has to be free before the listener can take it, and it must be taken before the
        // server starts again. The server then has to choose another port instead of failing.
        server.Server.Dispose();
        using var other = new TcpListener(IPAddress.Loopback, new Uri(taken).Port);
        other.Start();
        server.Restart();
        Assert.NotEqual(taken, server.Server.WebAddress);
    }

    [Fact]
    public void Modes_SameWorld_HaveSeparateRoomsAndSetups()
    {
        using var server = new TestServer();
        using var builder = SimulatedClient.Join(server.Server, "Ann", QBGameMode.Edit);
        using var painter = SimulatedClient.Join(server.Server, "Ann", QBGameMode.CharacterEditor);
        using var player = SimulatedClient.Join(server.Server, "Bob");
        Assert.Single(builder.Received<BuildModeSetup>());
        Assert.Single(painter.Received<AvatarEditSetup>());
        Assert.Single(player.Received<PlayModeSetup>());
        Assert.Equal(WorldObjectType.BuildModeAvatar, builder.World.WorldObjects[builder.AvatarId].WorldObjectType);
        Assert.Equal(PlanetOwnershipType.Owner, builder.JoinAnswer!.Ownership);
        Assert.Equal(PlanetOwnershipType.Editor, player.JoinAnswer!.Ownership);
        // Ann is connected twice, but in the rooms of other modes, so Bob's list of players is
        // empty.
        Assert.Empty(player.Setup!.Players!);

        // The playing avatar starts where the builder was flying. A rejected request receives the current avatar.
        int play = builder.Setup!.RoleDefaults.spawnRolesDefaultTypeWoIDMap[DefaultSpawnRoleType.DefaultPlayModeSpawnRole];
        builder.Send(new SetActiveSpawnRole(play));
        Assert.Equal(play, builder.Await<SpawnRoleActivated>().Avatar);
        player.Send(new SetActiveSpawnRole(1));
        Assert.Equal(player.AvatarId, player.Await<SpawnRoleActivated>().Avatar);
    }

    [Fact]
    public void Playtest_WhileAnotherBuilderLoads_Begins()
    {
        using var server = new TestServer();
        using var ann = SimulatedClient.Join(server.Server, "Ann", QBGameMode.Edit);
        string package = server.Server.CreateSessionPackage(new() { Player = "Bob", Mode = QBGameMode.Edit });
        // Bob stays at loading: the server has accepted him, as JoinCode 0 shows, but he isn't
        // ready. Ann's playtest must not wait for him.
        using var bob = new SimulatedClient(package) { IsLoading = true };
        bob.Until(() => bob.JoinCode == 0);
        int play = ann.Setup!.RoleDefaults.spawnRolesDefaultTypeWoIDMap[DefaultSpawnRoleType.DefaultPlayModeSpawnRole];
        ann.Send(new SetActiveSpawnRole(play));
        Assert.Equal(play, ann.Await<SpawnRoleActivated>().Avatar);
    }

    [Fact]
    public void Join_InvalidToken_IsRejected()
    {
        // With no lifetime at all, a token has expired before the client can use it.
        using var server = new TestServer(options => options.TokenLifetime = TimeSpan.Zero);
        string package = server.Server.CreateSessionPackage(new() { Player = "Ann" });

        using (var late = new SimulatedClient(package))
        {
            late.Until(() => late.JoinCode != null);
            Assert.Equal(-12, late.JoinCode);
        }
        // The same package works as soon as tokens last longer, so the expired token didn't use it
        // up.
        server.Options.TokenLifetime = TimeSpan.FromMinutes(10);
        using (var renewed = new SimulatedClient(package))
            renewed.Until(() => renewed.IsPlaying);
        // As after a pause of the server, which then answers both requests for a token.
        using (var replaced = new SimulatedClient(package))
        using (new SimulatedClient(package))
        {
            // The inner client exists only to request a second token for the same package. That
            // replaces the first one, which is then refused with the same code as an expired
            // token.
            replaced.Until(() => replaced.JoinCode != null);
            Assert.Equal(-12, replaced.JoinCode);
        }
        // A request without a player name makes a guest, and guests can't build.
        using (var guest = new SimulatedClient(server.Server.CreateSessionPackage(new() { Mode = QBGameMode.Edit })))
        {
            guest.Until(() => guest.JoinCode != null);
            Assert.Equal(-2, guest.JoinCode);
        }
    }

    // If the server waits too long before it sends lost packets again, players see the others stop, and read so slowly that it disconnects
    // them while memory is scarce. If it doesn't wait long enough, it sends everything several times.
    [Fact]
    public void Join_LongRoundTripAndPacketLoss_LostPacketsAreResentInTime()
    {
        // After sorting, the delay at index 10 of at least 20 is compared. A few packets that were
        // lost twice or delayed by a busy computer don't change it much.
        const int Count = 20;
        using var server = new TestServer(options => options.SampleWorld = TestArenas.All["pitch-large"]);
        int port = int.Parse(server.Server.GameAddress.Split(':')[^1]);
        using var proxy = new LossyUdpProxy(port, loss: 0.05, shortest: 150, longest: 160);
        // The client gets the proxy's address in addition to the package, so that its packets pass
        // through the proxy instead of going to the server directly.
        using var player = new SimulatedClient(server.Server.CreateSessionPackage(new()), proxy.Address);
        player.Until(() => proxy.ResendDelays.Count >= Count);
        double[] delays = [.. proxy.ResendDelays.Order()];
        // Usually 450 to 500 ms. If the library decides, 700 to 850.
        Assert.InRange(delays[Count / 2], 300, 650);
    }

    /// <summary>
    /// Climbs from group to group until it finds the given one. If a part is in group 7 and group 7
    /// is in avatar 5, the first comparison fails, 7 is looked up, and its GroupId 5 matches. A
    /// group that the client doesn't know ends the search with false. The avatar doesn't count as
    /// part of itself, so callers have to include it.
    /// </summary>
    static bool IsPartOf(QBWorldObject part, int group, SimulatedClient client) =>
        part.GroupId == group || client.World.WorldObjects.TryGetValue(part.GroupId, out var above) && IsPartOf(above, group, client);
}
