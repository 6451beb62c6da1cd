/*
 * Follows a gold purchase made on the web until the gold reaches the account. The browser event
 * raises the expected amount, shows a notice and starts a routine that keeps asking the server for
 * an update. Each change of the player's gold then adds to the gains, and once they cover the
 * expected amount, the routine stops and the player is told.
 */
using System.Collections;
using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.Progression;

/// <summary>Waits for gold that the player has bought on a web page.</summary>
public sealed class GoldPurchasedTracker : Component
{
    /// <summary>In seconds: the delays before the first and the following requests to the server.</summary>
    const float FirstDelay = 5, NextDelay = 30;

    const int NoticeLifetime = 5;

    int goldDeltaExpected, currentGold, goldGainedTotal;
    Routine? poll;

    protected override void OnCreate() => QBGameControllerBase.BrowserComm.OrNull()?.OnGoldPurchasedFromWeb += OnPurchased;

    protected override void OnDestroy()
    {
        QBGameControllerBase.BrowserComm.OrNull()?.OnGoldPurchasedFromWeb -= OnPurchased;
        if (poll is not null)
            QBGameControllerBase.LocalPlayerOrNull?.OnGoldAmountChange -= OnGoldChanged;
    }

    void OnPurchased(int gold, int delta)
    {
        (currentGold, goldGainedTotal) = (gold, 0);
        goldDeltaExpected += delta;
        Log.Info("Requesting gold purchase update");
        FindAbove<IModalPopupCreator>()?.Create(TM._(
            "Thank you for your purchase! It may take up to 10 minutes before your gold is available"), TM._("Purchase pending"));
        // A wait under way continues with the raised expectation. Starting again would overwrite
        // poll, leaving no reference to stop the first routine by.
        if (poll is not null)
            return;
        QBGameControllerBase.LocalPlayer.OnGoldAmountChange += OnGoldChanged;
        poll = StartRoutine(Ask());
    }

    static IEnumerator Ask()
    {
        // Requests go out after about 5, 35 and 65 seconds and so on; the loop has no end of its
        // own and relies on OnGoldChanged to stop it.
        for (float pause = FirstDelay; ; pause = NextDelay)
        {
            yield return Wait.Seconds(pause);
            Log.Info("Invoke: Requesting gold update response from server");
            QBGameControllerBase.OperationRequests.Send(new UpdateGold());
        }
    }

    /// <summary>Only counts increases, so that spending gold in the meantime doesn't matter.</summary>
    void OnGoldChanged()
    {
        int gold = QBGameControllerBase.LocalPlayer.UserProfileData.Gold;
        // From 100 gold with 50 expected, spending 30 leaves 70 and adds 0; the purchase then
        // gives 120 and adds 50, which ends the wait.
        goldGainedTotal += Math.Max(0, gold - currentGold);
        currentGold = gold;
        Log.Info($"currentGold: {currentGold} and delta is {goldGainedTotal}. Expecting a total of: {goldDeltaExpected}");
        if (goldGainedTotal < goldDeltaExpected)
            return;
        (goldGainedTotal, goldDeltaExpected) = (0, 0);
        // Unsubscribing and clearing poll belong together: the next purchase subscribes again
        // because poll is null.
        QBGameControllerBase.LocalPlayer.OnGoldAmountChange -= OnGoldChanged;
        poll!.Stop();
        poll = null;
        BrowserComm.ToJavaScript.RefreshCredentials();
        NotificationController.PushNotification(TM._("Thank you for waiting! Your purchased gold should now be available."),
            null, NoticeLifetime);
        Log.Info($"Finished calling Gold Update. Disabling invoke, total gold: {gold}");
    }
}
