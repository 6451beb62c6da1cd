/*
 * Checks how friend requests are made, accepted, withdrawn and saved, and which player names the
 * server refuses. Simulated clients send messages to a test server, and the tests compare return
 * codes and the events that each side receives. A request is known by the friendship number in
 * FriendshipRequested, so that event must be awaited before anybody can accept or reject.
 */
using Pavuro.Model;

namespace Pavuro.Server.Tests;

public class FriendTest
{
    [Fact]
    public void FriendRequest_AcceptedInAnotherWorld_IsSaved()
    {
        using var server = new TestServer();
        // Declared out here because the ids are needed again after the restart, when the first
        // clients are gone.
        int ann = 0, bob = 0, friendship = 0;
        using (var asking = SimulatedClient.Join(server.Server, "Ann"))
        using (var asked = SimulatedClient.Join(server.Server, "Bob", QBGameMode.Edit, "workshop"))
        {
            (ann, bob) = (IdOf("Ann"), IdOf("Bob"));
            Assert.Equal(0, asking.Ask(new RequestFriendship(bob)).ReturnCode);
            friendship = asked.Await<FriendshipRequested>().Friendship;
            Assert.Equal("Ann",
                asked.Await<NotificationPosted>(notice => notice.Type == NotificationType.FriendRequest).Data[NotificationKey.Text]);
            asking.Await<FriendshipRequested>();

            // Only Bob can accept.
            asking.Send(new AcceptFriendship(friendship));
            // Bob gives -3 because Ann's request to him is still waiting, which also proves that
            // her own AcceptFriendship did nothing: accepted friends give -4 below. Ann herself, 0
            // and 999 give -2.
            Assert.Equal([-3, -2, -2, -2], new[] { bob, ann, 0, 999 }.Select(whom => asking.Ask(new RequestFriendship(whom)).ReturnCode));
            Assert.Equal(-6, asked.Ask(new RequestFriendship(ann)).ReturnCode);
            Assert.Empty(asked.Received<FriendshipUpdated>());

            asked.Send(new AcceptFriendship(friendship));
            // Both updates name Ann, who asked, as the second value, but each carries the name of
            // the other player.
            Assert.Equal(new FriendshipUpdated(friendship, ann, FriendStatus.Accepted, "Bob"), asking.Await<FriendshipUpdated>());
            Assert.Equal(new FriendshipUpdated(friendship, ann, FriendStatus.Accepted, "Ann"), asked.Await<FriendshipUpdated>());
            Assert.Equal(-4, asking.Ask(new RequestFriendship(bob)).ReturnCode);
            using var guest = SimulatedClient.Join(server.Server);
            Assert.Equal(-2, guest.Ask(new RequestFriendship(bob)).ReturnCode);
        }
        server.Restart();
        using var late = SimulatedClient.Join(server.Server, "Bob");
        // The restarted server can know this friendship only from what was saved.
        Assert.Equal(new FriendRecord(ann, bob, FriendStatus.Accepted), late.Await<FriendsListed>().Friends![friendship]);

        int IdOf(string name) => server.Server.Profiles.Find(name)!.Value.Id;
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void FriendRequest_WithdrawnOrRejected_IsDeleted(bool withdraws)
    {
        using var server = new TestServer();
        using var ann = SimulatedClient.Join(server.Server, "Ann");
        using var bob = SimulatedClient.Join(server.Server, "Bob");
        using var eve = SimulatedClient.Join(server.Server, "Eve");
        ann.Ask(new RequestFriendship(server.Server.Profiles.Find("Bob")!.Value.Id));
        int friendship = bob.Await<FriendshipRequested>().Friendship;
        eve.Send(new RejectFriendship(friendship));
        eve.Send(new AcceptFriendship(friendship));
        // The answer shows that Eve's two messages were handled before the real rejection is sent.
        // Otherwise they could arrive after it and prove nothing.
        eve.Ask(new UpdateGold());
        (withdraws ? ann : bob).Send(new RejectFriendship(friendship));
        Assert.All([ann, bob], client => Assert.Equal(FriendStatus.Deleted, client.Await<FriendshipUpdated>().Status));
        // Asking in the opposite direction gives 0 only if the old request is really gone. A
        // waiting one would give -6, as in the test above.
        Assert.Equal(0, bob.Ask(new RequestFriendship(server.Server.Profiles.Find("Ann")!.Value.Id)).ReturnCode);
    }

    [Theory]
    [InlineData("Ann\n[Bob]: I give up")]
    [InlineData("\u202EnnA")]
    [InlineData(" ")]
    [InlineData("Somebody whose name takes more than the whole line")]
    public void PlayerName_Misleading_IsRejected(string name)
    {
        using var server = new TestServer();
        Assert.Throws<ArgumentException>(() => server.Server.CreateSessionPackage(new() { Player = name }));
        // The refusal must come before a profile is stored under the name.
        Assert.Null(server.Server.Profiles.Find(name));
    }
}
