using Pavuro.Client.Ads;

namespace Pavuro.Spare;

/// <summary>The advertisements of a site on whose pages the game is shown.</summary>
public interface IAdSDK
{
    /// <summary>Begins to load what it needs.</summary>
    void PreInit(Action onReady);

    /// <summary>Whether it can be used.</summary>
    bool TryInitialize();

    /// <param name="onFinished">Told once.</param>
    void ShowInterstitial(Action<InterstitialAdResult> onFinished);

    /// <inheritdoc cref="ShowInterstitial"/>
    void ShowRewardedAd(Action<RewardedAdResult> onFinished);
}

/// <summary>Whose they are.</summary>
public enum EmbeddedSiteAdSDKType
{
    CrazyGames = 0,
    SpilGames = 1,
    Poki = 2,
    GameDistribution = 3,
}
