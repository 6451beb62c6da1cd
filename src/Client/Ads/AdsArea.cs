using Pavuro.Client.Session;

namespace Pavuro.Client.Ads;

/// <summary>What players are shown to buy or to visit, and what they get for looking at it.</summary>
public sealed class AdsArea : GameArea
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

/// <summary>Invites guests over to the sister site.</summary>
/// <param name="Frequency">In percent.</param>
public sealed record OrvySettings(int Frequency, string Url, bool Redirect);

/// <summary>Invites players to subscribe.</summary>
/// <param name="Interval">In seconds.</param>
public sealed record ElitePromotionSettings(bool Enabled, int Interval);
