using Pavuro.Model;
using Pavuro.Network;

namespace Pavuro.Server;

/// <summary>The players with the most points in this game.</summary>
sealed class HighScoreModule(Room room) : RoomModule(room)
{
    const int Shown = 40;

    static readonly RateLimit rate = new(0.5, 10);

    ProgressStore Store => Room.Server.Get<ProgressStore>();

    public override void Register(OperationTable operations)
    {
        operations.On<GetHighScoreList>(Permission.Present, (sender, _) =>
        {
            // The player is in the middle of the list, if there are enough others before and after them.
            var progress = Room.Get<TierModule>().ProgressOf(sender);
            progress.Rank = RankOf(sender);
            int skipped = Math.Max(0, progress.Rank - 1 - Shown / 2);
            // The client counts from its player's rank, if they have one here.
            sender.Send(new HighScoresSent(Read(skipped, skipped > 0 && progress.HighScoreGamePoints > 0 ? progress.Rank : skipped + 1)));
        }, rate);
        operations.On<GetTopHighScoreList>(Permission.Present, (sender, _) => sender.Send(new TopHighScoresSent(Read(0, 1))), rate);
    }

    /// <summary>The player's rank in this game.</summary>
    public int RankOf(Player player) => 1 + Store.CountBetter(player.Profile, Room.Record);

    HighScoreDatas Read(int skipped, int topRank) => new()
    {
        TopRank = topRank,
        HighScores = [.. Store.ReadBest(Room.Record, skipped, Shown).Select(Describe).OfType<HighScoreEntry>()],
    };

    /// <summary>Null if the host has deleted the account.</summary>
    HighScoreEntry? Describe((int Profile, int Points) score) => Room.Server.Profiles.Find(score.Profile)?.Value.User is { } user
        ? new()
        {
            ProfileID = score.Profile, Username = user.UserName, GamePoints = score.Points,
            IsSubscriber = user.SubscriptionData.SubscriptionType != SubscriptionType.None,
        }
        : null;
}
