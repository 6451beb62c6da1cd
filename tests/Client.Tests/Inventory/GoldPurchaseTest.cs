using Pavuro.Client.Inventory;
using Pavuro.Client.Session;
using Pavuro.Client.Tests.Session;
using Pavuro.Client.UI;
using Pavuro.Engine;

namespace Pavuro.Client.Tests.Inventory;

public sealed class GoldPurchaseTest : IDisposable
{
    readonly RunningGame run = new();

    public void Dispose() => run.Dispose();

    [Fact]
    public void Who_stops_waiting_hears_that_an_answer_still_counts_and_so_it_does()
    {
        const int StrawHat = 2;
        run.Join();
        run.Until(() => QBGameControllerBase.IsInitialized);
        bool isBought = false;
        GoldPurchase.Start(Scenes.FindFirst<UIStack>()!, 40, static _ => { }, () => isBought = true);
        var wait = Scenes.FindFirst<PleaseWaitPopup>()!;
        wait.Patience = 0;
        run.Until(() => wait.LeaveButton!.IsInteractable);
        wait.LeaveButton!.Click();
        Assert.StartsWith("The server doesn't answer.", Scenes.FindFirst<NotificationPopup>()!.Text!.Value);
        QBGameControllerBase.OperationRequests.PurchaseAvatarAccessory(StrawHat);
        run.Until(() => isBought);
    }
}
