using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.Inventory;

/// <summary>Buys something: the player waits for the answer, and learns why if it is no.</summary>
static class GoldPurchase
{
    /// <param name="place">Within the screen on which it is bought.</param>
    /// <param name="ask">Sends the wish to the server.</param>
    /// <param name="bought">Told also when that screen has gone meanwhile: it is paid for.</param>
    /// <param name="explain">Text and header for a refusal; null for what is said of all purchases.</param>
    public static void Start(Component place, int price, Action<QBNetworkGame.OperationRequests> ask, Action bought,
        Func<QBPurchaseReturnCode, (string Text, string Header)?>? explain = null)
    {
        var (game, popups, stack) = (QBGameControllerBase.Game, place.FindAbove<IModalPopupCreator>()!, place.FindAbove<IUIStack>()!);
        var waiting = popups.Create().Object;
        game.PurchaseProductResponseHandler += OnAnswer;
        ask(QBGameControllerBase.OperationRequests);

        void OnAnswer(int returnCode, IDictionary<byte, object?>? product)
        {
            game.PurchaseProductResponseHandler -= OnAnswer;
            stack.Close(waiting);
            if (returnCode == (int)QBPurchaseReturnCode.Success)
                bought();
            else if (explain?.Invoke((QBPurchaseReturnCode)returnCode) is { } reason)
                popups.Create(reason.Text, reason.Header);
            else
                popups.Create((QBPurchaseReturnCode)returnCode, price);
        }
    }
}
