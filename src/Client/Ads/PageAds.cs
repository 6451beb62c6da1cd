using System.Text.Json;
using Pavuro.Client.Session;

namespace Pavuro.Client.Ads;

/// <summary>Shows ads of the web page that embeds the client. Asks the page regularly whether it has any.</summary>
/// <param name="own">Shows ads until the page has responded.</param>
public sealed class PageAds(EmbeddedSiteConfigData site, IAdNetwork own) : IAdNetwork
{
    /// <summary>Seconds for which a response is valid.</summary>
    const double RefreshTime = 60;

    double askedAt = double.NegativeInfinity;
    bool hasInterstitial = true, hasRewardedAd = true, hasAnswered;

    public float? BriefSeconds => hasAnswered ? null : own.BriefSeconds;

    public bool IsPlaceholder => !hasAnswered && own.IsPlaceholder;

    public bool IsReady(bool rewarded)
    {
        if (Time.Real - askedAt >= RefreshTime)
        {
            askedAt = Time.Real;
            BrowserComm.ToJavaScript.ExternalCall("requestVideoAd",
                (isAnswer, json) => (hasAnswered, hasInterstitial) = (true, isAnswer && Read(json).adAvailable));
            BrowserComm.ToJavaScript.ExternalCall("requestRewardedVideoAd",
                (isAnswer, json) => (hasAnswered, hasRewardedAd) = (true, isAnswer && Read(json).adAvailable));
        }
        return rewarded ? hasRewardedAd : hasInterstitial;
    }

    public void Show(bool rewarded, Action<RewardedAdResult> ended)
    {
        if (!site.AllowsFallbackAds)
            ended(rewarded ? RewardedAdResult.RewardNotUnlocked : RewardedAdResult.RewardUnlocked);
        else if (!hasAnswered)
            own.Show(rewarded, ended);
        else if (rewarded)
            BrowserComm.ToJavaScript.ExternalCall("showRewardedVideoAd",
                (isAnswer, json) =>
                    ended(isAnswer && Read(json).status ? RewardedAdResult.RewardUnlocked : RewardedAdResult.RewardNotUnlocked));
        else
            BrowserComm.ToJavaScript.ExternalCall("showVideoAd", (_, _) => ended(RewardedAdResult.RewardUnlocked));
    }

    static PageAnswer Read(string json)
    {
        try
        {
            return JsonText.Read<PageAnswer>(json);
        }
        catch (JsonException)
        {
            Log.Warning("Couldn't read the page's response about ads");
            return new();
        }
    }

    sealed class PageAnswer
    {
        /// <summary>By default true, because a page with an unreadable response may still have an ad.</summary>
        public bool adAvailable = true;

        /// <summary>Whether the player has watched it.</summary>
        public bool status = false;
    }
}
