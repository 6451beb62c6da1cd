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
        var (popups, stack) = (place.FindAbove<IModalPopupCreator>()!, place.FindAbove<IUIStack>()!);
        var wait = popups.Create();
        var waiting = wait.Object;
        wait.Canceled += givenUp;
        wait.Canceled += () =>
            popups.Create(TM._("The server isn't answering. If the purchase went through, you'll still get it."), TM._("Please wait"));
        QBGameControllerBase.Game.Get<Purchases>().Request(request, OnAnswer);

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

    /// <summary>The purchases without a response.</summary>
    sealed class Purchases
    {
        readonly Dictionary<PurchaseProduct, Action<int>> waiting = [];

        public void Request(PurchaseProduct request, Action<int> onAnswer)
        {
            // Themes can have other settings at the next attempt.
            var product = request with { Product = request.Product with { Settings = null } };
            // If the player stopped waiting and buys it again, the response to the first request counts for both.
            bool isSent = waiting.ContainsKey(product);
            waiting[product] = onAnswer;
            if (!isSent)
                QBGameControllerBase.OperationRequests.Purchase(request, answer =>
                {
                    if (waiting.Remove(product, out var latest))
                        latest(answer.ReturnCode);
                });
        }
    }
}
