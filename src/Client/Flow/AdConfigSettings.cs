namespace Pavuro.Client.Flow;

/// <summary>How the server wants advertisements to be handled.</summary>
/// <param name="TimedOutAdIsSuccess">An advertisement that doesn't come counts as seen.</param>
/// <param name="TimeOut">Seconds after which it doesn't come any more.</param>
/// <param name="PauseAfterRewardedAd">How long no other follows on a rewarded one.</param>
public sealed record AdConfigSettings(bool TimedOutAdIsSuccess, int TimeOut, int PauseAfterRewardedAd);
