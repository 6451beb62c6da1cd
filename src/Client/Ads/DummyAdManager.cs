namespace Pavuro.Client.Ads;

/// <summary>For builds without advertisements, like this one: what others have to watch one for is free.</summary>
public sealed class DummyAdManager : IAdManager
{
    public AdConfigSettings? Settings { get; private set; }

    public string RewardedAdNotAvailableText => TM._("Ads not set up for this build target.");

    public void InitializeAdConfigSettings(AdConfigSettings settings) => Settings = settings;

    public void RequestRewardedAd(Action<RewardedAdResult> callback, AdContext context) => callback(RewardedAdResult.RewardUnlocked);
}
