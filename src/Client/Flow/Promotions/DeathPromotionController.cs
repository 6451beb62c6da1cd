using Pavuro.Client.Ads;
using Pavuro.Client.Session;
using Pavuro.Client.SpawnRoles;
using Pavuro.Client.UI;

namespace Pavuro.Client.Flow;

/// <summary>
/// On the way from death back into play somebody may be invited: a guest to have an account, others to become members. Only where whoever
/// runs the server wants that. Sits at the root of the screens of play.
/// </summary>
public sealed class DeathPromotionController : Component
{
    SpawnRoleVariable<SpawnRoleModeType>? mode;

    /// <summary>Somebody who has died since he was last invited.</summary>
    bool isEligible;

    /// <summary>With a <see cref="PromotionPopup"/>, for guests.</summary>
    public required SceneObject TouristPromotionTemplate { get; set; }

    /// <summary>The same for guests who are invited to the sister site.</summary>
    public required SceneObject SisterPromotionTemplate { get; set; }

    /// <summary>The same for all others.</summary>
    public required SceneObject ElitePromotionTemplate { get; set; }

    /// <summary>The same for those who play on somebody else's page.</summary>
    public required SceneObject EmbeddedPromotionTemplate { get; set; }

    /// <summary>Seconds of play before a guest sees an advertisement, and from one to the next.</summary>
    public float TimeBeforeAdShown { get; set; } = 180;

    /// <summary>Seconds of play before somebody on another's page is invited to ours.</summary>
    public float TimeBeforeEmbeddedPromotion { get; set; } = 60;

    /// <summary>Seconds of play since the last one, for members-to-be since the last invitation.</summary>
    public float Timer { get; set; }

    /// <summary>Going on now leads straight to an advertisement.</summary>
    public bool IsAdNext => IsAllowed && QBGameControllerBase.IsTouristSession && !InvitesGuests && IsAdDue;

    bool IsAllowed => isEligible && mode!.Value != SpawnRoleModeType.Playing && QBGameControllerBase.IsPlaying
        && QBGameControllerBase.EditModeUI is null;

    /// <summary>The site on whose page the client is shown has a say in it, too.</summary>
    static bool InvitesGuests => QBClientSettings.ShowTouristPromotion
        && QBGameControllerBase.Game.EmbeddedSiteConfigData.ShowTouristPromotion && (HasAccountPage || IsSisterThere);

    static bool IsElitePromotionOn => !QBClientSettings.IsSubscriber && QBGameControllerBase.Game.EliteSettings is { Enabled: true }
        && QBGameControllerBase.GameSessionData is { eliteUpgradeURL.Length: > 0 };

    // An invitation that leads nowhere doesn't come.

    static bool HasAccountPage =>
        QBGameControllerBase.GameSessionData is { signupURL.Length: > 0 } or { loginURL.Length: > 0 };

    static bool IsSisterThere => QBGameControllerBase.Game.OrvySettings is { Url.Length: > 0 };

    static bool IsEmbedded => QBGameControllerBase.GameSessionData is { embedded: true };

    bool IsAdDue => QBClientSettings.InterstitialsAdsEnabled && (Timer >= TimeBeforeAdShown || !QBGameControllerBase.IsTouristSession)
        && QBGameControllerBase.AdManager is { ReadyForInterstitialAdRequest: true };

    /// <param name="place">Where the player goes on: if that is gone meanwhile, nothing follows.</param>
    /// <param name="goOn">At once, or when he has seen it. Told whether he was invited, and whether that came with an
    /// advertisement.</param>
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
            // It makes no sense without the screen from which he goes on.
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

    /// <summary>One that fails is as good as one that was seen.</summary>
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
