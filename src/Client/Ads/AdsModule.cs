using Pavuro.Client.Session;

namespace Pavuro.Client.Ads;

/// <summary>Handles ads and promotions, and the rewards for watching them.</summary>
public sealed class AdsModule : GameModule
{
    readonly AdManager adManager = new(new HouseAds());

    public IAdManager AdManager => adManager;

    public OrvySettings? OrvySettings { get; private set; }

    public ElitePromotionSettings? EliteSettings { get; private set; }

    public override void OnJoined(JoinAnswer answer)
    {
        if (QBGameControllerBase.GameSessionData is { embedded: true })
            adManager.Network = new PageAds(Game.EmbeddedSiteConfigData, new HouseAds());
        OrvySettings = new(answer.GuestPromotionShare, answer.GuestPromotionAddress, answer.GuestPromotionRedirects);
        EliteSettings = new(answer.ElitePromotionEnabled, answer.ElitePromotionInterval);
        AdManager.InitializeAdConfigSettings(new(Game.EmbeddedSiteConfigData, answer.AdTimeoutCounts, answer.AdTimeout, answer.AdPause));
    }
}

/// <summary>The promotion of the sister site for guests.</summary>
/// <param name="Frequency">In percent.</param>
public sealed record OrvySettings(int Frequency, string Url, bool Redirect);

/// <summary>The promotion of subscriptions.</summary>
/// <param name="Interval">In seconds.</param>
public sealed record ElitePromotionSettings(bool Enabled, int Interval);
