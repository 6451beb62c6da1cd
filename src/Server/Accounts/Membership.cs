using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>Members build for free and learn more quickly. Nobody pays for it here: whoever runs the server names them.</summary>
static class Membership
{
    public static void Begin(SharedRecord<ProfileRecord> account) => account.Change(profile => profile.User.SubscriptionData = new()
    {
        SubscriptionType = SubscriptionType.Membership1, SubscriptionActivateTime = DateTime.UtcNow,
        SubscriptionDuration = TimeSpan.FromDays(30),
    });

    public static bool Grants(Player player, SubscriptionBenefit benefit) =>
        new SubscriptionRulesWrapper(player.Profile.User.SubscriptionData.SubscriptionType).HasBenefit(benefit);

    /// <summary>When its time is over.</summary>
    public static void End(SharedRecord<ProfileRecord> account)
    {
        if (account.Value.User.SubscriptionData is { SubscriptionType: not SubscriptionType.None } membership
            && !membership.GetHasTimeLeft())
            account.Change(profile => (profile.User.SubscriptionData.ExpiredSubscriptionType,
                profile.User.SubscriptionData.SubscriptionType) =
                (profile.User.SubscriptionData.SubscriptionType, SubscriptionType.None));
    }
}
