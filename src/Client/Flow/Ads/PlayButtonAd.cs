using Pavuro.Client.Ads;
using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.Flow;

/// <summary>The advertisement between the lobby and play, where whoever runs the server wants one.</summary>
static class PlayButtonAd
{
    /// <summary>Pressing "Play" now leads to it.</summary>
    internal static bool IsNext => QBClientSettings.PlayButtonAdsEnabled
        && QBGameControllerBase.Game.EmbeddedSiteConfigData.ShowPlayButtonAd && QBGameControllerBase.EditModeUI is null
        && QBGameControllerBase.AdManager is { ReadyForInterstitialAdRequest: true };

    /// <param name="place">Where the player pressed: if that is gone meanwhile, nothing follows.</param>
    /// <param name="goOn">However it ends.</param>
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
