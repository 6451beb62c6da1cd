using Pavuro.Model;
using Pavuro.Network;

namespace Pavuro.Server.Tests;

public class ModerationTest
{
    [Fact]
    public void Who_is_removed_hears_why_and_stays_out()
    {
        using var server = new TestServer(options => options.Administrators.Add("Boss"));
        using var boss = SimulatedClient.Join(server.Server, "Boss");
        using var eve = SimulatedClient.Join(server.Server, "Eve");
        int profile = server.Server.Profiles.Find("Eve")!.Value.Id, own = server.Server.Profiles.Find("Boss")!.Value.Id;
        eve.Send(new AdminOperation(AdminOperation.Kick, 0, own, "I'm the boss"));
        boss.Send(new AdminOperation(AdminOperation.Expel, 0, own, "Oops"));
        boss.Send(new AdminOperation(AdminOperation.Ban, -5, profile, "For no time"));
        boss.Send(new AdminOperation(AdminOperation.Kick, 0, profile, "Take\na break"));
        Assert.Equal(new PlayerRemoved(RemovalCause.Kicked, "Takea break", 0), eve.Await<PlayerRemoved>());
        // Whoever doesn't go is sent away.
        server.Clock.Pass(5000);
        eve.Until(() => eve.Statuses.Contains(StatusCode.Disconnect));
        Assert.Empty(boss.Heard<PlayerRemoved>());

        using (var again = SimulatedClient.Join(server.Server, "Eve"))
        using (var elsewhere = SimulatedClient.Join(server.Server, "Eve", QBGameMode.Edit, "workshop"))
        {
            boss.Send(new AdminOperation(AdminOperation.Ban, 48, profile, "Rude"));
            foreach (var client in (SimulatedClient[])[again, elsewhere])
                Assert.Equal(new PlayerRemoved(RemovalCause.Banned, "Rude", 48), client.Await<PlayerRemoved>());
        }
        server.Restart();
        using var banned = new SimulatedClient(server.Server.CreateSessionPackage(new() { Player = "Eve" }));
        Assert.Equal(RemovalCause.Banned, banned.Await<PlayerRemoved>().Cause);
        Assert.Empty(banned.World.WorldObjects);
        Assert.False(banned.IsPlaying);
    }

    [Fact]
    public void Owners_decide_who_builds_in_their_worlds()
    {
        using var server = new TestServer();
        using var ann = SimulatedClient.Join(server.Server, "Ann", QBGameMode.Edit);
        using var bob = SimulatedClient.Join(server.Server, "Bob", QBGameMode.Edit);
        int owner = server.Server.Profiles.Find("Ann")!.Value.Id, builder = server.Server.Profiles.Find("Bob")!.Value.Id;
        bob.Send(new OwnerOperation(OwnerOperation.RevokeEditRights, owner));
        bob.Ask(new UpdateGold());
        ann.Send(new OwnerOperation(OwnerOperation.RevokeEditRights, builder));
        Assert.Equal(RemovalCause.NoBuilder, bob.Await<PlayerRemoved>().Cause);
        Assert.Empty(ann.Heard<PlayerRemoved>());

        server.Restart();
        using var again = new SimulatedClient(server.Server.CreateSessionPackage(new() { Player = "Bob", Mode = QBGameMode.Edit }));
        Assert.Equal(RemovalCause.NoBuilder, again.Await<PlayerRemoved>().Cause);
        // He may still play.
        using var player = SimulatedClient.Join(server.Server, "Bob");
    }
}
