/*
 * Takes an ad from request to callback. Both request methods wrap their arguments in a RunningAd
 * for Request, which opens the mode's screen and then starts the network's ad. End only stores the
 * result and closes the screen; the closing of the screen leads to Answer, which frees the
 * manager, notes the time, counts statistics and calls the callback. End and Answer ignore an ad
 * that is no longer the running one.
 */
using Pavuro.Client.Session;

namespace Pavuro.Client.Ads;

/// <summary>Requests ads from a network. Shows only one at a time, with pauses between them, and calls each callback once.</summary>
public sealed class AdManager(IAdNetwork network) : IAdManager
{
    AdConfigSettings? settings;
    RunningAd? running;
    double lastRewarded = double.NegativeInfinity, lastInterstitial = double.NegativeInfinity, lastSeenRewardedAd = double.NegativeInfinity;

    /// <summary>The source of the ads.</summary>
    public IAdNetwork Network { get; set; } = network;

    public string RewardedAdNotAvailableText => TM._("Unable to display rewarded ad. Please try again later.");

    public TimeSpan TimeSinceLastAd => Since(Math.Max(lastRewarded, lastInterstitial));

    public TimeSpan TimeSinceLastInterstitial => Since(lastInterstitial);

    public TimeSpan TimeSinceLastRewarded => Since(lastRewarded);

    public bool ReadyForRewardedAdRequest => !IsShowing && Network.IsReady(rewarded: true);

    /// <summary>
    /// Before the settings arrive, the pause is 0. Without a watched ad, the time since it is
    /// infinite, so the pause never blocks the first request.
    /// </summary>
    public bool ReadyForInterstitialAdRequest =>
        !IsShowing && Time.Real - lastSeenRewardedAd >= (settings?.PauseAfterRewardedAd ?? 0) && Network.IsReady(rewarded: false);

    static IAdUIManager? Screen => SessionState.Find<IAdUIManager>();

    /// <summary>An ad doesn't block others if its screen was closed together with the other screens of the mode.</summary>
    bool IsShowing => running is not null && Screen is { AdShowing: true };

    public void InitializeAdConfigSettings(AdConfigSettings settings) => this.settings = settings;

    public void RequestRewardedAd(Action<RewardedAdResult> callback, AdContext context) =>
        Request(new(callback, context, IsRewarded: true, Network.IsPlaceholder));

    /// <summary>
    /// The cast relies on both enums having the same errors as values 0 to 2. RewardUnlocked (3)
    /// and RewardNotUnlocked (4) both become Done.
    /// </summary>
    public void RequestInterstitial(Action<InterstitialAdResult> callback, AdContext context) =>
        Request(new(result => callback(result < RewardedAdResult.RewardUnlocked ? (InterstitialAdResult)result : InterstitialAdResult.Done),
            context, IsRewarded: false, Network.IsPlaceholder));

    /// <summary>
    /// Negative infinity stands for no ad yet. TimeSpan.FromSeconds would throw an exception for an
    /// infinite value.
    /// </summary>
    static TimeSpan Since(double time) => double.IsFinite(time) ? TimeSpan.FromSeconds(Time.Real - time) : TimeSpan.MaxValue;

    void Request(RunningAd ad)
    {
        // A refused request leaves the running ad, the times and the statistics untouched.
        if (IsShowing)
        {
            ad.Callback(RewardedAdResult.ErrorClient);
            return;
        }
        string request = ad.IsRewarded ? "RewardRequest" : "InterstitialRequest";
        Count(ad, request, $"{request}.{ad.Context}");
        QBGameControllerBase.OperationRequests.IncrementStatRequest(ad.IsRewarded
            ? IncrementStatRequestType.RewardedAdRequest
            : IncrementStatRequestType.InterstitialAdRequest, 0);
        // Must be set before the screen and the network get their callbacks, because End and
        // Answer drop calls for any other ad.
        running = ad;
        // While players wait to be revived, the world stays visible.
        float? briefSeconds = ad.Context is AdContext.Revive or AdContext.Reboost ? Network.BriefSeconds : null;
        // Without a screen, or if it isn't ready, the ad is answered at once; having no result, it
        // gives ErrorInternal.
        if (Screen?.Show(briefSeconds, () => End(ad, RewardedAdResult.ErrorTimeout), () => Answer(ad)) == true)
            Network.Show(ad.IsRewarded, result => End(ad, result));
        else
            Answer(ad);
    }

    /// <summary>Only the first result counts: the player may skip the ad before the network responds.</summary>
    void End(RunningAd ad, RewardedAdResult result)
    {
        if (ad != running || ad.Result is not null)
            return;
        // With a TimeOut of 30, a rewarded ad skipped after 35 seconds is rewarded, but after 20
        // seconds it gives ErrorTimeout. This replaces whatever result came in, errors included.
        bool countsAsSeen = ad.IsRewarded && settings is { TimedOutAdIsSuccess: true } && Time.Real - ad.StartedAt >= settings.TimeOut;
        ad.Result = countsAsSeen ? RewardedAdResult.RewardUnlocked : result;
        Screen?.Close();
    }

    /// <summary>Called when the ad's screen was closed, for any reason.</summary>
    void Answer(RunningAd ad)
    {
        if (ad != running)
            return;
        // Cleared before the callback, so that the callback can request the next ad, and a second
        // call for this ad does nothing.
        running = null;
        var result = ad.Result ?? RewardedAdResult.ErrorInternal;
        if (ad.IsRewarded)
            lastRewarded = Time.Real;
        else
            lastInterstitial = Time.Real;
        // Only a rewarded ad that was watched delays interstitials; failed ones just update
        // lastRewarded.
        if (ad.IsRewarded && result == RewardedAdResult.RewardUnlocked)
            lastSeenRewardedAd = Time.Real;
        string kind = ad.IsRewarded ? "Rewarded" : "Interstitial";
        bool wasSeen = result == RewardedAdResult.RewardUnlocked || !ad.IsRewarded && result == RewardedAdResult.RewardNotUnlocked;
        Count(ad, $"{kind}Finished", $"{kind}Finished.{ad.Context}", $"{kind}Finished.{ad.Context}.{(wasSeen ? "Success" : "Failure")}");
        if (wasSeen)
            Count(ad, $"{kind}Shown");
        ad.Callback(result);
    }

    static void Count(RunningAd ad, params ReadOnlySpan<string> names)
    {
        if (ad.IsPlaceholder)
            return;
        foreach (string name in names)
            StatsWrapper.Count("Ad." + name, 1);
    }

    /// <param name="Callback">Called with the result.</param>
    sealed record RunningAd(Action<RewardedAdResult> Callback, AdContext Context, bool IsRewarded, bool IsPlaceholder)
    {
        public double StartedAt { get; } = Time.Real;

        /// <summary>Null while the ad is running.</summary>
        public RewardedAdResult? Result { get; set; }
    }
}
