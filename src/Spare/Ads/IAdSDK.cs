using Pavuro.Client.Ads;

namespace Pavuro.Spare;

/// <summary>The advertisement SDK of a website that embeds the game.</summary>
public interface IAdSDK
{
    /// <summary>Starts loading the SDK.</summary>
    void PreInit(Action onReady);

    /// <summary>Returns whether the SDK is usable.</summary>
    bool TryInitialize();

    /// <param name="onFinished">Called once.</param>
    void ShowInterstitial(Action<InterstitialAdResult> onFinished);

    /// <inheritdoc cref="ShowInterstitial"/>
    void ShowRewardedAd(Action<RewardedAdResult> onFinished);
}

/// <summary>The provider of an SDK.</summary>
public enum EmbeddedSiteAdSDKType
{
    CrazyGames = 0,
    SpilGames = 1,
    Poki = 2,
    GameDistribution = 3,
}
