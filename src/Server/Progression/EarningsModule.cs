using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>
/// Gives creators a share of what others pay for their creations, immediately and wherever they are: games with their tiers and boosters,
/// avatars, and cube models. Players who build a game together share its earnings.
/// </summary>
sealed class EarningsModule(Room room) : RoomModule(room)
{
    /// <summary>The share that the service keeps.</summary>
    static readonly PavuroVatValues kept = new() { RegularUserVat = 0.3f, SubscribedUserVat = 0.1f };

    public override void Register(OperationTable operations) =>
        operations.On<SetEarningsReportToSeen>(Permission.Present, static (_, _) => { });

    public override void SendLists(Player joiner)
    {
        joiner.Send(new PavuroVatSent(kept));
        if (Room.Mode == QBGameMode.Edit && Room.Record.GetMakers().Contains(joiner.Profile.Id))
            SendReport(joiner);
    }

    /// <summary>This game, as the creation to which its sales belong. Null if it is nobody's.</summary>
    /// <param name="enter">Adds the creators' shares to the report.</param>
    public Creation? Game(Action<ProjectEarningsReport, Shares> enter)
    {
        var world = Room.Record;
        if (world.IsNobodysGame())
            return null;
        return new(world.GetMakers(), shares =>
        {
            Room.Server.Worlds.Find(world.Id)!.Change(record => enter(record.Earnings, shares));
            foreach (int id in shares.Makers.Keys)
                Room.Server.Players.PostTo(id, maker =>
                {
                    if (maker.Room.Record.Id == world.Id && maker.Room.Mode == QBGameMode.Edit)
                        maker.Room.Get<EarningsModule>().SendReport(maker);
                });
        });
    }

    /// <summary>Gives the creators their shares. This must happen in the transaction of the sale. Buyers get nothing back.</summary>
    /// <param name="gold">The price that the buyer pays.</param>
    /// <returns>The share of each creator, by account.</returns>
    public Dictionary<int, int> Share(Player buyer, Creation work, int gold)
    {
        var makers = new Dictionary<int, bool>();
        foreach (int id in work.Makers)
        {
            if (id == buyer.Profile.Id || Room.Server.Profiles.Find(id) is not { } maker)
                continue;
            Membership.End(maker);
            makers.Add(id, maker.Value.User.SubscriptionData.SubscriptionType != SubscriptionType.None);
        }
        // Never more than the price in total, however many creators there are.
        int each = gold / work.Makers.Length;
        var shares = new Shares(Without(kept.RegularUserVat), Without(kept.SubscribedUserVat), makers);
        var paid = makers.Keys.Select(id => (Maker: id, Share: shares.Of(id))).Where(part => part.Share > 0).ToDictionary();
        foreach (var (id, share) in paid)
        {
            Room.Server.Profiles.Find(id)!.Change(profile => profile.User.Gold += share);
            Room.Server.Players.PostTo(id, PurchaseModule.TellGold);
        }
        if (paid.Count > 0)
            work.Enter?.Invoke(shares);
        return paid;

        int Without(float part) => (int)MathF.Round(each * (1 - part));
    }

    void SendReport(Player maker) => maker.Send(new ProjectEarningsSent(Room.Record.Earnings));
}

public sealed partial class WorldRecord
{
    /// <summary>The gold that creators have received for sales in this world.</summary>
    public ProjectEarningsReport Earnings { get; set; } = new();

    /// <summary>
    /// The players who share the earnings: the owner and the invited builders. If everybody may build here, only the owner.
    /// </summary>
    public int[] GetMakers() => OpenToBuilders ? [Owner] : [Owner, .. Builders.Except(Barred).Where(builder => builder != Owner)];
}
