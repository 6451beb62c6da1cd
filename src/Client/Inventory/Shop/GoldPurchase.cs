using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.Inventory;

/// <summary>
/// Buys something: the player waits for the answer, and learns why if it is no. When he stops waiting, an answer that comes later still
/// counts.
/// </summary>
static class GoldPurchase
{
    /// <param name="place">Within the screen on which it is bought.</param>
    /// <param name="ask">Sends the wish to the server.</param>
    /// <param name="bought">Told also when that screen has gone meanwhile: it is paid for.</param>
    /// <param name="refused">Tells him why, as long as that screen is there; otherwise a popup does.</param>
    /// <param name="givenUp">He doesn't wait any more.</param>
    public static void Start(Component place, int price, Action<QBNetworkGame.OperationRequests> ask, Action bought,
        Action<QBPurchaseReturnCode>? refused = null, Action? givenUp = null)
    {
        var (game, popups, stack) = (QBGameControllerBase.Game, place.FindAbove<IModalPopupCreator>()!, place.FindAbove<IUIStack>()!);
        var wait = popups.Create();
        var waiting = wait.Object;
        wait.GivenUp += givenUp;
        wait.GivenUp += () =>
            popups.Create(TM._("The server isn't answering. If the purchase went through, you'll still get it."), TM._("Please wait"));
        game.Get<Purchases>().Add(game, OnAnswer);
        ask(QBGameControllerBase.OperationRequests);

        void OnAnswer(int returnCode)
        {
            stack.Close(waiting);
            if (returnCode == (int)QBPurchaseReturnCode.Success)
                bought();
            else if (refused is not null && !place.IsGone)
                refused((QBPurchaseReturnCode)returnCode);
            else
                popups.Create((QBPurchaseReturnCode)returnCode, price);
        }
    }

    /// <summary>Answers don't say what they are about, but come in the order of the questions.</summary>
    sealed class Purchases
    {
        readonly Queue<Action<int>> waiting = [];
        bool isListening;

        public void Add(QBNetworkGame game, Action<int> onAnswer)
        {
            waiting.Enqueue(onAnswer);
            if (isListening)
                return;
            isListening = true;
            game.PurchaseProductResponseHandler += (returnCode, _) =>
            {
                if (waiting.TryDequeue(out var first))
                    first(returnCode);
            };
        }
    }
}
