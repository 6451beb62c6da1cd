using Pavuro.Client.Ads;
using Pavuro.Client.Session;

namespace Pavuro.Spare;

/// <summary>Shows an advertisement between two steps, unless the previous one was shown too recently.</summary>
public sealed class TouristAdStateHandler
{
    /// <summary>Minimum seconds between two advertisements.</summary>
    const double AdRateLimit = 120;

    double shownAt = double.NegativeInfinity;

    /// <param name="goOn">Called immediately if there is no advertisement, and otherwise at its end, whatever the result.</param>
    public void ShowAd(Action goOn)
    {
        if (QBGameControllerBase.AdManager is not { ReadyForInterstitialAdRequest: true } ads || Time.Real - shownAt < AdRateLimit)
        {
            goOn();
            return;
        }
        ads.RequestInterstitial(_ =>
        {
            shownAt = Time.Real;
            goOn();
        }, AdContext.TouristPromotion);
    }
}
