using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>
/// What players pay in a game is reported to whoever has made it, and goes no further: else every new account would bring the gold that it
/// begins with to another one.
/// </summary>
sealed class EarningsArea(Room room) : Area(room)
{
    /// <summary>The part that the service would keep.</summary>
    static readonly PavuroVatValues kept = new() { RegularUserVat = 0.3f, SubscribedUserVat = 0.1f };

    public override void Register(OperationTable operations) => operations.On<SetEarningsReportToSeen>(Right.Present, static (_, _) => { });

    public override void SendLists(Player joiner)
    {
        joiner.Send(new PavuroVatTold(kept));
        if (Room.Mode == QBGameMode.Edit && joiner.Profile.Id == Room.Record.Owner)
            Tell(joiner);
    }

    /// <summary>A tier was sold, for so much gold.</summary>
    public void Add(int gold, GamePassTier tier) =>
        Add(gold, (report, regular, subscriber, makers) => report.AddTierGoldRevenue(regular, subscriber, tier, makers));

    /// <summary>A booster was sold.</summary>
    /// <param name="booster">Its key.</param>
    public void Add(int gold, string booster) =>
        Add(gold, (report, regular, subscriber, makers) => report.AddGameBoosterGoldRevenue(regular, subscriber, booster, makers));

    void Add(int gold, Action<ProjectEarningsReport, int, int, IReadOnlyDictionary<int, bool>> enter)
    {
        var (server, world) = (Room.Server, Room.Record);
        if (server.Profiles.Find(world.Owner) is not { Value: var owner })
            return;
        var makers = new Dictionary<int, bool> { [owner.Id] = owner.User.SubscriptionData.SubscriptionType != SubscriptionType.None };
        server.Worlds.Find(world.Id)!.Change(record =>
            enter(record.Earnings, ShareOf(kept.RegularUserVat), ShareOf(kept.SubscribedUserVat), makers));
        server.Players.Reach(owner.Id, maker =>
        {
            if (maker.Room.Record.Id == world.Id && maker.Room.Mode == QBGameMode.Edit)
                maker.Room.Get<EarningsArea>().Tell(maker);
        });

        int ShareOf(float vat) => (int)MathF.Round(gold * (1 - vat));
    }

    void Tell(Player maker) => maker.Send(new ProjectEarningsTold(Room.Record.Earnings));
}

public sealed partial class WorldRecord
{
    /// <summary>What players have paid here.</summary>
    public ProjectEarningsReport Earnings { get; set; } = new();
}
