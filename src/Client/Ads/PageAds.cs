using System.Text.Json;
using Pavuro.Client.Session;

namespace Pavuro.Client.Ads;

/// <summary>
/// Where the client lies within a web page, the page shows advertisements. It is asked now and then whether it has any.
/// </summary>
/// <param name="own">Shown as long as no page has answered.</param>
public sealed class PageAds(EmbeddedSiteConfigData site, IAdNetwork own) : IAdNetwork
{
    /// <summary>Seconds for which an answer holds.</summary>
    const double RefreshTime = 60;

    double askedAt = double.NegativeInfinity;
    bool hasInterstitial = true, hasRewardedAd = true, hasAnswered;

    public float? BriefSeconds => hasAnswered ? null : own.BriefSeconds;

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
            Log.Warning("The page's answer about advertisements can't be read.");
            return new();
        }
    }

    sealed class PageAnswer
    {
        /// <summary>Who can't make himself understood may have one all the same.</summary>
        public bool adAvailable = true;

        /// <summary>The player has watched it.</summary>
        public bool status = false;
    }
}
