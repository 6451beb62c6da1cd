using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>
/// Whoever makes something that others pay for gets his share of it, at once and wherever he is: games with their tiers and boosters,
/// avatars, cube models. Who build a game together share what it brings.
/// </summary>
sealed class EarningsArea(Room room) : Area(room)
{
    /// <summary>The part that the service keeps.</summary>
    static readonly PavuroVatValues kept = new() { RegularUserVat = 0.3f, SubscribedUserVat = 0.1f };

    public override void Register(OperationTable operations) => operations.On<SetEarningsReportToSeen>(Right.Present, static (_, _) => { });

    public override void SendLists(Player joiner)
    {
        joiner.Send(new PavuroVatTold(kept));
        if (Room.Mode == QBGameMode.Edit && Room.Record.GetMakers().Contains(joiner.Profile.Id))
            TellReport(joiner);
    }

    /// <summary>
    /// This game, for whatever is sold in it. One that has come with the server is nobody's work until its owner publishes what he has made
    /// of it.
    /// </summary>
    /// <param name="enter">Enters the shares of its makers in the report.</param>
    public Work? Game(Action<ProjectEarningsReport, Shares> enter)
    {
        var world = Room.Record;
        if (world is { Edition: not null, IsPublished: false })
            return null;
        return new(world.GetMakers(), shares =>
        {
            Room.Server.Worlds.Find(world.Id)!.Change(record => enter(record.Earnings, shares));
            foreach (int id in shares.Makers.Keys)
                Room.Server.Players.Reach(id, maker =>
                {
                    if (maker.Room.Record.Id == world.Id && maker.Room.Mode == QBGameMode.Edit)
                        maker.Room.Get<EarningsArea>().TellReport(maker);
                });
        });
    }

    /// <summary>
    /// Gives the makers of something their shares. They belong to the sale: all of it is on disk together. A buyer gets nothing back.
    /// </summary>
    /// <param name="gold">The price that the buyer pays.</param>
    /// <returns>Each maker's account with his share.</returns>
    public Dictionary<int, int> Share(Player buyer, Work work, int gold)
    {
        var makers = new Dictionary<int, bool>();
        foreach (int id in work.Makers)
        {
            if (id == buyer.Profile.Id || Room.Server.Profiles.Find(id) is not { } maker)
                continue;
            Membership.End(maker);
            makers.Add(id, maker.Value.User.SubscriptionData.SubscriptionType != SubscriptionType.None);
        }
        // Never more than was paid, however many they are.
        int each = gold / work.Makers.Length;
        var shares = new Shares(Without(kept.RegularUserVat), Without(kept.SubscribedUserVat), makers);
        var paid = makers.Keys.Select(id => (Maker: id, Share: shares.Of(id))).Where(part => part.Share > 0).ToDictionary();
        foreach (var (id, share) in paid)
        {
            Room.Server.Profiles.Find(id)!.Change(profile => profile.User.Gold += share);
            Room.Server.Players.Reach(id, PurchaseArea.TellGold);
        }
        if (paid.Count > 0)
            work.Enter?.Invoke(shares);
        return paid;

        int Without(float part) => (int)MathF.Round(each * (1 - part));
    }

    void TellReport(Player maker) => maker.Send(new ProjectEarningsTold(Room.Record.Earnings));
}

public sealed partial class WorldRecord
{
    /// <summary>What its makers have got of what players have paid here.</summary>
    public ProjectEarningsReport Earnings { get; set; } = new();

    /// <summary>Who share it: the owner and those who build with him. Where everybody may build it is his alone.</summary>
    public int[] GetMakers() => OpenToBuilders ? [Owner] : [Owner, .. Builders.Except(Barred).Where(builder => builder != Owner)];
}
