using Pavuro.Client.Ads;
using Pavuro.Client.Roles;
using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.Flow;

/// <summary>
/// Shows promotions to players who return from death: guests are invited to create an account, others to become members. The server can
/// disable this. Part of the root of the play screens.
/// </summary>
public sealed class DeathPromotionController : Component
{
    SpawnRoleVariable<SpawnRoleModeType>? mode;

    /// <summary>Whether the player has died since the last promotion.</summary>
    bool isEligible;

    /// <summary>For guests. Has a <see cref="PromotionPopup"/> component.</summary>
    public required SceneObject TouristPromotionTemplate { get; set; }

    /// <summary>The same for guests who are invited to the sister site.</summary>
    public required SceneObject SisterPromotionTemplate { get; set; }

    /// <summary>The same for all other players.</summary>
    public required SceneObject ElitePromotionTemplate { get; set; }

    /// <summary>The same for players on another website.</summary>
    public required SceneObject EmbeddedPromotionTemplate { get; set; }

    /// <summary>Seconds of play before a guest sees an ad, and between two ads.</summary>
    public float TimeBeforeAdShown { get; set; } = 180;

    /// <summary>Seconds of play before players on another website are invited to ours.</summary>
    public float TimeBeforeEmbeddedPromotion { get; set; } = 60;

    /// <summary>Seconds of play since the last ad. For players with an account, also since the last promotion.</summary>
    public float Timer { get; set; }

    /// <summary>Whether continuing leads directly to an ad.</summary>
    public bool IsAdNext => IsAllowed && QBGameControllerBase.IsTouristSession && !InvitesGuests && IsAdDue;

    bool IsAllowed => isEligible && mode!.Value != SpawnRoleModeType.Playing && QBGameControllerBase.IsPlaying
        && QBGameControllerBase.EditModeUI is null;

    /// <summary>The website that embeds the client can also disable this.</summary>
    static bool InvitesGuests => QBClientSettings.ShowTouristPromotion
        && QBGameControllerBase.Game.EmbeddedSiteConfigData.ShowTouristPromotion && (HasAccountPage || IsSisterThere);

    static bool IsElitePromotionOn => !QBClientSettings.IsSubscriber && QBGameControllerBase.Game.EliteSettings is { Enabled: true }
        && QBGameControllerBase.GameSessionData is { eliteUpgradeURL.Length: > 0 };

    // Promotions are only shown if their page exists.

    static bool HasAccountPage =>
        QBGameControllerBase.GameSessionData is { signupURL.Length: > 0 } or { loginURL.Length: > 0 };

    static bool IsSisterThere => QBGameControllerBase.Game.OrvySettings is { Url.Length: > 0 };

    static bool IsEmbedded => QBGameControllerBase.GameSessionData is { embedded: true };

    bool IsAdDue => QBClientSettings.InterstitialsAdsEnabled && (Timer >= TimeBeforeAdShown || !QBGameControllerBase.IsTouristSession)
        && QBGameControllerBase.AdManager is { ReadyForInterstitialAdRequest: true };

    /// <param name="place">The component from which the player continues. If it is destroyed meanwhile, nothing follows.</param>
    /// <param name="goOn">Called immediately, or after the promotion. Gets whether there was a promotion, and whether it came with an
    /// ad.</param>
    public void TryShowPromotion(Component place, Action<bool, bool> goOn)
    {
        bool isTourist = QBGameControllerBase.IsTouristSession;
        if (!IsAllowed)
            goOn(false, false);
        else if (isTourist && InvitesGuests)
            Invite(IsSisterNext() ? SisterPromotionTemplate : TouristPromotionTemplate, AdContext.TouristPromotion);
        else if (isTourist && IsAdDue)
            ShowAd(AdContext.TouristInterstitialWithoutPromotion, () => GoOn(isInvited: false, withAd: true));
        else if (!isTourist && IsEmbedded && !QBClientSettings.IsSubscriber && Timer > TimeBeforeEmbeddedPromotion
            && QBGameControllerBase.Game.PavuroMainpageURL.Length > 0)
            Invite(EmbeddedPromotionTemplate, AdContext.RegisteredEmbeddedPromotion);
        else if (!isTourist && IsElitePromotionOn && Timer >= QBGameControllerBase.Game.EliteSettings!.Interval)
            Invite(ElitePromotionTemplate, AdContext.RegisteredElitePromotion);
        else
            goOn(false, false);

        void Invite(SceneObject template, AdContext context)
        {
            isEligible = false;
            bool withAd = IsAdDue;
            if (!isTourist)
                Timer = 0;
            var popup = template.Copy();
            // The popup is useless without the screen from which the player continues.
            FindAbove<IUIStack>()?.Push(popup, UIPushOption.Blocking, null, UIGroupFlags.Popup, opener: place.Object);
            popup.Get<PromotionPopup>()!.Initialize(withAd, seesAd =>
            {
                if (seesAd)
                    ShowAd(context, () => Leave(true));
                else
                    Leave(false);
            });

            void Leave(bool hasSeenAd)
            {
                FindAbove<IUIStack>()?.Close(popup);
                GoOn(isInvited: true, hasSeenAd);
            }
        }

        void GoOn(bool isInvited, bool withAd)
        {
            if (place != null)
                goOn(isInvited, withAd);
        }
    }

    protected override void OnEnable()
    {
        mode = QBGameControllerBase.SpawnRoleDataMediatorLocal.SpawnRoleMode;
        mode.OnChange += OnModeChange;
    }

    protected override void OnDisable() => mode!.OnChange -= OnModeChange;

    protected override void Update()
    {
        if (QBGameControllerBase.JoinState == QBJoinState.Playing)
            Timer += Time.Delta;
    }

    static bool IsSisterNext() =>
        IsSisterThere && (!HasAccountPage || Random.Shared.Next(100) < QBGameControllerBase.Game.OrvySettings!.Frequency);

    void OnModeChange(SpawnRoleModeType newMode) => isEligible |= newMode == SpawnRoleModeType.Dead;

    /// <summary>Failed ads count as watched.</summary>
    void ShowAd(AdContext context, Action ended)
    {
        isEligible = false;
        QBGameControllerBase.AdManager!.RequestInterstitial(_ =>
        {
            Timer = 0;
            ended();
        }, context);
    }
}
