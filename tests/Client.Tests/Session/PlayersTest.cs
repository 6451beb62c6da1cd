/*
 * Runs one real client and simulated ones on the same server, and checks the client's player list,
 * how it shows other avatars, and that avatars leave no listeners behind. Joining connects a
 * further client while the real one keeps running, as both have to handle messages meanwhile.
 * Changes need time to arrive, so the tests wait for them with run.Until before they compare.
 * Disposing a simulated client makes its player leave.
 */
using Pavuro.Client.Avatars;
using Pavuro.Client.GameModes;
using Pavuro.Client.Roles;
using Pavuro.Client.Session;
using Pavuro.Client.Social;
using Pavuro.Client.World;
using Pavuro.Model;
using Pavuro.Server.Tests;

namespace Pavuro.Client.Tests.Session;

/// <summary>Several players on one server: how the client sees the others.</summary>
public sealed class PlayersTest : IDisposable
{
    readonly RunningGame run = new();

    public void Dispose() => run.Dispose();

    static QBPlayerContainer Players => QBGameControllerBase.Game.QBPlayerContainer;

    [Fact]
    public void PlayerList_OthersJoinAndLeave_IsUpdated()
    {
        using var earlier = SimulatedClient.Join(run.Server, "Earlier");
        run.Join("One");
        Assert.Equal(["Earlier", "One"], Names());
        // New players are announced as soon as their account's level is known.
        run.Until(() =>
        {
            earlier.Peer.Service();
            return earlier.Received<NotificationPosted>().Any();
        });
        Assert.Equal(NotificationType.PlayerJoined, earlier.Await<NotificationPosted>().Type);

        var left = new List<GameMessages.PlayerLeftMessage>();
        int changes = 0, gone = 0;
        // Each visit must change the list exactly twice, on joining and on leaving, which makes 40
        // changes for 20 visits.
        Players.OnPlayerListChanged += () => changes++;
        QBGameControllerBase.OnReceivedGameMsg += Collect;
        for (int i = 1; i <= 20; i++)
        {
            using (var later = Joining($"Later {i}"))
            {
                run.Until(() => Players.Count == 3);
                Assert.Equal(["Earlier", "One", $"Later {i}"], Names());
                // Kept beyond the using block, to ask for the team of a player who has left.
                gone = later.Actor;
                // Players are listed in the order in which they joined, so the newest of three is
                // at index 2, and nobody may remain pending.
                Assert.Equal((gone, 0), (Players.Values[2].ActorNr, Players.PendingPlayersCount));
                Assert.True(Players.TryGetPlayerByProfileId(Players.Values[2].ProfileID, out _));
            }
            run.Until(() => Players.Count == 2);
        }
        // The event is static, and would go on calling Collect after this test.
        QBGameControllerBase.OnReceivedGameMsg -= Collect;
        // The avatar may be removed a moment after the player.
        Assert.Equal(QBTeam.None, QBGameControllerBase.Game.TeamManager.GetTeamFromActorNr(gone));
        Assert.Equal((40, "Later 20", 20), (changes, left[^1].UserName, left.Count));
        Assert.Empty(run.TakeErrors());

        void Collect(QBGameMsgType type, IDictionary<byte, object?> message)
        {
            if (type == QBGameMsgType.UserLeft)
                left.Add(GameMessages.ParsePlayerLeftMessage(message));
        }
    }

    [Fact]
    public void Avatar_PlayerInLobby_IsHidden()
    {
        run.Join("One");
        using var other = Joining("Two");
        int own = QBGameControllerBase.LocalPlayer.WoId;
        // The real player is still in the lobby too, so the other client must know this avatar as
        // hidden.
        Assert.Equal((int)SpawnRoleModeType.Hidden, other.World.WorldObjects[own].RunTimeData["spawnRoleModeType"]);
        run.Until(() => QBGameControllerBase.WOCM.Contains(other.AvatarId));
        Assert.False(IsSeen());

        other.Send(new UpdateWorldObjectRunTimeData(other.AvatarId, new() { { "spawnRoleModeType", (int)SpawnRoleModeType.Playing } }));
        run.Until(IsSeen);
        other.Send(new UpdateWorldObjectRunTimeData(other.AvatarId, new() { { "spawnRoleModeType", (int)SpawnRoleModeType.Hidden } }));
        run.Until(() => !IsSeen());

        bool IsSeen() => QBGameControllerBase.WOCM.GetWorldObjectClient<QBAvatarRemote>(other.AvatarId)!.Body!.Visible;
    }

    [Fact]
    public void Avatar_PlayerLeavesWithoutPlaying_LeavesNoListeners()
    {
        run.Join("One");
        // The listeners are compared as a whole, so that one which the avatar added and didn't
        // remove shows up.
        var before = SayChatBubbleVisibilityManager.OnSayChatIndicatorVisibilityChange.All;
        int avatar;
        using (var other = Joining("Two"))
        {
            avatar = other.AvatarId;
            run.Until(() => QBGameControllerBase.WOCM.Contains(avatar));
            run.Frames(2);
        }
        run.Until(() => !QBGameControllerBase.WOCM.Contains(avatar));
        run.Frames(2);
        Assert.Equal(before, SayChatBubbleVisibilityManager.OnSayChatIndicatorVisibilityChange.All);
    }

    /// <summary>Joins another client while this one keeps running.</summary>
    SimulatedClient Joining(string name)
    {
        // The peer only handles messages when it is serviced, so this happens on each pass of the
        // wait, until the join is complete.
        var client = new SimulatedClient(run.Server.CreateSessionPackage(new() { Player = name }));
        run.Until(() =>
        {
            client.Peer.Service();
            return client.IsPlaying;
        });
        return client;
    }

    static string[] Names() => [.. Players.Values.Select(player => player.Name)];
}
