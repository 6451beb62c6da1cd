using Pavuro.Client.Session;

namespace Pavuro.Client.UI;

/// <summary>Makes the popups of a mode, each from its template. Sits beside the stack of the windows.</summary>
public sealed class ModalPopupCreator : Component, IModalPopupCreator
{
    /// <summary>Why something can't be bought, in English.</summary>
    static Dictionary<QBPurchaseReturnCode, string> Refusals { get; } = new()
    {
        [QBPurchaseReturnCode.InsufficientFunds] = TM.N_("Not enough gold"),
        [QBPurchaseReturnCode.AlreadyPurchased] = TM.N_("You have it already."),
        [QBPurchaseReturnCode.ProductSubtypeNotSold] = TM.N_("It isn't sold here any more."),
        [QBPurchaseReturnCode.TimeBasedAvailabilityExpired] = TM.N_("It isn't sold here any more."),
        [QBPurchaseReturnCode.InsufficientLevel] = TM.N_("Your level is too low for it."),
    };

    // The scene fills these in.

    public UIPushOption PopupPushOption { get; set; } = UIPushOption.Blocking;

    public required SceneObject ConfirmationTemplate { get; set; }

    /// <summary>For what can't be taken back.</summary>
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

    /// <summary>Why the server sells something not; nothing when it does.</summary>
    public static string Explain(QBPurchaseReturnCode result) => result == QBPurchaseReturnCode.Success ? ""
        : TM._(Refusals.GetValueOrDefault(result, TM.N_("It didn't work. You have paid nothing.")));

    /// <summary>Where gold is sold the text asks whether he wants some.</summary>
    public static (string Text, bool CanBuyGold) ExplainLackOfGold(int price) =>
        string.IsNullOrEmpty(QBGameControllerBase.GameSessionData?.purchaseGoldURL)
            ? (TM.GetTextWithValues("It costs {0} gold, and you have {1}. Each new level brings you some.", price,
                QBGameControllerBase.LocalPlayer.UserProfileData.Gold), false)
            : (TM._("Get more gold now?"), true);

    public void CreateErrorNotificationPopup(string text, string header) => Create(text, header);

    public PleaseWaitPopup Create() => Push<PleaseWaitPopup>(PleaseWaitTemplate, UIPushOption.InvisibleBlocker);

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
/// Asks simple questions and reports results in front of everything. Found from within any window or screen with
/// <c>FindAbove&lt;IModalPopupCreator&gt;()</c>. Texts are shown as they are: whoever asks translates them first.
/// </summary>
public interface IModalPopupCreator
{
    /// <summary>Reports how a purchase went; who lacks gold is asked whether he wants more.</summary>
    /// <param name="price">In gold.</param>
    void Create(QBPurchaseReturnCode result, int price);

    void CreateErrorNotificationPopup(string text, string header);

    /// <summary>Something takes a while. Whoever created it takes it away.</summary>
    PleaseWaitPopup Create();

    /// <summary>The answer comes once. The popup stays until somebody takes it away: <see cref="ConfirmationPopup.Pop"/>.</summary>
    ConfirmationPopup Create(string text, Action<bool, ConfirmationPopup>? resultCallback, string header);

    /// <summary>The same before what can't be taken back: its button is red and names it.</summary>
    void Warn(string text, string answer, Action<bool, ConfirmationPopup> resultCallback, string header);

    NotificationPopup Create(string text, string header);
}
