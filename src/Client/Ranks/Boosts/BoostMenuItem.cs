using Pavuro.Client.Ads;
using Pavuro.Client.Inventory;
using Pavuro.Client.Progression;
using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.Ranks;

/// <summary>A boost that the player can buy, or have for watching an advertisement.</summary>
public sealed class BoostMenuItem : Component
{
    Boost? boost;
    float shownSince = float.NegativeInfinity;

    public required BoostPicture Picture { get; set; }

    /// <summary>Either this or <see cref="Explanation"/> says what it does.</summary>
    public Text? Description { get; set; }

    public ToolTip? Explanation { get; set; }

    public required PriceLine Price { get; set; }

    /// <summary>The ways to have it.</summary>
    public required SceneObject Ways { get; set; }

    public required SceneObject BuyButton { get; set; }

    public required SceneObject WatchAdButton { get; set; }

    /// <summary>For builders, who try their own boosters out.</summary>
    public required SceneObject TryButton { get; set; }

    /// <summary>Seen while he has it.</summary>
    public List<SceneObject> ActiveLooks { get; set; } = [];

    /// <summary>How large the picture is after so many seconds of having it.</summary>
    public Curve ActivePictureSize { get; set; } = Curve.Constant(1);

    /// <summary>With a <see cref="BoostPurchasePopup"/>.</summary>
    public required SceneObject PurchasePopup { get; set; }

    static BoostController Boosts => QBGameControllerBase.LocalPlayer.BoostController;

    /// <summary>Also those that this game doesn't offer have one.</summary>
    public static int PriceOf(Boost boost) =>
        QBGameOptionDataObject.Present?.FindBooster(boost.BoostKey)?.GoldPrice.NumericValue
            ?? GameBoosterPrototypeSettingsManager.DefaultValGold;

    public void Initialize(Boost boost)
    {
        this.boost = boost;
        Description.OrNone()?.Value = boost.Description;
        Explanation.OrNone()?.SetText(boost.Description);
        Price.Show(PriceOf(boost));
        Picture.Show(boost.Type);
        Boosts.SubscribeToBoostChanged(boost.Type, OnChanged);
        ShowState();
    }

    public void Buy()
    {
        if (QBGameControllerBase.IsTouristSession)
        {
            GuestInformation.Show(this, TM._("Sign up to buy boosters for gold."));
            return;
        }
        var popup = PurchasePopup.Copy();
        FindAbove<IUIStack>()?.Push(popup, UIPushOption.Blocking, null, UIGroupFlags.InventoryUI, Object);
        popup.Get<BoostPurchasePopup>()!.Initialize(boost!);
    }

    public void WatchAd()
    {
        var (wanted, popups) = (boost!.Type, FindAbove<IModalPopupCreator>());
        if (QBGameControllerBase.AdManager is { ReadyForRewardedAdRequest: true } ads)
            ads.RequestRewardedAd(OnAdWatched, AdContext.Booster);
        else
            OnAdWatched(RewardedAdResult.ErrorInternal);

        // By then his window may have gone, and he may have bought it.
        void OnAdWatched(RewardedAdResult result)
        {
            if (result != RewardedAdResult.RewardUnlocked)
            {
                popups?.Create(QBGameControllerBase.AdManager!.RewardedAdNotAvailableText, TM._("No Ad Available"));
                return;
            }
            StatsWrapper.Count($"Ad.RewardRequest.Booster.{wanted}", 1);
            if (!Boosts.IsBoostActive(wanted))
                Boosts.ActivateBoost(wanted);
        }
    }

    public void Try() => Boosts.ActivateBoost(boost!.Type);

    protected override void Update()
    {
        float size = ActivePictureSize.Evaluate(Time.Now - shownSince);
        Picture.Transform.LocalScale = new(size, size, 1);
    }

    protected override void OnDestroy()
    {
        if (boost is not null && QBGameControllerBase.IsAlive)
            Boosts.UnSubscribeToBoostChanged(boost.Type, OnChanged);
    }

    void OnChanged()
    {
        if (Boosts.IsBoostActive(boost!.Type))
            shownSince = Time.Now;
        ShowState();
    }

    void ShowState()
    {
        bool isActive = Boosts.IsBoostActive(boost!.Type);
        foreach (var look in ActiveLooks)
            look.SetActive(isActive);
        Ways.SetActive(!isActive);
        bool isBuilder = QBGameControllerBase.GameMode == QBGameMode.Edit;
        // Who has too little has to get to where gold is sold.
        BuyButton.SetActive(!isBuilder && QBGameControllerBase.Game.EmbeddedSiteConfigData.AllowsPages);
        WatchAdButton.SetActive(!isBuilder && QBClientSettings.BoostersEnabled);
        TryButton.SetActive(isBuilder);
    }
}
