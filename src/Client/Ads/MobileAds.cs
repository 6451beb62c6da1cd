using System.Text.Json;
using Pavuro.Client.Session;

namespace Pavuro.Client.Ads;

/// <summary>
/// On a phone advertisements come from a network that takes its time, so one of each kind is always loaded before anybody asks for it. What
/// the player has agreed to goes along.
/// </summary>
public sealed class MobileAds : IAdNetwork
{
    readonly Loader rewardedAd, interstitial;

    public MobileAds(IMobileAdSDK sdk)
    {
        sdk.Initialize(ConsentData.Read(AndroidPluginBridge.GetAdConsent()));
        (rewardedAd, interstitial) = (new(sdk, true), new(sdk, false));
        BriefSeconds = (sdk as IAdNetwork)?.BriefSeconds;
    }

    public float? BriefSeconds { get; }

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
        readonly bool isRewarded;
        IMobileAd? loaded;
        bool isLoading;
        Action<RewardedAdResult>? asker;

        internal Loader(IMobileAdSDK sdk, bool isRewarded)
        {
            (this.sdk, this.isRewarded) = (sdk, isRewarded);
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
            StatsWrapper.Count(isRewarded ? "Ad.RewardedLoad" : "Ad.InterstitialLoad", 1);
            sdk.Load(isRewarded, OnLoaded);
        }

        /// <summary>Who has asked meanwhile gets it at once. If there is none, only the next who asks has it tried again.</summary>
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

/// <summary>A phone's network of advertisements.</summary>
public interface IMobileAdSDK
{
    void Initialize(ConsentData consent);

    /// <param name="loaded">Gets one that can be shown once, or null when there is none.</param>
    void Load(bool rewarded, Action<IMobileAd?> loaded);
}

public interface IMobileAd
{
    /// <param name="closed">Told once: what has become of the reward, or that it couldn't be shown.</param>
    void Show(Action<RewardedAdResult> closed);
}

/// <summary>
/// What the application on the phone knows of the player, under these names. Whoever hasn't said anything counts as careful.
/// </summary>
public sealed class ConsentData
{
    public bool isAmerican = true, isEuropean = true, isChild, hasConsented;

    /// <summary>Advertisements may be chosen for him.</summary>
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
