/*
 * Shows the price of one theme and leads the player through getting it. Initialize must run first,
 * as it stores the offer and the theme that Buy and Send use, and lets ThemePrice choose what to
 * display. Buy checks the level, asks for confirmation and passes to Send only on a yes. Send
 * starts the purchase; success makes the menu wait for the new theme, and Explain words the
 * failures.
 */
using Pavuro.Client.Inventory;
using Pavuro.Client.Progression;
using Pavuro.Client.Session;
using Pavuro.Client.Themes;
using Pavuro.Client.UI;

namespace Pavuro.Client.Skies;

/// <summary>Sells the theme that is being looked at, as it is set.</summary>
public sealed class ThemeOffer : Component
{
    ThemeData offer = null!;
    Theme theme = null!;

    // The template fills these in.

    public ThemePrice? Price { get; set; }

    /// <summary>Stands before the price.</summary>
    public Text? Wish { get; set; }

    public void Initialize(ThemeData offer, Theme theme)
    {
        (this.offer, this.theme) = (offer, theme);
        Price!.Show(offer);
        // A free theme whose level isn't reached keeps its price display, because the badge with
        // the needed level is part of it.
        if (offer.PriceGold > 0 || QBGameControllerBase.LocalPlayer.Level < offer.LevelRequirement)
            return;
        // Nobody buys what is free.
        Wish!.Value = TM._("Use it");
        Price.Object.SetActive(false);
    }

    public void Buy()
    {
        var popups = FindAbove<IModalPopupCreator>()!;
        // Read at the click, so a level gained since Initialize counts.
        int level = QBGameControllerBase.LocalPlayer.Level;
        if (level < offer.LevelRequirement)
        {
            popups.CreateErrorNotificationPopup(
                $"{TM._("In order to buy this theme you'll need to reach level")} {offer.LevelRequirement}. {TM._("You're currently level")} {level}.", TM._("Error"));
            return;
        }
        // He is warned of what he loses.
        List<string> losses = [];
        // Both warnings can apply and are then shown as two paragraphs; the plain question appears
        // only when neither does.
        if (theme.OverridesSkyboxes)
            losses.Add(TM._(
                "You will not be able to use skyboxes while this theme is in use. Any active skyboxes will be disabled, and you will not be able to place new ones."));
        if (ThemeRepository.Current is not null)
            losses.Add(TM._(
                "By purchasing a new theme, you are deleting the one currently in use. Your old theme will be permanently lost."));
        if (losses.Count == 0)
            losses.Add(TM._("Use this theme for your world?"));
        popups.Create(string.Join("\n\n", losses), (isSure, question) =>
        {
            question.Pop();
            if (isSure)
                Send();
        }, TM._("Theme activation"));
    }

    void Send()
    {
        var menu = FindAbove<ThemeMenuController>()!;
        // Taken before the request, because Current may have changed when the callback runs. -1
        // stands for no theme.
        int former = ThemeRepository.Current?.Id ?? -1;
        GoldPurchase.Start(this, offer.PriceGold, requests => requests.PurchaseSwitchTheme(offer.Id, theme.Settings),
            () => menu.AwaitTheme(former), Explain);
    }

    /// <summary>
    /// Null gives no text for missing gold; codes not named here get the general failure text.
    /// </summary>
    static (string Text, string Header)? Explain(QBPurchaseReturnCode result) => result switch
    {
        QBPurchaseReturnCode.InsufficientFunds => null,
        QBPurchaseReturnCode.InsufficientLevel =>
            (TM._("You do not fulfill the level requirement for this theme."), TM._("Theme activation")),
        _ => (TM._("Something went wrong. The theme could not be activated. Please try again later."), TM._("Theme activation")),
    };
}

/// <summary>What a theme costs this player, or which level he still lacks.</summary>
public sealed class ThemePrice : Component
{
    // The template fills these in.

    public Text? Gold { get; set; }

    /// <summary>Stands beside the number.</summary>
    public SceneObject? GoldImage { get; set; }

    public LevelRequirementPanel? Badge { get; set; }

    /// <summary>Subscribers pay nothing.</summary>
    public SceneObject? MemberImage { get; set; }

    public void Show(ThemeData offer)
    {
        var player = QBGameControllerBase.LocalPlayer;
        // A missing level outranks the membership. With a price of 100 and level 5 required, a
        // subscriber at level 3 sees the badge and 100 gold, and at level 5 only the member image.
        bool isTooLow = player.Level < offer.LevelRequirement,
            isMember = !isTooLow && player.SubscriptionRules.HasBenefit(SubscriptionBenefit.FreeBuildingThemes);
        Badge!.Object.SetActive(isTooLow);
        if (isTooLow)
            Badge.SetLevel(offer.LevelRequirement);
        MemberImage!.SetActive(isMember);
        // A price of 0 shows the word without the gold image.
        GoldImage!.SetActive(!isMember && offer.PriceGold > 0);
        Gold!.Object.SetActive(!isMember);
        Gold.Value = offer.PriceGold == 0 ? TM._("Free") : $"{offer.PriceGold}";
    }
}
