/*
 * Buys accessories for gold in a running game that is joined to a server, and checks what is
 * requested and what the player sees afterwards. The tests join and wait for the game to be
 * initialized before they touch the UI, because the stack and the local player are looked up from
 * static state. The first test calls the purchase directly, and the others go through the purchase
 * window, which ignores acceptance for a while after its price appears. The last two also check
 * that no errors were logged.
 */
using Pavuro.Client.Accessories;
using Pavuro.Client.AvatarEditor;
using Pavuro.Client.Inventory;
using Pavuro.Client.Session;
using Pavuro.Client.Tests.Session;
using Pavuro.Client.UI;
using Pavuro.Content;
using Pavuro.Engine;
using Pavuro.Model;
using Pavuro.Server.Tests;

namespace Pavuro.Client.Tests.Inventory;

public sealed class GoldPurchaseTest : IDisposable
{
    const int StrawHat = 2;

    readonly RunningGame run = new();

    public void Dispose() => run.Dispose();

    /// <summary>Other servers would charge for every request.</summary>
    [Fact]
    public void Purchase_PlayerStopsWaitingAndBuysAgain_IsRequestedOnce()
    {
        run.Join();
        run.Until(() => QBGameControllerBase.IsInitialized);
        List<string> bought = [];
        int responses = 0;
        QBGameControllerBase.Game.PurchaseProductResponseHandler += (_, _) => responses++;
        // No answers arrive while the room is paused, so all three purchases are started before
        // the first result.
        using (run.PauseRoom())
        {
            Buy("hat", StrawHat);
            var wait = Scenes.FindFirst<PleaseWaitPopup>()!;
            // Without a delay the button can be pressed soon, but it still takes a frame or more
            // to become interactable.
            wait.CancelDelay = 0;
            run.Until(() => wait.LeaveButton.IsInteractable);
            wait.LeaveButton.Click();
            Assert.StartsWith("The server isn't answering.", Scenes.FindFirst<NotificationPopup>()!.Text.Value);
            Buy("other hat", StrawHat + 1);
            // The first request for this hat is still open, so this one joins it and replaces its
            // callback. Three calls therefore give two responses, and "hat" is missing from the
            // list.
            Buy("hat again", StrawHat);
        }
        run.Until(() => bought.Count == 2);
        // A surplus third response would arrive here, before the responses are counted.
        run.Settle();
        Assert.Equal(["hat again", "other hat"], bought);
        Assert.Equal(2, responses);

        void Buy(string name, int accessory) => GoldPurchase.Start(Scenes.FindFirst<UIStack>()!, 40,
            new(QBProductType.Accessory, new(Accessory: accessory)), () => bought.Add(name));
    }

    /// <summary>
    /// The same player buys the hat through a second connection, so this client still offers it and
    /// learns from the server's rejection that it is owned.
    /// </summary>
    [Fact]
    public void Accessory_BoughtInAnotherWindow_CanBeWorn()
    {
        run.Join();
        run.Until(() => QBGameControllerBase.IsInitialized && AccessoryDataManager.Catalog is not null);
        using (var elsewhere = SimulatedClient.Join(run.Server, "One", QBGameMode.Edit, "garden"))
            Assert.Equal(0, elsewhere.Ask(new PurchaseProduct(QBProductType.Accessory, new(Accessory: StrawHat))).ReturnCode);

        Scenes.FindFirst<UIStack>()!.FindAbove<IAccessoryPopupHandler>()!
            .OpenInventoryAtItem(UIPushOption.Blocking, AccessoryDataManager.Find(StrawHat)!);
        // The page exists before its accessory is set, and there is nothing to purchase until
        // then.
        run.Until(() => Scenes.FindFirst<AccessoryPage>() is { Accessory: not null });
        Scenes.FindFirst<AccessoryPage>()!.Purchase();
        var window = Scenes.FindFirst<AccessoryPurchase>()!.Window;
        Buy(window);
        Assert.Equal("You have it already.", window.Reason.Value);
        // Closing the window after this rejection continues as after a purchase, with the question
        // whether to wear the hat.
        window.Decline();
        Assert.NotNull(Scenes.FindFirst<EquipConfirmation>());
        Assert.Empty(run.TakeErrors());
    }

    [Fact]
    public void PurchaseWindow_PriceGoldOrRejection_UpdatesButtonsAndReason()
    {
        run.Join();
        run.Until(() => QBGameControllerBase.IsInitialized);
        var stack = Scenes.FindFirst<UIStack>()!;
        // The window reads the price through a lambda that captures this variable, so assigning 40
        // later changes the offer. Starting at gold + 60 leaves exactly 60 missing.
        int gold = QBGameControllerBase.LocalPlayer.UserProfileData.Gold, cost = gold + 60, paid = 0;
        var window = Ask();
        Assert.Equal((false, "You need 60 more gold. Each new level brings you some."), (window.BuyButton.ActiveSelf, window.Reason.Value));

        // After a price change, the player must have time to read the new one.
        cost = 40;
        run.Frames(1);
        Assert.Equal((true, false), (window.BuyButton.ActiveSelf, window.Reason.Object.ActiveSelf));
        window.Accept();
        Assert.Null(Scenes.FindFirst<PleaseWaitPopup>());
        Buy(window);
        Assert.Equal((40, true), (paid, window.IsDestroyed));

        // The hat is owned since the first window, so the server rejects this purchase and the
        // window stays open.
        window = Ask();
        Buy(window);
        Assert.Equal((false, "You have it already."), (window.BuyButton.ActiveSelf, window.Reason.Value));
        window.Refuse(QBPurchaseReturnCode.InsufficientLevel);
        Assert.Equal((false, "Your level is too low for it."), (window.IsDestroyed, window.Reason.Value));
        Assert.Empty(run.TakeErrors());

        PurchaseWindow Ask()
        {
            Prices.Question("Question", new Box("Hat"), out var template);
            var asked = template.Object.Copy().Get<PurchaseWindow>()!;
            stack.Push(asked.Object, UIPushOption.Blocking, null, UIGroupFlags.Popup);
            asked.Offer(new("Straw Hat", "", () => cost, () =>
                asked.Pay(new(QBProductType.Accessory, new(Accessory: StrawHat)), gold => paid = gold)));
            return asked;
        }
    }

    /// <summary>
    /// Accepts repeatedly because early attempts are ignored, until the waiting popup shows that a
    /// request was sent. Its disappearance means that the answer has been handled.
    /// </summary>
    void Buy(PurchaseWindow window)
    {
        run.Until(() =>
        {
            window.Accept();
            return Scenes.FindFirst<PleaseWaitPopup>() is not null;
        });
        run.Until(() => Scenes.FindFirst<PleaseWaitPopup>() is null);
    }
}
