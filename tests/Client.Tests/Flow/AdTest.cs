/*
 * Puts scripted ad networks under the ad manager of a running game and checks which results reach
 * the caller and which windows stay open. A test usually sets the network's answer and calls Ask,
 * which requests a rewarded ad and collects its result in a shared list. The constructor must have
 * joined a game and installed the network before that. The nested test doubles keep the callbacks
 * they receive, so that a test can answer late, twice or not at all. The results are compared by
 * position, so the order of the requests matters.
 */
using Pavuro.Client.Ads;
using Pavuro.Client.Avatars;
using Pavuro.Client.Cameras;
using Pavuro.Client.Flow;
using Pavuro.Client.Progression;
using Pavuro.Client.ProgressionScreens;
using Pavuro.Client.Roles;
using Pavuro.Client.Session;
using Pavuro.Client.Tests.Session;
using Pavuro.Client.UI;
using Pavuro.Engine;
using Pavuro.Foundation;
using Pavuro.Model;

namespace Pavuro.Client.Tests.Flow;

/// <summary>Whatever an ad network does, each callback is called exactly once, and the game continues.</summary>
public sealed class AdTest : IDisposable
{
    readonly RunningGame run = new();
    readonly Network network = new();
    /// <summary>
    /// Grows with each result during a test. Later checks skip the entries that were compared
    /// before, so an extra callback makes them fail.
    /// </summary>
    readonly List<RewardedAdResult> told = [];

    public AdTest()
    {
        run.Join();
        // Ads reads the manager from the game's static state, so the network is replaced after the
        // game reports that it is initialized.
        run.Until(() => QBGameControllerBase.IsInitialized);
        Ads.Network = network;
    }

    static AdManager Ads => (AdManager)QBGameControllerBase.AdManager!;

    static UIStack Stack => Scenes.FindFirst<UIStack>()!;

    /// <summary>
    /// Leaves out the first two names on the stack. An empty result means that the test left no
    /// further window behind.
    /// </summary>
    static IEnumerable<string> Windows => Stack.Names.Skip(2);

    public void Dispose() => run.Dispose();

    [Fact]
    public void RewardedAd_EndsInAnyWay_CallsBackOnce()
    {
        // Fails immediately.
        network.Answer = RewardedAdResult.ErrorInternal;
        // The network answers within Show, so the result must be there without running a single
        // frame.
        Ask();
        Assert.Equal([RewardedAdResult.ErrorInternal], told);
        // The popup may outlast the callback. It must be gone before the next request, or the
        // search below could find the old one.
        run.Until(() => Scenes.FindFirst<ShowingAdsPopup>() is null);

        // No response until the player skips the ad. The response then comes too late.
        network.Answer = null;
        Ask();
        Assert.True(MainCameraManager.Mute);
        // A second request while an ad is open is refused at once with ErrorClient. The first one
        // stays pending, so told has two entries here, not three.
        Ask();
        Assert.Equal(RewardedAdResult.ErrorClient, told[1]);
        var popup = Scenes.FindFirst<ShowingAdsPopup>()!;
        run.Frames(2);
        Assert.False(popup.Button.Object.IsActive);
        // The skip button is still hidden after two frames. A timeout of 0 brings it up without a
        // real wait.
        popup.TimeoutTime = 0;
        run.Until(() => popup.Button.IsInteractable);
        popup.Button.Click();
        // The skip has already reported ErrorTimeout as the third result. This late reward must be
        // dropped, or the next check would find two entries.
        network.End!(RewardedAdResult.RewardUnlocked);
        Assert.Equal([RewardedAdResult.ErrorTimeout], told.Skip(2));

        // Another window covers the ad when it ends.
        Ask();
        // The question lies above the ad popup. The result is held back while it is open, so the
        // count stays at 3 until it is popped.
        var question = Stack.FindAbove<IModalPopupCreator>()!.Create("Really?", null, "");
        network.End!(RewardedAdResult.RewardUnlocked);
        run.Frames(2);
        Assert.Equal(3, told.Count);
        question.Pop();
        run.Frames(2);
        Assert.Equal([RewardedAdResult.RewardUnlocked], told.Skip(3));

        // All popups are closed.
        Ask();
        // The network never answers here. Removing the popup itself has to end the request with
        // ErrorInternal and turn the sound back on.
        Stack.PopGroups(UIGroupFlags.Popup);
        Assert.Equal([RewardedAdResult.ErrorInternal], told.Skip(4));
        Assert.False(MainCameraManager.Mute);
        Assert.Empty(Windows);
        Assert.Empty(run.TakeErrors());
    }

    [Fact]
    public void RewardedAd_Watched_DelaysOtherAds()
    {
        // With a TimeOut of 0, even an ad that ends immediately has reached the limit, and
        // TimedOutAdIsSuccess turns its result into a reward.
        Ads.InitializeAdConfigSettings(
            new(QBGameControllerBase.Game.EmbeddedSiteConfigData, TimedOutAdIsSuccess: true, TimeOut: 0, PauseAfterRewardedAd: 60));
        Assert.True(Ads.ReadyForInterstitialAdRequest);
        // The ad took so long that it counts as watched, whatever the network reports.
        network.Answer = RewardedAdResult.RewardNotUnlocked;
        Ask();
        Assert.Equal([RewardedAdResult.RewardUnlocked], told);
        // The pause after a rewarded ad holds back interstitial ads, but not another rewarded one.
        Assert.Equal((true, false), (Ads.ReadyForRewardedAdRequest, Ads.ReadyForInterstitialAdRequest));
        Assert.InRange(Ads.TimeSinceLastAd, TimeSpan.Zero, TimeSpan.FromMinutes(1));
    }

    [Theory]
    [InlineData(RewardedAdResult.ErrorInternal, true)]
    [InlineData(RewardedAdResult.RewardNotUnlocked, true)]
    [InlineData(null, false)]
    public void Revive_AdFails_PlayerStillRespawns(RewardedAdResult? answer, bool isTold)
    {
        // The first two cases are answered within Show and lead to a notification. With null the
        // ad stays open until the test skips it, and no notification is expected: one left open
        // would show up in Windows at the end.
        network.Answer = answer;
        QBGameControllerBase.PlayModeUI!.InLobbyState = false;
        var avatar = QBGameControllerBase.LocalPlayer.PlayAvatar!;
        run.Until(() => QBGameControllerBase.SpawnRoleDataMediatorLocal.ReviveState.Value.CanSafelySpawn);
        avatar.InteractableLocal.TakeDamage(1000, null, PlayerKilledByType.Environmental);
        run.Until(() => Scenes.FindFirst<ReviveUIHandler>() is not null);
        Scenes.FindFirst<ReviveUIHandler>()!.WatchAdButton.Click();
        if (answer is null)
            Scenes.FindFirst<ShowingAdsPopup>()!.OnSkip();
        run.Frames(2);
        if (isTold)
            Stack.Close(Scenes.FindFirst<NotificationPopup>()!.Object);
        // No reward was earned, so the player takes the ordinary way back and must still reach
        // Playing.
        Scenes.FindFirst<DeathUIBoostMenuController>()!.OnRespawn();
        run.Until(() => avatar.CurrentState == AvatarRuntimeState.Playing);
        run.Frames(2);
        Assert.Empty(Windows);
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>The offer only ends when the time is up.</summary>
    [Fact]
    public void TierTrial_AdSkipped_PlayerCanStillDecide()
    {
        GamePassesManager.UpdatePlayerPlanetData(new() { PreviewGamePassTier = GamePassTier.Tier1 });
        var offer = Scenes.FindFirst<KeepOffer>()!.Template.Copy();
        Stack.Push(offer, UIPushOption.None, null, UIGroupFlags.SceneObjectUI);
        int continued = 0;
        offer.Get<KeepOfferHandler>()!.Initialize(() => continued++);
        run.Frames(1);
        network.Answer = null;
        offer.Get<KeepOfferHandler>()!.WatchAdButton.Click();
        Scenes.FindFirst<ShowingAdsPopup>()!.OnSkip();
        run.Frames(2);
        // Skipping the ad is not a decision, so the offer must not have called back yet.
        Assert.Equal(0, continued);
        Stack.Close(Scenes.FindFirst<NotificationPopup>()!.Object);
        // Ends the offer. A count of exactly 1 shows that neither the skipped ad nor the closed
        // notification continued the game as well.
        QBGameControllerBase.GameEventManager.AvatarCommandsPlayMode.ReviveTimeElapsed();
        Assert.Equal(1, continued);
        Assert.Empty(run.TakeErrors());
    }

    [Fact]
    public void WaitPopup_NoResponse_CanBeClosed()
    {
        var (wait, hasGivenUp) = (Stack.FindAbove<IModalPopupCreator>()!.Create(), false);
        wait.Canceled += () => hasGivenUp = true;
        run.Frames(2);
        Assert.False(wait.LeaveButton.Object.ActiveSelf);
        // The leave button is hidden at first. A delay of 0 makes it usable without a real wait.
        wait.CancelDelay = 0;
        run.Until(() => wait.LeaveButton.IsInteractable);
        wait.LeaveButton.Click();
        Assert.True(hasGivenUp);
        Assert.Empty(Windows);
    }

    /// <summary>One ad is loaded before the first request, and another after each ad.</summary>
    [Fact]
    public void MobileAds_SlowNetwork_AreLoadedInAdvance()
    {
        var sdk = new Phone();
        Ads.Network = new MobileAds(sdk);
        // Both loads start before any request. Index 0 belongs to the rewarded ad, since
        // delivering it serves the waiting request below.
        Assert.Equal(2, sdk.Loads.Count);
        // The ad isn't loaded yet. It is shown as soon as it arrives.
        Ask();
        Assert.Empty(told);
        sdk.Loads[0](sdk);
        sdk.Close!(RewardedAdResult.RewardNotUnlocked);
        Assert.Equal([RewardedAdResult.RewardNotUnlocked], told);
        // Loading the next ad failed, so the next request tries again.
        Assert.Equal(3, sdk.Loads.Count);
        // Null stands for a failed load. Index 3 exists only if the next request has started
        // another load.
        sdk.Loads[2](null);
        Ask();
        sdk.Loads[3](null);
        Assert.Equal([RewardedAdResult.ErrorInternal], told.Skip(1));
        Assert.True(Ads.ReadyForRewardedAdRequest);
        Assert.Equal((false, false), (sdk.Consent!.HasConsented, sdk.Consent.TagForUnderAgeOfConsent));
    }

    [Fact]
    public void Ads_ClientEmbeddedInPage_AreShownByPage()
    {
        BrowserComm.EnableExternalCall = true;
        var own = new Network();
        Ads.Network = new PageAds(QBGameControllerBase.Game.EmbeddedSiteConfigData, own);
        Assert.True(Ads.ReadyForRewardedAdRequest);
        Ask();
        // The page hasn't answered yet, so the request went to the wrapped network. End would be
        // null otherwise.
        own.End!(RewardedAdResult.RewardUnlocked);
        told.Clear();
        // The numbers are the callback ids of the calls to the page, counted from 0. Call 0 learns
        // that no ad is available and call 1 gets unreadable text, after which rewarded ads must
        // still be on offer.
        Answer(0, "{\\\"adAvailable\\\":false}");
        Answer(1, "what?");
        Assert.Equal((true, false), (Ads.ReadyForRewardedAdRequest, Ads.ReadyForInterstitialAdRequest));
        Ask();
        Answer(2, "{\\\"status\\\":true}");
        Ask();
        Answer(3, "{\\\"status\\\":false}");
        Assert.Equal([RewardedAdResult.RewardUnlocked, RewardedAdResult.RewardNotUnlocked], told);

        // The data is JSON inside a JSON string, hence the doubly escaped quotes. Call 2 receives
        // {"callbackId":2,"data":"{\"status\":true}"}.
        static void Answer(int call, string answer) =>
            Scenes.FindFirst<BrowserComm>()!.ExternalCallback($$"""{"callbackId":{{call}},"data":"{{answer}}"}""");
    }

    /// <summary>They would spoil the numbers of real ads.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Placeholder_Watched_DoesNotCount(bool isMobile)
    {
        var statistics = new Statistics();
        StatsWrapper.Initialize(false, new() { IsEnabled = true }, statistics);
        Ads.Network = isMobile ? new MobileAds(new HouseAds()) : new HouseAds();
        Ask();
        run.Until(() => told.Count == 1);
        Assert.Empty(statistics.Names);
        // The same request through a network that isn't a placeholder is counted, which proves
        // that the empty list above wasn't due to broken counting.
        network.Answer = RewardedAdResult.RewardUnlocked;
        Ads.Network = network;
        Ask();
        Assert.Equal(["Ad.RewardRequest", "Ad.RewardRequest.None", "Ad.RewardedFinished", "Ad.RewardedFinished.None",
            "Ad.RewardedFinished.None.Success", "Ad.RewardedShown"], statistics.Names);
    }

    void Ask() => Ads.RequestRewardedAd(told.Add, AdContext.None);

    sealed class Statistics : IStatisticsClient
    {
        /// <summary>The counted names that begin with "Ad", for all platforms.</summary>
        public List<string> Names { get; } = [];

        public void PostCount(string name, int count)
        {
            // Keeps one prefix and cuts its first three characters, so ".u.Ad.RewardRequest"
            // becomes "Ad.RewardRequest". Other names are ignored.
            if (name.StartsWith(".u.Ad", StringComparison.Ordinal))
                Names.Add(name[3..]);
        }

        public void PostValue(string name, float value)
        {
        }
    }

    sealed class Network : IAdNetwork
    {
        /// <summary>Null for no response.</summary>
        public RewardedAdResult? Answer { get; set; }

        public Action<RewardedAdResult>? End { get; private set; }

        public bool IsReady(bool rewarded) => true;

        public void Show(bool rewarded, Action<RewardedAdResult> ended)
        {
            // Stored before answering, so that a test can call it later or a second time.
            End = ended;
            if (Answer is { } answer)
                ended(answer);
        }
    }

    /// <summary>
    /// Plays both the SDK and the ad it delivers, so a test passes the object itself to a load
    /// callback and then ends the ad with Close.
    /// </summary>
    sealed class Phone : IMobileAdSDK, IMobileAd
    {
        public List<Action<IMobileAd?>> Loads { get; } = [];

        public ConsentData? Consent { get; private set; }

        public Action<RewardedAdResult>? Close { get; private set; }

        public void Initialize(ConsentData consent) => Consent = consent;

        public void Load(bool rewarded, Action<IMobileAd?> loaded) => Loads.Add(loaded);

        public void Show(Action<RewardedAdResult> closed) => Close = closed;
    }
}
