using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.Inventory;

/// <summary>
/// Sends a purchase and waits for the response. If it is rejected, the player sees the reason. If the player stops waiting, a later
/// response still counts, and buying the same again sends no second request.
/// </summary>
static class GoldPurchase
{
    /// <param name="place">A component in the screen where the player buys the item.</param>
    /// <param name="bought">Called after the purchase, even if the screen was closed in the meantime.</param>
    /// <param name="refused">Shows the reason for a rejection. If this is null or the screen was closed, a popup shows it.</param>
    /// <param name="givenUp">Called when the player stops waiting.</param>
    public static void Start(Component place, int price, PurchaseProduct request, Action bought,
        Action<QBPurchaseReturnCode>? refused = null, Action? givenUp = null)
    {
        var (game, popups, stack) = (QBGameControllerBase.Game, place.FindAbove<IModalPopupCreator>()!, place.FindAbove<IUIStack>()!);
        var wait = popups.Create();
        var waiting = wait.Object;
        wait.Canceled += givenUp;
        wait.Canceled += () =>
            popups.Create(TM._("The server isn't answering. If the purchase went through, you'll still get it."), TM._("Please wait"));
        game.Get<Purchases>().Request(game, request, OnAnswer);

        void OnAnswer(int returnCode)
        {
            stack.Close(waiting);
            if (returnCode == (int)QBPurchaseReturnCode.Success)
                bought();
            else if (refused is not null && !place.IsDestroyed)
                refused((QBPurchaseReturnCode)returnCode);
            else
                popups.Create((QBPurchaseReturnCode)returnCode, price);
        }
    }

    /// <summary>
    /// The purchases without a response. Responses don't say which request they belong to, but arrive in the same order.
    /// </summary>
    sealed class Purchases
    {
        readonly List<(PurchaseProduct Product, Action<int> OnAnswer)> waiting = [];
        bool isListening;

        public void Request(QBNetworkGame game, PurchaseProduct request, Action<int> onAnswer)
        {
            // Themes can have other settings at the next attempt.
            var product = request with { Product = request.Product with { Settings = null } };
            // The player stopped waiting and buys it again. The response to the first request counts for both.
            if (waiting.FindIndex(earlier => earlier.Product == product) is >= 0 and var index)
            {
                waiting[index] = (product, onAnswer);
                return;
            }
            waiting.Add((product, onAnswer));
            QBGameControllerBase.OperationRequests.Purchase(request);
            if (isListening)
                return;
            isListening = true;
            game.PurchaseProductResponseHandler += (returnCode, _) =>
            {
                if (waiting.Count == 0)
                    return;
                var first = waiting[0];
                waiting.RemoveAt(0);
                first.OnAnswer(returnCode);
            };
        }
    }
}
