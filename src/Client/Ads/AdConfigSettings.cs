namespace Pavuro.Client.Ads;

/// <summary>How the server wants advertisements to be handled.</summary>
/// <param name="Site">Where the client is shown.</param>
/// <param name="TimedOutAdIsSuccess">An advertisement that doesn't come counts as seen.</param>
/// <param name="TimeOut">Seconds after which it doesn't come any more.</param>
/// <param name="PauseAfterRewardedAd">How long no other follows on a rewarded one.</param>
public sealed record AdConfigSettings(EmbeddedSiteConfigData Site, bool TimedOutAdIsSuccess, int TimeOut, int PauseAfterRewardedAd);
