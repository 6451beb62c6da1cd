using Pavuro.Client.Session;

namespace Pavuro.Client.UI;

/// <summary>Makes the popups of a mode, each from its template. Sits beside the stack of the windows.</summary>
public sealed class ModalPopupCreator : Component, IModalPopupCreator
{
    // The scene fills these in.

    public UIPushOption PopupPushOption { get; set; } = UIPushOption.Blocking;

    public SceneObject? ConfirmationTemplate { get; set; }

    public SceneObject? NotificationTemplate { get; set; }

    public SceneObject? PleaseWaitTemplate { get; set; }

    public void Create(QBPurchaseReturnCode result, int price)
    {
        if (result == QBPurchaseReturnCode.InsufficientFunds)
            Create(TM._("Get more gold now?"), BuyGold, TM._("Not enough gold"));
        else
            Create(result.ToString(), "Error");
    }

    public void CreateErrorNotificationPopup(string text, string header) => Create(text, header);

    public PleaseWaitPopup Create() => Push<PleaseWaitPopup>(PleaseWaitTemplate!, UIPushOption.InvisibleBlocker);

    public ConfirmationPopup Create(string text, Action<bool, ConfirmationPopup>? resultCallback, string header)
    {
        var popup = Push<ConfirmationPopup>(ConfirmationTemplate!, PopupPushOption);
        popup.Initialize(text, resultCallback, header);
        return popup;
    }

    public NotificationPopup Create(string text, string header)
    {
        var popup = Push<NotificationPopup>(NotificationTemplate!, PopupPushOption);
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
