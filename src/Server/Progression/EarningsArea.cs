using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>
/// Whoever makes something that others pay for gets his share of it, at once and wherever he is: games with their tiers and boosters,
/// avatars, cube models. It is a share of what the buyers have earned themselves (see <see cref="ProfileRecord.EarnedGold"/>).
/// </summary>
sealed class EarningsArea(Room room) : Area(room)
{
    // In ms. Who has made much that others like isn't told of every single sale.
    const int TellInterval = 5000;

    /// <summary>The part that the service keeps.</summary>
    static readonly PavuroVatValues kept = new() { RegularUserVat = 0.3f, SubscribedUserVat = 0.1f };

    int toldAt = room.Time;

    public override void Register(OperationTable operations) => operations.On<SetEarningsReportToSeen>(Right.Present, static (_, _) => { });

    public override void SendLists(Player joiner)
    {
        joiner.Send(new PavuroVatTold(kept));
        if (Room.Mode == QBGameMode.Edit && joiner.Profile.Id == Room.Record.Owner)
            TellReport(joiner);
    }

    public override void Update()
    {
        if (Room.Time - toldAt < TellInterval)
            return;
        toldAt = Room.Time;
        foreach (var player in Room.Players)
            if (player.IsPresent && player.Profile.UntoldWorks.Count > 0)
                TellPaid(player);
    }

    /// <summary>
    /// This game, for whatever is sold in it. One that has come with the server is nobody's work until its owner publishes what he has made
    /// of it.
    /// </summary>
    /// <param name="enter">Enters the share of its makers in the report.</param>
    public Work? Game(Action<ProjectEarningsReport, int, IReadOnlyDictionary<int, bool>> enter)
    {
        var world = Room.Record;
        if (world is { Edition: not null, IsPublished: false })
            return null;
        var makers = new Dictionary<int, bool> { [world.Owner] = false };
        return new(world.Owner, WorkType.Game, world.Name, share =>
        {
            Room.Server.Worlds.Find(world.Id)!.Change(record => enter(record.Earnings, share, makers));
            Room.Server.Players.Reach(world.Owner, maker =>
            {
                if (maker.Room.Record.Id == world.Id && maker.Room.Mode == QBGameMode.Edit)
                    maker.Room.Get<EarningsArea>().TellReport(maker);
            });
        });
    }

    /// <summary>Gives the maker of something his share. It belongs to the sale: both are on disk together.</summary>
    /// <param name="earned">What the buyer pays of gold that he has earned.</param>
    /// <returns>The maker's account and his share; nothing when there is none.</returns>
    public (int Maker, int Share) Share(Player buyer, Work work, int earned)
    {
        if (work.Maker == buyer.Profile.Id || Room.Server.Profiles.Find(work.Maker) is not { } maker)
            return default;
        Membership.End(maker);
        int share = 0;
        maker.Change(profile =>
        {
            bool isMember = profile.User.SubscriptionData.SubscriptionType != SubscriptionType.None;
            share = (int)MathF.Round(earned * (1 - (isMember ? kept.SubscribedUserVat : kept.RegularUserVat)));
            if (share > 0)
                profile.Receive(work, share);
        });
        if (share == 0)
            return default;
        work.Enter?.Invoke(share);
        Room.Server.Players.Reach(work.Maker, PurchaseArea.TellGold);
        return (work.Maker, share);
    }

    void TellReport(Player maker) => maker.Send(new ProjectEarningsTold(Room.Record.Earnings));

    static void TellPaid(Player maker)
    {
        List<PaidWork> works = [];
        maker.Account.Change(profile => (works, profile.UntoldWorks) = (profile.UntoldWorks, []));
        // He may have heard of it in another world just now.
        if (works.Count > 0)
            maker.Send(new WorksPaid(works));
    }
}

public sealed partial class WorldRecord
{
    /// <summary>What its owner has got of what players have paid here.</summary>
    public ProjectEarningsReport Earnings { get; set; } = new();
}

public sealed partial class ProfileRecord
{
    /// <summary>What his works have brought him and he hasn't been told yet.</summary>
    public List<PaidWork> UntoldWorks { get; set; } = [];

    /// <summary>His share of what somebody has paid for a work of his.</summary>
    internal void Receive(Work work, int share)
    {
        Receive(share, earned: share);
        int known = UntoldWorks.FindIndex(paid => paid.Type == work.Type && paid.Name == work.Name);
        if (known < 0)
            UntoldWorks.Add(new(work.Type, work.Name, 1, share));
        else
            UntoldWorks[known] = UntoldWorks[known] with { Sales = UntoldWorks[known].Sales + 1, Gold = UntoldWorks[known].Gold + share };
    }
}
