using Pavuro.Client.Inventory;
using Pavuro.Client.Progression;
using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.Wardrobe;

/// <summary>What the bundle costs for somebody who may have a part of it already.</summary>
public sealed class BundleOffer : Component
{
    AccessoryBundle bundle = null!;
    AccessoryData[] missing = [];
    int price;

    // The template names these.

    public Text Name { get; set; } = null!;

    public Text Discount { get; set; } = null!;

    public PriceLine Price { get; set; } = null!;

    public TimeLeft TimeLeft { get; set; } = null!;

    public Button Buy { get; set; } = null!;

    public Shine Shine { get; set; } = null!;

    public LevelRequirementPanel Level { get; set; } = null!;

    public BoughtThings BoughtTemplate { get; set; } = null!;

    public LevelErrorPopup TooLowLevelTemplate { get; set; } = null!;

    bool IsLocked => QBGameControllerBase.LocalPlayer.Level < bundle.Level;

    public void Show(AccessoryCatalogue catalogue)
    {
        bundle = catalogue.Bundle;
        missing = [.. AccessoryShelves.BundleOf(catalogue).Where(accessory => !accessory.IsOwned)];
        int cost = missing.Sum(accessory => accessory.Cost);
        price = cost - WearPrices.Saving(cost, bundle.Discount);
        Name.Value = TM._(bundle.Name);
        Discount.Value = $"-{bundle.Discount}%";
        Discount.Object.Parent!.SetActive(bundle.Discount > 0 && !IsLocked);
        Price.Object.SetActive(!IsLocked);
        Price.Show(cost, bundle.Discount);
        TimeLeft.Show(bundle.TimeLimit);
        Styles.SetStyle(Buy, ButtonStyle.RegularButton, IsLocked ? ColorStyle.DisabledButton : ColorStyle.ButtonSuccess, SoundStyle.ButtonClick);
        Shine.Enabled = !IsLocked;
        Level.Object.SetActive(IsLocked);
        if (IsLocked)
            Level.SetLevel(bundle.Level);
    }

    public void Purchase()
    {
        var popups = FindAbove<IModalPopupCreator>()!;
        if (QBGameControllerBase.IsTouristSession)
            popups.Create(TM._("Sign up to keep what you buy."), TM._("Signup required"));
        else if (IsLocked)
            AccessoryPage.TellLevel(this, TooLowLevelTemplate, bundle.Level);
        else if (QBGameControllerBase.LocalPlayer.UserProfileData.Gold < price)
            popups.Create(QBPurchaseReturnCode.InsufficientFunds, price);
        else
            popups.Create(TM.GetTextWithValues("Buy it for {0} gold?", Digits.AmountOf(price)), (wants, question) =>
            {
                question.Pop();
                if (wants)
                    Pay();
            }, TM._(bundle.Name));
    }

    void Pay()
    {
        var (number, bought) = (bundle.Id, missing);
        GoldPurchase.Start(this, price, requests => requests.PurchaseAvatarAccessoryBundle(number), () =>
        {
            foreach (var accessory in bought)
                accessory.IsOwned = true;
            if (!IsGone)
                BoughtThings.Show(this, BoughtTemplate, bought, () => FindAbove<AccessoryShop>()!.SelectTab((int)AccessoryCategoryClient.Hats));
        });
    }
}
