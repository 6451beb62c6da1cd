using Pavuro.Client.Progression;
using Pavuro.Client.Ranks;
using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.Wardrobe;

/// <summary>Says what something costs. For players whose level is too low it is grey and says which one it takes.</summary>
public sealed class BuyButton : Component
{
    // The template names these.

    public Button Button { get; set; } = null!;

    public PriceLine Price { get; set; } = null!;

    public Shine Shine { get; set; } = null!;

    public LevelLock Lock { get; set; } = null!;

    public LevelErrorPopup TooLowLevelTemplate { get; set; } = null!;

    public void Show(int cost, int discount, int level)
    {
        bool isLocked = Lock.Show(level);
        Price.Object.SetActive(!isLocked);
        Price.Show(cost, isLocked ? 0 : discount);
        Shine.Enabled = !isLocked;
        Styles.SetStyle(Button, ButtonStyle.RegularButton, isLocked ? ColorStyle.DisabledButton : ColorStyle.ButtonSuccess,
            SoundStyle.ButtonClick);
    }

    public static string QuestionOf(int price) =>
        price == 0 ? TM._("Take it?") : TM.GetTextWithValues("Buy it for {0} gold?", Digits.AmountOf(price));

    public static string VerbOf(int price) => price == 0 ? TM._("Claim") : TM._("Buy");

    /// <summary>False when something is in the way, which the player is told.</summary>
    /// <param name="tellLack">That he hasn't enough gold, in these words, and whether he can buy some.</param>
    public bool CanPay(int price, int level, Action<string, bool> tellLack)
    {
        if (QBGameControllerBase.IsTouristSession)
            GuestInformation.Show(this, TM._("Sign up to keep what you buy."));
        else if (LevelLock.IsTooHigh(level))
        {
            var popup = TooLowLevelTemplate.Object.Copy();
            FindAbove<IUIStack>()?.Push(popup, UIPushOption.Blocking, null, UIGroupFlags.Popup);
            popup.Get<LevelErrorPopup>()!.Initialize(null, level);
        }
        else if (QBGameControllerBase.LocalPlayer.UserProfileData.Gold < price)
        {
            var (text, canBuyGold) = ModalPopupCreator.ExplainLackOfGold(price);
            tellLack(text, canBuyGold);
        }
        else
            return true;
        return false;
    }
}
