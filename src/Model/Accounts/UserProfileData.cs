namespace Pavuro.Model;

/// <summary>Who somebody is, and what he has.</summary>
public sealed class UserProfileData
{
    public bool IsAdmin { get; set; }

    public string UserName { get; set; } = "";

    public int Gold { get; set; }

    public SubscriptionData SubscriptionData { get; set; } = new();

    /// <summary>What he has in his purse is nobody else's business.</summary>
    public UserProfileData ForOthers() => new() { IsAdmin = IsAdmin, UserName = UserName, SubscriptionData = SubscriptionData };

    /// <summary>The profile of a guest.</summary>
    public static UserProfileData GetTouristProfileData(string userName) =>
        new() { UserName = userName, SubscriptionData = SubscriptionData.GetTouristProfileData() };
}
