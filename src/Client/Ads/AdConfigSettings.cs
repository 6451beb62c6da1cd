namespace Pavuro.Client.Ads;

/// <summary>The server's settings for ads.</summary>
/// <param name="Site">The website that embeds the client.</param>
/// <param name="TimedOutAdIsSuccess">Whether an ad that times out counts as watched.</param>
/// <param name="TimeOut">Seconds until an ad times out.</param>
/// <param name="PauseAfterRewardedAd">Seconds after a rewarded ad during which no other ad is shown.</param>
public sealed record AdConfigSettings(EmbeddedSiteConfigData Site, bool TimedOutAdIsSuccess, int TimeOut, int PauseAfterRewardedAd);
