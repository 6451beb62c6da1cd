namespace Pavuro.Model;

/// <summary>A player's membership: the present one, and the one that ran out last.</summary>
public sealed class SubscriptionData
{
    public SubscriptionType SubscriptionType { get; set; }

    public SubscriptionType ExpiredSubscriptionType { get; set; }

    /// <summary>In UTC.</summary>
    public DateTime SubscriptionActivateTime { get; set; }

    public TimeSpan SubscriptionDuration { get; set; }

    /// <summary>What a guest has.</summary>
    public static SubscriptionData GetTouristProfileData() => new();

    /// <summary>Negative once the subscription has run out.</summary>
    public TimeSpan GetTimeLeft() => SubscriptionDuration - (DateTime.UtcNow - SubscriptionActivateTime);

    public bool GetHasTimeLeft() => GetTimeLeft() > TimeSpan.Zero;
}
