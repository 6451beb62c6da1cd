using Pavuro.Model;
using Pavuro.Network;

namespace Pavuro.Server;

/// <summary>Gives players of this room their rewards, and notifies them wherever they play.</summary>
sealed class RewardModule(Room room) : RoomModule(room)
{
    public override void SendLists(Player joiner) => joiner.Send(new SubscriptionPerksSent(RuleOf(SubscriptionType.Membership1).BaseBoost));

    public override void OnJoined(Player player)
    {
        // Not while the client is still loading the world.
        if (!player.Profile.IsGuest)
            Room.AfterResponse(() => TellLevel(player));
    }

    /// <summary>
    /// Gives XP, increased by the other members who are present. Each reason counts once per account. Returns false if the player already
    /// has the reward, or has earned enough this week.
    /// </summary>
    public bool Give(Player player, XPRewardType type, int xp, string reason)
    {
        int members = Room.Players.Where(other => other.IsPresent && other.Profile.Id != player.Profile.Id && IsMember(other))
            .DistinctBy(other => other.Profile.Id).Count();
        int boosted = RuleOf(player.Profile.User.SubscriptionData.SubscriptionType).GetBoostedXp(xp, members);
        if (!Room.Server.Get<RewardStore>().Give(player.Account, reason, xp, gold: 0, bonus: boosted - xp))
            return false;
        Room.Server.Players.PostTo(player.Profile.Id, reached =>
        {
            reached.Send(new XpRewarded(reached.Profile.Xp, type, boosted, members));
            // The client adds the bonus by itself.
            reached.Send(new NotificationPosted(NotificationType.XP, ParameterTable.From(new XpNotice(xp, members))));
            PurchaseModule.TellGold(reached);
            reached.Room.Get<RewardModule>().TellLevel(reached);
        });
        return true;
    }

    /// <inheritdoc cref="Give"/>
    public bool GiveGold(Player player, int gold, string reason)
    {
        if (!Room.Server.Get<RewardStore>().Give(player.Account, reason, xp: 0, gold))
            return false;
        Room.Server.Players.PostTo(player.Profile.Id, PurchaseModule.TellGold);
        return true;
    }

    public static bool IsMember(Player player) => Membership.Grants(player, SubscriptionBenefit.XPBoost);

    static XpBooster RuleOf(SubscriptionType subscription) =>
        new SubscriptionRulesWrapper(subscription).GetRule<XpBooster>(SubscriptionBenefit.XPBoost);

    /// <summary>Notifies the player of the gold for new levels, which is only shown in games, and of the gold for the next level.</summary>
    void TellLevel(Player player)
    {
        if (Room.Mode == QBGameMode.Play && player.Profile.UnseenLevelGold.Count > 0)
        {
            Dictionary<int, int> unseen = [];
            player.Account.Change(profile => (unseen, profile.UnseenLevelGold) = (profile.UnseenLevelGold, []));
            if (unseen.Count > 0)
                player.Send(new GoldRewardedForLevel(new(unseen)));
        }
        int next = player.Profile.Level + 1;
        if (next <= Levels.Top)
            player.Send(new NextLevelGoldReward(new() { Level = next, GoldReward = Levels.GoldOf(next) }));
    }
}
