/*
 * Tests how the server reaches a player who may be in several worlds, in none, or still loading.
 * Changes to an account must arrive in all worlds of the player, and PostTo must run actions only
 * while the player is there. The second test follows Bob from before he connects until he has
 * left, and collects in a queue which actions ran.
 */
using System.Collections.Concurrent;
using Pavuro.Model;

namespace Pavuro.Server.Tests;

public class PlayerDirectoryTest
{
    [Fact]
    public void Purchase_PlayerInTwoWorlds_UpdatesGoldInBoth()
    {
        using var server = new TestServer();
        using var player = SimulatedClient.Join(server.Server, "Ann");
        using var builder = SimulatedClient.Join(server.Server, "Ann", QBGameMode.Edit);
        using var other = SimulatedClient.Join(server.Server, "Bob");
        Assert.Equal(400, player.Ask(new PurchaseProduct(QBProductType.MaterialUnlock, new(Material: 54))).Read<PurchaseAnswer>().Gold);
        builder.Until(() => builder.Responses.Count > 0);
        // The builder has never asked for anything, so this response was sent because of the
        // purchase in the other world.
        Assert.Equal(400, builder.Responses.Single().Read<GoldAnswer>().Gold);
        Assert.Equal(500, other.Ask(new UpdateGold()).Read<GoldAnswer>().Gold);
        Assert.Single(other.Responses);
        // The buyer learns the new amount from the answer to the purchase and gets no second
        // message about it.
        Assert.Single(player.Responses);
    }

    [Fact]
    public void PostedAction_PlayerLoadsPlaysOrLeaves_RunsOnlyWhilePresent()
    {
        const int Times = 200;
        using var server = new TestServer();
        using var ann = SimulatedClient.Join(server.Server, "Ann", QBGameMode.Edit);
        var (account, players) = (server.Server.Profiles.FindOrCreate("Bob"), server.Server.Players);
        int id = account.Value.Id;
        // Filled by posted actions and read by the test, which run at the same time.
        var met = new ConcurrentQueue<(string Why, bool IsPresent, int Thread)>();
        Reach("nobody");

        using (var bob = new SimulatedClient(server.Server.CreateSessionPackage(new() { Player = "Bob" })))
        {
            bob.Until(() => players.Count == 2);
            Reach("loading");
            bob.Until(() => met.Count == 1);

            // Both worlds post actions to each other all the time, while they change accounts.
            var work = new[] { (QBGameMode.Play, "Ann"), (QBGameMode.Edit, "Bob") }.Select(
                side => Task.Run(() => server.Ask(side.Item1, room =>
            {
                // Both sides change Bob's XP, 400 times in total. Only the edit world posts to
                // Bob, so his level rises 200 times from 1 to 201, while the play world raises
                // Ann's. If the worlds blocked each other, the wait below would not succeed.
                for (int i = 0; i < Times; i++)
                    account.Change(profile =>
                    {
                        profile.Xp++;
                        room.Server.Players.PostTo(room.Server.Profiles.Find(side.Item2)!.Value.Id,
                            player => player.Account.Change(own => own.Level++));
                    });
                return true;
            }))).ToArray();
            bob.Until(() => work.All(side => side.IsCompletedSuccessfully)
                && (account.Value.Xp, account.Value.Level) == (2 * Times, 1 + Times));

            Assert.Throws<RejectedException>(() => account.Change(_ =>
            {
                // Posted within a change that then fails, so it must not run. The list of meetings
                // below doesn't contain it.
                Reach("never on disk");
                throw new RejectedException("No");
            }));
            // The exception must end up among the faults without keeping the next action from
            // running.
            players.PostTo(id, _ => throw new InvalidOperationException("Clumsy"));
            Reach("present");
            bob.Until(() => met.Count == 2);
        }
        ann.Until(() => players.Count == 1);
        Reach("gone");
        ann.Ask(new UpdateGold());
        Assert.Equal([("loading", true), ("present", true)], met.Select(meeting => (meeting.Why, meeting.IsPresent)));
        // Both actions for Bob ran on the same thread, although they were posted at different
        // times.
        Assert.Single(met.Select(meeting => meeting.Thread).Distinct());
        Assert.Contains("Clumsy", Assert.Single(server.Faults.Take()));

        void Reach(string why) => players.PostTo(id, player => met.Enqueue((why, player.IsPresent, Environment.CurrentManagedThreadId)));
    }
}
