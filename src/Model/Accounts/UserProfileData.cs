namespace Pavuro.Model;

/// <summary>A player's account as other players may know it.</summary>
public sealed class UserProfileData
{
    public bool IsAdmin { get; set; }

    public string UserName { get; set; } = "";

    public int Gold { get; set; }

    public SubscriptionData SubscriptionData { get; set; } = new();

    /// <summary>The profile of a guest.</summary>
    public static UserProfileData GetTouristProfileData(string userName) =>
        new() { UserName = userName, SubscriptionData = SubscriptionData.GetTouristProfileData() };
}
