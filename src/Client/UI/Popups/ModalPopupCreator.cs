using Pavuro.Client.Session;

namespace Pavuro.Client.UI;

/// <summary>Creates a mode's popups from their templates. Attached to the same object as the window stack.</summary>
public sealed class ModalPopupCreator : Component, IModalPopupCreator
{
    /// <summary>The reasons why an item can't be bought, in English.</summary>
    static Dictionary<QBPurchaseReturnCode, string> Rejections { get; } = new()
    {
        [QBPurchaseReturnCode.InsufficientFunds] = TM.N_("Not enough gold"),
        [QBPurchaseReturnCode.AlreadyPurchased] = TM.N_("You have it already."),
        [QBPurchaseReturnCode.ProductSubtypeNotSold] = TM.N_("It isn't sold here any more."),
        [QBPurchaseReturnCode.TimeBasedAvailabilityExpired] = TM.N_("It isn't sold here any more."),
        [QBPurchaseReturnCode.InsufficientLevel] = TM.N_("Your level is too low for it."),
    };

    // Set by the scene.

    public UIPushOption PopupPushOption { get; set; } = UIPushOption.Blocking;

    public required SceneObject ConfirmationTemplate { get; set; }

    /// <summary>For actions that can't be undone.</summary>
    public required SceneObject WarningTemplate { get; set; }

    public required SceneObject NotificationTemplate { get; set; }

    public required SceneObject PleaseWaitTemplate { get; set; }

    public void Create(QBPurchaseReturnCode result, int price)
    {
        if (result != QBPurchaseReturnCode.InsufficientFunds)
        {
            Create(Explain(result), TM._("Not bought"));
            return;
        }
        var (text, canBuyGold) = ExplainLackOfGold(price);
        if (canBuyGold)
            Create(text, BuyGold, TM._("Not enough gold"));
        else
            Create(text, TM._("Not enough gold"));
    }

    /// <summary>The translated reason why a purchase failed. Empty if it succeeded.</summary>
    public static string Explain(QBPurchaseReturnCode result) => result == QBPurchaseReturnCode.Success ? ""
        : TM._(Rejections.GetValueOrDefault(result, TM.N_("It didn't work. You have paid nothing.")));

    /// <summary>If gold can be bought, the text asks whether the player wants to do so.</summary>
    public static (string Text, bool CanBuyGold) ExplainLackOfGold(int price) =>
        string.IsNullOrEmpty(QBGameControllerBase.GameSessionData?.purchaseGoldURL)
            ? (TM.GetTextWithValues("It costs {0} gold, and you have {1}. Each new level brings you some.", price,
                QBGameControllerBase.LocalPlayer.UserProfileData.Gold), false)
            : (TM._("Get more gold now?"), true);

    public void CreateErrorNotificationPopup(string text, string header) => Create(text, header);

    public PleaseWaitPopup Create() =>
        Push<PleaseWaitPopup>(PleaseWaitTemplate, UIPushOption.InvisibleBlocker | UIPushOption.CoversScreen);

    public ConfirmationPopup Create(string text, Action<bool, ConfirmationPopup>? resultCallback, string header)
    {
        var popup = Push<ConfirmationPopup>(ConfirmationTemplate, PopupPushOption);
        popup.Initialize(text, resultCallback, header);
        return popup;
    }

    public void Warn(string text, string answer, Action<bool, ConfirmationPopup> resultCallback, string header)
    {
        var popup = Push<ConfirmationPopup>(WarningTemplate, PopupPushOption);
        popup.Initialize(text, resultCallback, header);
        popup.OkButton.Object.GetBelow<Text>()!.Value = answer;
    }

    public NotificationPopup Create(string text, string header)
    {
        var popup = Push<NotificationPopup>(NotificationTemplate, PopupPushOption);
        popup.Initialize(text, header);
        return popup;
    }

    static void BuyGold(bool wantsGold, ConfirmationPopup popup)
    {
        popup.Pop();
        if (wantsGold)
            BrowserCommGotoRequests.GotoPurchaseGold();
    }

    T Push<T>(SceneObject template, UIPushOption option) where T : Component
    {
        var popup = template.Copy();
        FindAbove<IUIStack>()?.Push(popup, option, null, UIGroupFlags.Popup);
        return popup.Get<T>()!;
    }
}

/// <summary>
/// Shows simple confirmations and messages in front of everything else. Any element of a window or screen finds it with
/// <c>FindAbove&lt;IModalPopupCreator&gt;()</c>. Callers have to translate the texts.
/// </summary>
public interface IModalPopupCreator
{
    /// <summary>Shows the result of a purchase. If the player doesn't have enough gold, it offers to buy more.</summary>
    /// <param name="price">In gold.</param>
    void Create(QBPurchaseReturnCode result, int price);

    void CreateErrorNotificationPopup(string text, string header);

    /// <summary>Shows that an operation takes a while. The caller has to close it.</summary>
    PleaseWaitPopup Create();

    /// <summary>The callback is called once. The popup stays open until <see cref="ConfirmationPopup.Pop"/> is called.</summary>
    ConfirmationPopup Create(string text, Action<bool, ConfirmationPopup>? resultCallback, string header);

    /// <summary>The same for actions that can't be undone: the button is red and names the action.</summary>
    void Warn(string text, string answer, Action<bool, ConfirmationPopup> resultCallback, string header);

    NotificationPopup Create(string text, string header);
}
