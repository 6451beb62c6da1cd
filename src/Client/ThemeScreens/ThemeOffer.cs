/*
 * Sells a previewed theme and shows its price and image. ThemeMenuController calls Initialize, Buy
 * collects warnings and opens a confirmation window, and Pay sends the purchase with the theme's
 * settings as they are at that moment. The menu is then told which theme was there before, so that
 * it can open the settings once another arrives. ThemePrice works out what the player pays, here
 * and in the theme list.
 */
using Pavuro.Client.Inventory;
using Pavuro.Client.Progression;
using Pavuro.Client.Session;
using Pavuro.Client.Themes;
using Pavuro.Client.UI;

namespace Pavuro.Client.ThemeScreens;

/// <summary>Sells the previewed theme with its current settings.</summary>
public sealed class ThemeOffer : Component
{
    ThemeData? offer;
    Theme theme = null!;

    public required ThemePrice Price { get; set; }

    /// <summary>The text before the price.</summary>
    public required Text Wish { get; set; }

    /// <summary>Asks for confirmation.</summary>
    public required PurchaseWindow QuestionTemplate { get; set; }

    public void Initialize(ThemeData offer, Theme theme)
    {
        (this.offer, this.theme) = (offer, theme);
        Price.Show(offer);
        Update();
    }

    /// <summary>
    /// Needs Initialize first, as the offer and the theme are used unchecked.
    /// </summary>
    public void Buy()
    {
        var offer = this.offer!;
        // Warns the player about what will be lost.
        List<string> losses = [];
        if (theme.OverridesSkyboxes)
            losses.Add(TM._(
                "You will not be able to use skyboxes while this theme is in use. Any active skyboxes will be disabled, and you will not be able to place new ones."));
        if (ThemeRepository.Current is not null)
            losses.Add(TM._(
                "By purchasing a new theme, you are deleting the one currently in use. Your old theme will be permanently lost."));
        // The plain question appears only if there is nothing to warn about.
        if (losses.Count == 0)
            losses.Add(TM._("Use this theme for your world?"));
        var window = QuestionTemplate.Object.Copy().Get<PurchaseWindow>()!;
        FindAbove<IUIStack>()!.Push(window.Object, UIPushOption.Blocking, null, UIGroupFlags.Popup, opener: Object);
        // The price is handed over as a function, so each call works it out anew from the player's
        // benefits.
        window.Offer(new(TM._("Theme activation"), string.Join("\n\n", losses), () => ThemePrice.Of(offer), () => Pay(window))
            { Level = offer.LevelRequirement, Explain = Explain });
    }

    /// <summary>Free themes aren't bought.</summary>
    protected override void Update()
    {
        // Takes effect once, because hiding the price fails the last condition from then on. It is
        // tested each frame since the level may rise later. Only the listed price counts here: a
        // member looking at a theme that costs gold keeps the price display.
        if (offer is not { PriceGold: 0 } || ThemePrice.RequiresHigherLevel(offer) || !Price.Object.ActiveSelf)
            return;
        Wish.Value = TM._("Use it");
        Price.Object.SetActive(false);
    }

    void Pay(PurchaseWindow window)
    {
        var menu = FindAbove<ThemeMenuController>()!;
        // Read before paying. If the callback read it, the new theme might already be there, and
        // the menu would go on waiting for an id other than the one it has.
        int former = ThemeRepository.Current?.Id ?? -1;
        window.Pay(new(QBProductType.Theme, new(Number: offer!.Id, Settings: theme.Settings)), _ => menu.AwaitTheme(former));
    }

    static string Explain(QBPurchaseReturnCode result) => result switch
    {
        QBPurchaseReturnCode.Success or QBPurchaseReturnCode.InsufficientFunds => ModalPopupCreator.Explain(result),
        QBPurchaseReturnCode.InsufficientLevel => TM._("You do not fulfill the level requirement for this theme."),
        _ => TM._("Something went wrong. The theme could not be activated. Please try again later."),
    };
}

/// <summary>An image of the previewed sky.</summary>
public sealed class ThemePicture : Component
{
    public required RawImage Picture { get; set; }

    public int Width { get; set; }

    public int Height { get; set; }

    /// <summary>
    /// Without a main camera the picture stays empty. The texture is only borrowed, so OnDestroy
    /// has to return it.
    /// </summary>
    protected override void OnCreate()
    {
        if (Camera.Main is { } camera)
            Picture.Texture = SkyPicture.Take(camera, Width, Height);
    }

    protected override void OnDestroy() => (Picture.Texture as RenderTexture).OrNull()?.Return();
}

/// <summary>Shows the theme's price for this player, or the required level.</summary>
public sealed class ThemePrice : Component
{
    ThemeData? offer;
    bool wasLevelTooLow;

    public required Text Gold { get; set; }

    /// <summary>The icon next to the price.</summary>
    public required SceneObject GoldImage { get; set; }

    public required LevelRequirementPanel Badge { get; set; }

    /// <summary>Shown for members, who pay nothing.</summary>
    public required SceneObject MemberImage { get; set; }

    static bool IsFree => QBGameControllerBase.LocalPlayer.SubscriptionRules.HasBenefit(SubscriptionBenefit.FreeBuildingThemes);

    public static int Of(ThemeData offer) => IsFree ? 0 : offer.PriceGold;

    public static bool RequiresHigherLevel(ThemeData offer) => QBGameControllerBase.LocalPlayer.Level < offer.LevelRequirement;

    public void Show(ThemeData offer)
    {
        this.offer = offer;
        // The level comes before membership. With a price of 50 and a required level of 5, a
        // member at level 3 sees the badge and the 50; at level 5 the member image replaces both.
        bool isTooLow = wasLevelTooLow = RequiresHigherLevel(offer), isMember = !isTooLow && IsFree;
        Badge.Object.SetActive(isTooLow);
        if (isTooLow)
            Badge.SetLevel(offer.LevelRequirement);
        MemberImage.SetActive(isMember);
        GoldImage.SetActive(!isMember && offer.PriceGold > 0);
        Gold.Object.SetActive(!isMember);
        Gold.Value = offer.PriceGold == 0 ? TM._("Free") : Digits.AmountOf(offer.PriceGold);
    }

    /// <summary>The player's level may arrive or rise while the window is open.</summary>
    protected override void Update()
    {
        // Redraws only when the level crosses the requirement: with 5 required, going from 3 to 4
        // changes nothing, from 4 to 5 hides the badge.
        if (offer is not null && wasLevelTooLow != RequiresHigherLevel(offer))
            Show(offer);
    }
}
