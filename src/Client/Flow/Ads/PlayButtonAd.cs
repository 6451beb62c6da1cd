using Pavuro.Client.Ads;
using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.Flow;

/// <summary>The ad between the lobby and play, if the server enables it.</summary>
static class PlayButtonAd
{
    /// <summary>Whether pressing "Play" leads to an ad now.</summary>
    internal static bool IsNext => QBClientSettings.PlayButtonAdsEnabled
        && QBGameControllerBase.Game.EmbeddedSiteConfigData.ShowPlayButtonAd && QBGameControllerBase.EditModeUI is null
        && QBGameControllerBase.AdManager is { ReadyForInterstitialAdRequest: true };

    /// <param name="place">The component that the player pressed. If it is destroyed meanwhile, nothing follows.</param>
    /// <param name="goOn">Called after the ad, whether it was shown or failed.</param>
    internal static void ShowBefore(Component place, Action goOn)
    {
        if (!IsNext)
        {
            goOn();
            return;
        }
        QBGameControllerBase.AdManager!.RequestInterstitial(_ =>
        {
            if (place != null)
                goOn();
        }, AdContext.PlayButtonAd);
    }
}
