using Pavuro.Client.Ads;
using Pavuro.Client.Session;

namespace Pavuro.Spare;

/// <summary>Puts an advertisement between two steps, but none too soon after the last that it has shown.</summary>
public sealed class TouristAdStateHandler
{
    /// <summary>Seconds from one to the next.</summary>
    const double AdRateLimit = 120;

    double shownAt = double.NegativeInfinity;

    /// <param name="goOn">At once when there is none, or however it ends.</param>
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
