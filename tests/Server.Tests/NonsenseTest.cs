/*
 * Runs Nonsense against a test server in each of three game modes, once with fitting types and
 * once with any. Ann stays connected while Eve or a guest joins for each visit, sends all rounds
 * and leaves again. Afterwards the server must have recorded no faults, and Ann must be unharmed.
 */
using System.Security.Cryptography;
using Pavuro.Model;

namespace Pavuro.Server.Tests;

/// <summary>Sends every operation with random content. The server may accept or reject it, but nothing else may happen.</summary>
public class NonsenseTest
{
    [Theory]
    [InlineData(QBGameMode.Play)]
    [InlineData(QBGameMode.Edit)]
    [InlineData(QBGameMode.CharacterEditor)]
    public void Operations_RandomValidTypes_NeverFail(QBGameMode mode)
    {
        using var server = Start();
        using var ann = SimulatedClient.Join(server.Server, "Ann", mode);
        var account = server.Server.Profiles.Find("Ann")!;
        // Taken before the first visit. The account is read again on each call, so the later text
        // shows the state at that time.
        string before = Belongings();
        for (int visit = 0; visit < Nonsense.Visits; visit++)
        {
            // Guests can only play.
            using var eve = SimulatedClient.Join(server.Server, mode == QBGameMode.Play && visit % 2 == 1 ? null : "Eve", mode);
            eve.KeepsEvents = false;
            // The visit number is the seed, so each visit sends something else. Ann's IDs are
            // included to let operations aim at another player.
            var nonsense = new Nonsense(eve, visit, ann.AvatarId, ann.Actor);
            for (int round = 0; round < Nonsense.Rounds; round++)
                nonsense.SendWhatFits();
            nonsense.CheckResponses();
        }
        server.Faults.AssertNone();
        // Other players have the same belongings and avatars as before.
        Assert.Equal(before, Belongings());

        // Bodies are compared by hash, which keeps the text of a failed comparison short. The
        // order of the avatars counts as well.
        string Belongings() => string.Join('\n', server.Server.Get<AvatarStore>().OwnedBy(account.Value).Select(avatar =>
            $"{JsonText.Of(avatar.Value)} {Convert.ToHexString(SHA256.HashData(server.Server.Get<AvatarStore>().BodyOf(avatar.Value.Id)))}")
            .Append(
                $"{account.Value.User.Gold} gold, level {account.Value.Level}, {account.Value.Xp} XP, as {account.Value.ActiveAvatar}"));
    }

    [Theory]
    [InlineData(QBGameMode.Play)]
    [InlineData(QBGameMode.Edit)]
    [InlineData(QBGameMode.CharacterEditor)]
    public void Operations_RandomInvalidTypes_AreRejected(QBGameMode mode)
    {
        using var server = Start();
        using var ann = SimulatedClient.Join(server.Server, "Ann", mode);
        ann.KeepsEvents = false;
        for (int visit = 0; visit < Nonsense.Visits; visit++)
        {
            // In play mode each visit is by a guest here, while the test above alternates between
            // Eve and guests.
            using var eve = SimulatedClient.Join(server.Server, mode == QBGameMode.Play ? null : "Eve", mode);
            eve.KeepsEvents = false;
            var nonsense = new Nonsense(eve, visit, ann.AvatarId, ann.Actor);
            for (int round = 0; round < Nonsense.Rounds; round++)
                nonsense.SendWhatDoesNotFit();
            nonsense.CheckResponses();
        }
        // Ann can still play.
        ann.Ask(new UpdateGold());
        // Comes last, so that faults caused by Ann's own request would be found too.
        server.Faults.AssertNone();
    }

    static TestServer Start() => new(options => options.SampleWorld = SimulatedClient.IslandWithGate);
}
