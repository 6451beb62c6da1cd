using Pavuro.Model;
using Pavuro.Network;

namespace Pavuro.Server;

/// <summary>The players with the most points in this game.</summary>
sealed class HighScoreArea(Room room) : Area(room)
{
    const int Shown = 40;

    static readonly Rate rate = new(0.5, 10);

    ProgressStore Store => Room.Server.Get<ProgressStore>();

    public override void Register(OperationTable operations)
    {
        operations.On<GetHighScoreList>(Right.Present, (sender, _) =>
        {
            // The player is in the middle of the list, if there are enough others before and after them.
            var progress = Room.Get<TierArea>().ProgressOf(sender);
            progress.Rank = RankOf(sender);
            int skipped = Math.Max(0, progress.Rank - 1 - Shown / 2);
            // The client counts from its player's rank, if they have one here.
            sender.Send(new HighScoresTold(Read(skipped, skipped > 0 && progress.HighScoreGamePoints > 0 ? progress.Rank : skipped + 1)));
        }, rate);
        operations.On<GetTopHighScoreList>(Right.Present, (sender, _) => sender.Send(new TopHighScoresTold(Read(0, 1))), rate);
    }

    /// <summary>The player's rank in this game.</summary>
    public int RankOf(Player player) => 1 + Store.CountBetter(player.Profile, Room.Record);

    HighScoreDatas Read(int skipped, int topRank) => new()
    {
        TopRank = topRank,
        HighScores = Store.ReadBest(Room.Record, skipped, Shown).ConvertAll(score =>
        {
            var user = Room.Server.Profiles.Find(score.Profile)!.Value.User;
            return new HighScoreEntry
            {
                ProfileID = score.Profile, Username = user.UserName, GamePoints = score.Points,
                IsSubscriber = user.SubscriptionData.SubscriptionType != SubscriptionType.None,
            };
        }),
    };
}
