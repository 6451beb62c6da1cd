/*
 * Starts, checks and ends the membership in an account's subscription data. Grants looks only at
 * the type, not at the time left, so benefits last until End sets the type to None.
 */
using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>Members build for free and gain XP faster. Memberships aren't for sale: the host grants them.</summary>
static class Membership
{
    public static void Begin(SharedRecord<ProfileRecord> account) => account.Change(profile => profile.User.SubscriptionData = new()
    {
        SubscriptionType = SubscriptionType.Membership1, SubscriptionActivateTime = DateTime.UtcNow,
        SubscriptionDuration = TimeSpan.FromDays(30),
    });

    public static bool Grants(Player player, SubscriptionBenefit benefit) =>
        new SubscriptionRulesWrapper(player.Profile.User.SubscriptionData.SubscriptionType).HasBenefit(benefit);

    /// <summary>Ends a membership that has expired.</summary>
    public static void End(SharedRecord<ProfileRecord> account)
    {
        // Type None is skipped, so a second call doesn't overwrite the expired type. The tuple
        // reads the old type before either property is assigned.
        if (account.Value.User.SubscriptionData is { SubscriptionType: not SubscriptionType.None } membership
            && !membership.GetHasTimeLeft())
            account.Change(profile => (profile.User.SubscriptionData.ExpiredSubscriptionType,
                profile.User.SubscriptionData.SubscriptionType) =
                (profile.User.SubscriptionData.SubscriptionType, SubscriptionType.None));
    }
}
