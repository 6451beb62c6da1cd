using System.Text.Json;
using Pavuro.Client.Session;

namespace Pavuro.Client.Ads;

/// <summary>Where the client lies within a web page, the page shows advertisements. It is asked now and then whether it has any.</summary>
public sealed class PageAds(EmbeddedSiteConfigData site) : IAdNetwork
{
    /// <summary>Seconds for which an answer holds.</summary>
    const double RefreshTime = 60;

    double askedAt = double.NegativeInfinity;
    bool hasInterstitial = true, hasRewardedAd = true;

    public bool IsReady(bool rewarded)
    {
        if (Time.Real - askedAt >= RefreshTime)
        {
            askedAt = Time.Real;
            BrowserComm.ToJavaScript.ExternalCall("requestVideoAd",
                (isAnswer, json) => hasInterstitial = isAnswer && Read(json).adAvailable);
            BrowserComm.ToJavaScript.ExternalCall("requestRewardedVideoAd",
                (isAnswer, json) => hasRewardedAd = isAnswer && Read(json).adAvailable);
        }
        return rewarded ? hasRewardedAd : hasInterstitial;
    }

    public void Show(bool rewarded, Action<RewardedAdResult> ended)
    {
        if (!site.AllowsFallbackAds)
            ended(rewarded ? RewardedAdResult.RewardNotUnlocked : RewardedAdResult.RewardUnlocked);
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
