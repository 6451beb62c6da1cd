namespace Pavuro.Client.UI;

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

    NotificationPopup Create(string text, string header);
}
