/*
 * Holds a player's profile and builds reduced versions of it for other players and for tourists.
 */
namespace Pavuro.Model;

/// <summary>A player's public data and gold.</summary>
public sealed class UserProfileData
{
    public bool IsAdmin { get; set; }

    public string UserName { get; set; } = "";

    /// <summary>
    /// Stays 0 in the results of ForOthers and GetTouristProfileData, so 0 can also mean that it
    /// was left out.
    /// </summary>
    public int Gold { get; set; }

    public SubscriptionData SubscriptionData { get; set; } = new();

    /// <summary>Omits the gold, which is private.</summary>
    public UserProfileData ForOthers() => new() { IsAdmin = IsAdmin, UserName = UserName, SubscriptionData = SubscriptionData };

    public static UserProfileData GetTouristProfileData(string userName) =>
        new() { UserName = userName, SubscriptionData = SubscriptionData.GetTouristProfileData() };
}
