using System.Text.Json;
using Pavuro.Client.Session;

namespace Pavuro.Client.Ads;

/// <summary>
/// Shows the ads of a mobile network. Loading takes a while, so one ad of each kind is always loaded in advance. Passes on the player's
/// consent.
/// </summary>
public sealed class MobileAds : IAdNetwork
{
    readonly Loader rewardedAd, interstitial;

    public MobileAds(IMobileAdSDK sdk)
    {
        sdk.Initialize(ConsentData.Read(AndroidPluginBridge.GetAdConsent()));
        (BriefSeconds, IsPlaceholder) = sdk is IAdNetwork own ? (own.BriefSeconds, own.IsPlaceholder) : (null, false);
        (rewardedAd, interstitial) = (new(sdk, true, IsPlaceholder), new(sdk, false, IsPlaceholder));
    }

    public float? BriefSeconds { get; }

    public bool IsPlaceholder { get; }

    public bool IsReady(bool rewarded) => !rewardedAd.IsHandlingRequest && !interstitial.IsHandlingRequest;

    public void Show(bool rewarded, Action<RewardedAdResult> ended)
    {
        if (IsReady(rewarded))
            (rewarded ? rewardedAd : interstitial).Show(ended);
        else
            ended(RewardedAdResult.ErrorClient);
    }

    sealed class Loader
    {
        readonly IMobileAdSDK sdk;
        readonly bool isRewarded, isPlaceholder;
        IMobileAd? loaded;
        bool isLoading;
        Action<RewardedAdResult>? asker;

        internal Loader(IMobileAdSDK sdk, bool isRewarded, bool isPlaceholder)
        {
            (this.sdk, this.isRewarded, this.isPlaceholder) = (sdk, isRewarded, isPlaceholder);
            Load();
        }

        internal bool IsHandlingRequest => asker is not null;

        internal void Show(Action<RewardedAdResult> ended)
        {
            asker = ended;
            if (loaded is not null)
                Present();
            else if (!isLoading)
                Load();
        }

        void Load()
        {
            isLoading = true;
            if (!isPlaceholder)
                StatsWrapper.Count(isRewarded ? "Ad.RewardedLoad" : "Ad.InterstitialLoad", 1);
            sdk.Load(isRewarded, OnLoaded);
        }

        /// <summary>
        /// Shows the ad immediately if it was requested in the meantime. If loading failed, the next request tries again.
        /// </summary>
        void OnLoaded(IMobileAd? ad)
        {
            (isLoading, loaded) = (false, ad);
            if (asker is not null && ad is not null)
                Present();
            else if (ad is null)
                Finish(RewardedAdResult.ErrorInternal);
        }

        void Present()
        {
            var ad = loaded!;
            loaded = null;
            ad.Show(result =>
            {
                Finish(result);
                Load();
            });
        }

        void Finish(RewardedAdResult result)
        {
            var told = asker;
            asker = null;
            told?.Invoke(result);
        }
    }
}

/// <summary>A mobile ad network.</summary>
public interface IMobileAdSDK
{
    void Initialize(ConsentData consent);

    /// <param name="loaded">Gets an ad that can be shown once, or null if there is none.</param>
    void Load(bool rewarded, Action<IMobileAd?> loaded);
}

public interface IMobileAd
{
    /// <param name="closed">Called once, with the result.</param>
    void Show(Action<RewardedAdResult> closed);
}

/// <summary>
/// The player's consent as stored by the mobile application, with these names as JSON keys. The defaults are the most restrictive.
/// </summary>
public sealed class ConsentData
{
    public bool isAmerican = true, isEuropean = true, isChild, hasConsented;

    /// <summary>Whether ads can be personalized.</summary>
    public bool HasConsented => !isEuropean && !isAmerican || hasConsented && !(isEuropean && isChild);

    public bool DoTagForChildDirectedTreatment => isChild && isAmerican;

    public bool TagForUnderAgeOfConsent => isChild && isEuropean;

    internal static ConsentData Read(string json)
    {
        try
        {
            return json.Length > 0 ? JsonText.Read<ConsentData>(json) : new();
        }
        catch (JsonException)
        {
            Log.Error("Consent data not set. Using default consent");
            return new();
        }
    }
}
