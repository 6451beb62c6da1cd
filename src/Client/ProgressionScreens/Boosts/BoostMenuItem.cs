using Pavuro.Client.Ads;
using Pavuro.Client.Inventory;
using Pavuro.Client.Progression;
using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.ProgressionScreens;

/// <summary>A boost that players can buy, or get for watching an ad.</summary>
public sealed class BoostMenuItem : Component
{
    Boost? boost;
    float shownSince = float.NegativeInfinity;

    public required BoostPicture Picture { get; set; }

    /// <summary>The effect is shown either here or in <see cref="Explanation"/>.</summary>
    public Text? Description { get; set; }

    public ToolTip? Explanation { get; set; }

    public required PriceLine Price { get; set; }

    /// <summary>The buttons for getting the boost.</summary>
    public required SceneObject Ways { get; set; }

    public required SceneObject BuyButton { get; set; }

    public required SceneObject WatchAdButton { get; set; }

    /// <summary>For builders, who can test their own boosters.</summary>
    public required SceneObject TryButton { get; set; }

    /// <summary>Visible while the boost is active.</summary>
    public List<SceneObject> ActiveLooks { get; set; } = [];

    /// <summary>The size of the image by the seconds since the boost was activated.</summary>
    public Curve ActivePictureSize { get; set; } = Curve.Constant(1);

    /// <summary>Has a <see cref="BoostPurchasePopup"/>.</summary>
    public required SceneObject PurchasePopup { get; set; }

    static BoostController Boosts => QBGameControllerBase.LocalPlayer.BoostController;

    /// <summary>Boosts that this game doesn't offer also have a price.</summary>
    public static int PriceOf(Boost boost) =>
        QBGameOptionDataObject.Present?.FindBooster(boost.BoostKey)?.GoldPrice.NumericValue
            ?? GameBoosterPrototypeSettingsManager.DefaultValGold;

    public void Initialize(Boost boost)
    {
        this.boost = boost;
        Description.OrNull()?.Value = boost.Description;
        Explanation.OrNull()?.SetText(boost.Description);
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

        // By then, the window may have closed, and the player may have bought the boost.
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
        // Players without enough gold must be able to open the page that sells it.
        BuyButton.SetActive(!isBuilder && QBGameControllerBase.Game.EmbeddedSiteConfigData.AllowsPages);
        WatchAdButton.SetActive(!isBuilder && QBClientSettings.BoostersEnabled);
        TryButton.SetActive(isBuilder);
    }
}
